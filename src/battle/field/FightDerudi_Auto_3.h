#pragma once

#include "battle/field/BattleScene.h"
#include "battle/rules/WaveRules.h"

#include <optional>

class PowerCard;

// The battle of the second campaign: the player's team holds its ground while three waves scroll in, one
// after the other. Everybody strikes again and again, and a blow lands when its strike ends. A power, fired
// by a card or by the auto switch, pauses the fight until its effect is over.
// FightDerudi_Auto_3Field.cpp builds what is seen.
class FightDerudi_Auto_3 : public BattleScene {
public:
    static std::shared_ptr<FightDerudi_Auto_3> create() { return makeNode<FightDerudi_Auto_3>(); }
    bool init();

    std::string resourcesRewardAmount() const override;
    void setDerudiAnimation(FighterAnimation& figure) override;

    // Counts from 1.
    int currentWave() const { return rules->wave; }

private:
    enum class Phase { Scrolling, Fighting, Power, Over };

    void loadStage();
    void loadAllFighter();
    void loadWaveIcons();
    void loadClock();
    void loadPowerButton();
    // Where the battlefield stands while `wave` is fought.
    Vec2 scrollOf(int wave) const;
    void updateWaveCount();
    void setPowerEnableButton();
    void showHitEffect(const FighterObjects& target);
    void showDeathPuff(const FighterObjects& fallen);
    void showPowerEffect(const Fighter& attacker, const FighterObjects& target);

    void startWave();
    void startFight();
    void attack(FighterObjects& figure);
    void landBlow(const Fighter& attacker, Fighter& target);
    void goOn(const Fighter& attacker);
    void removeFallen(const Fighter& fighter);
    void stopAll();
    void updateTime();
    void loadWinLoose(bool won);

    void updatePowerButtonTime();
    void powerCallBacks(const Fighter& fighter);
    void powerEnableDisable();
    void powerAttackStart(const Fighter& fighter);
    void powerAttackEnd();

    std::optional<WaveRules> rules;
    Phase phase = Phase::Scrolling;
    bool isAutoPower = false;
    // Carries the clock and the fight's delayed steps, so that a power pauses them all, and the end of a wave
    // or of the battle cancels them all.
    Weak<Node> fightTime;

    const Fighter* powerFighter = nullptr; // of the latest power
    Fighter* powerTarget = nullptr;
    Weak<FighterAnimation> powerEffect;

    Weak<Node> battlefield; // scrolls, with the opponents on it
    std::vector<Weak<Sprite>> waveIcons;
    Weak<Label> clockLabel;
    std::vector<Weak<PowerCard>> cards; // in the team's order
    Weak<MenuItem> autoButton;
};
