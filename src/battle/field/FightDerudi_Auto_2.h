#pragma once

#include "battle/field/BattleScene.h"
#include "battle/rules/TurnRules.h"

#include <functional>
#include <optional>

// The battle of the first campaign, which plays itself: the player's team on the left, the opponents on the
// right, one turn after the other as `TurnRules` chooses them. A turn is shown up to its blow, and is
// resolved when the strike or an effect of that turn reports its end; so no bar moves before the blow has
// been seen. FightDerudi_Auto_2Turns.cpp has the two kinds of turn.
class FightDerudi_Auto_2 : public BattleScene {
public:
    static std::shared_ptr<FightDerudi_Auto_2> create() { return makeNode<FightDerudi_Auto_2>(); }
    bool init();

    std::string resourcesRewardAmount() const override;
    void setDerudiAnimation(FighterAnimation& figure) override;

private:
    static constexpr char kFont[] = "fonts/PoetsenOne-Regular.ttf";

    // Layers of the field.
    static constexpr int kFighterLayer = 2, kBarLayer = 3, kAttackerLayer = 4;
    static constexpr int kShadeLayer = 5, kLitFighterLayer = 9, kLitBarLayer = 10, kEffectLayer = 11;
    static constexpr int kCommentaryLayer = 12, kPuffLayer = 100, kNumberLayer = 1000,
                         kEliminationLayer = 1001;

    void loadFighters();
    Vec2 homeOf(const Fighter& fighter) const;
    float enlargementOf(const Fighter& fighter) const;
    void openBattle();
    void startFighting();
    void reportStart();
    void endBattle(bool won);
    void showResult(bool won);
    void after(float seconds, std::function<void()> step);
    void comment(const std::string& text);

    void nextTurn();
    void completeHit();
    void endTurn();

    void startPlainHit();
    void strikePlainly();
    void finishPlainHit();

    void startSkill();
    void strikeWithSkill();
    void finishSkill();
    void lightOnly(const std::vector<Fighter*>& lit);
    void lightAll();

    void addEffect(int effectId, const Fighter& target, float scale);
    void showWound(const Fighter::Wound& wound);
    void showHeal(const TurnRules::Heal& heal);
    void floatNumber(const std::shared_ptr<Label>& label, const Fighter& fighter);
    void showFall(const Fighter& fallen);

    float bannerHeight = 0; // fighters and commentary stay above the banner
    std::optional<TurnRules> rules;
    std::optional<TurnRules::Turn> turn;
    bool isBlowFalling = false;                  // from the strike until the turn is resolved
    std::vector<Weak<FighterAnimation>> effects; // of this turn; the end of an older effect does nothing
    Weak<Label> commentary;
    Weak<Node> shade;
};
