#include "battle/field/FightDerudi_Auto_3.h"

#include "battle/BattleKit.h"
#include "battle/field/FighterObjects.h"
#include "battle/field/PowerCard.h"
#include "battle/rules/BattleRewards.h"
#include "core/Folders.h"
#include "core/SettingsKeys.h"
#include "data/MapData.h"
#include "engine/nodes/Label.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"

#include <algorithm>

namespace {

constexpr char kClassName[] = "FightDerudi_Auto_3";
constexpr Size kNeeded{640, 960};

constexpr float kScrollSeconds = 2.5f, kBeforeFight = 1;
constexpr float kAfterBlow = 0.1f, kAfterDeadlyBlow = 0.3f;
constexpr float kBetweenFirstStrikes = 0.12f; // so twelve fighters start within one strike
constexpr float kBeforeResult = 0.8f;         // time to see the last fighter fall
constexpr float kPowerSwell = 1.6f, kPowerSwellSeconds = 0.5f;

constexpr char kClockTimer[] = "updateTime", kChargeTimer[] = "updatePowerButtonTime";

// In the reports, a battle's id is `kFirstReportedId` plus the number of earlier wins.
constexpr int kFirstReportedId = 11'099'999;
constexpr int kStartsAsProgress = 5;

void reportStatus(int started, int lost, int won) {
    const int number = Settings::getInt(SettingsKeys::kValorFrontBattleIdIncrement);
    KALONetworking::getInstance()->sendUserBattleStatus(kFirstReportedId + number, started, lost, won);
    if (won)
        Settings::setInt(SettingsKeys::kValorFrontBattleIdIncrement, number + 1);
}

void reportStart() {
    reportStatus(1, 0, 0);
    sendPlainEvent("FightDerudi_Valorfront");
    if (const int wins = Settings::getInt(SettingsKeys::kValorFrontBattleId); wins < kStartsAsProgress)
        KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kValorfrontBattleStart(wins + 1));
}

} // namespace

bool FightDerudi_Auto_3::init() {
    if (!initBattle(kClassName, kNeeded))
        return false;
    rules.emplace(loadOwnTeam(), loadOpponents());
    fightTime = add(Node::create());
    battlefield = field->add(Node::create());
    loadStage();
    loadAllFighter();
    loadWaveIcons();
    loadClock();
    loadPowerButton();
    stopAll();
    startWave();
    Audio::playMusic(Folders::kReplaceSoundFight3 + "fight-music-background-2.mp3");
    reportStart();
    return true;
}

std::string FightDerudi_Auto_3::resourcesRewardAmount() const {
    return BattleRewards::changeRewardFoodToCoin(mapData->battleInfo->battleReward);
}

// -- the fight

void FightDerudi_Auto_3::startWave() {
    phase = Phase::Scrolling;
    updateWaveCount();
    clockLabel->setText(WaveRules::getClockTimeString(rules->remainingSeconds));
    fightTime->every(kClockTimer, 1, [this] { updateTime(); });
    battlefield->run(act::sequence({act::moveTo(kScrollSeconds, scrollOf(rules->wave)),
                                    act::delay(kBeforeFight), act::call([this] { startFight(); })}));
}

void FightDerudi_Auto_3::startFight() {
    if (rules->isTeamBeaten())
        return loadWinLoose(false);
    phase = Phase::Fighting;
    every(kChargeTimer, 1, [this] { updatePowerButtonTime(); });

    // The fighters start one after the other, the player's team first. All strikes are equally long, so from
    // a common start all blows would fall in the same frame, round after round.
    Fighter::Team inTurn = rules->own;
    std::ranges::copy(rules->opponentsOfWave(rules->wave), std::back_inserter(inTurn));
    std::vector<ActionPtr> starts;
    for (const auto& fighter : inTurn) {
        starts.push_back(act::call([this, fighter] { attack(figureOf(*fighter)); }));
        starts.push_back(act::delay(kBetweenFirstStrikes));
    }
    fightTime->run(act::sequence(std::move(starts)));
}

// Does nothing for a fighter who is striking already, has fallen, or waits for his wave.
void FightDerudi_Auto_3::attack(FighterObjects& figure) {
    const Fighter& fighter = *figure.fighter;
    if (phase == Phase::Fighting && rules->isOnField(fighter) && fighter.isAlive() &&
        figure.fightAnimation != FighterObjects::kStrike)
        figure.setFightAnimation(FighterObjects::kStrike);
}

void FightDerudi_Auto_3::setDerudiAnimation(FighterAnimation& ended) {
    FighterObjects* const figure = figureWith(ended);
    if (!figure) {
        ended.removeFromParent();
        if (&ended == powerEffect.get())
            powerAttackEnd();
        return;
    }
    const bool wasStrike = figure->fightAnimation == FighterObjects::kStrike;
    figure->setFightAnimation(FighterObjects::kRest);
    if (!wasStrike)
        return attack(*figure);
    if (Fighter* const target = rules->drawTarget(*figure->fighter)) {
        FighterObjects& struck = figureOf(*target);
        showHitEffect(struck);
        // If a flinch broke off strikes, whoever hits first would win.
        if (struck.fightAnimation != FighterObjects::kStrike)
            struck.setFightAnimation(FighterObjects::kFlinch);
        landBlow(*figure->fighter, *target);
    }
}

void FightDerudi_Auto_3::landBlow(const Fighter& attacker, Fighter& target) {
    attacker.strike(target);
    figureOf(target).updateProgressBar();
    if (target.owned)
        cards[target.index]->updateOwnedHealthProgress(target.healthPercentage());

    const bool isDeadly = !target.isAlive();
    const auto next = [this, &attacker, &target, isDeadly] {
        if (isDeadly)
            removeFallen(target);
        goOn(attacker);
    };
    fightTime->run(act::sequence({act::delay(isDeadly ? kAfterDeadlyBlow : kAfterBlow), act::call(next)}));
}

void FightDerudi_Auto_3::goOn(const Fighter& attacker) {
    if (rules->isTeamBeaten())
        return loadWinLoose(false);
    if (!rules->isWaveBeaten())
        return attack(figureOf(attacker));
    if (!rules->startNextWave())
        return loadWinLoose(true);
    stopAll();
    startWave();
}

void FightDerudi_Auto_3::removeFallen(const Fighter& fighter) {
    FighterObjects& figure = figureOf(fighter);
    if (!figure.isVisible())
        return;
    showDeathPuff(figure);
    figure.setFightAnimation(FighterObjects::kRest);
    figure.setVisible(false);
    if (fighter.owned)
        cards[fighter.index]->showDeath();
}

void FightDerudi_Auto_3::stopAll() {
    battlefield->stopActions();
    fightTime->stopActions();
    fightTime->cancelTimers();
    cancel(kChargeTimer);
    for (const auto& figure : figures)
        if (figure->fighter->isAlive())
            figure->setFightAnimation(FighterObjects::kRest);
        else
            removeFallen(*figure->fighter);
}

void FightDerudi_Auto_3::updateTime() {
    if (rules->tickClock())
        clockLabel->setText(WaveRules::getClockTimeString(rules->remainingSeconds));
    else
        loadWinLoose(false);
}

void FightDerudi_Auto_3::loadWinLoose(bool won) {
    phase = Phase::Over;
    stopAll();
    once("openResult", kBeforeResult, [this, won] {
        openResult(MapData::kSecondCampaign, won, rules->remainingSeconds < 1);
        reportStatus(0, !won, won);
    });
}

// -- powers

// Cards charge even during a power, so several may be full at once. Then the fighters take turns.
void FightDerudi_Auto_3::updatePowerButtonTime() {
    Fighter::Team inTurn = rules->own;
    std::ranges::rotate(inTurn, inTurn.begin() + (powerFighter ? powerFighter->index + 1 : 0));
    for (const auto& fighter : inTurn) {
        if (!fighter->isAlive())
            continue;
        WaveRules::Card& charge = rules->cards[fighter->index];
        const bool shines = charge.tick();
        cards[fighter->index]->updateSkillProgress(charge.percentage());
        cards[fighter->index]->setCharged(shines);
        if (shines && isAutoPower)
            powerAttackStart(*fighter);
    }
}

void FightDerudi_Auto_3::powerCallBacks(const Fighter& fighter) {
    if (!isAutoPower && fighter.isAlive() && rules->cards[fighter.index].isFull())
        powerAttackStart(fighter);
}

void FightDerudi_Auto_3::powerEnableDisable() {
    isAutoPower = !isAutoPower;
    setPowerEnableButton();
}

void FightDerudi_Auto_3::powerAttackStart(const Fighter& fighter) {
    if (phase != Phase::Fighting)
        return;
    rules->cards[fighter.index].discharge();
    cards[fighter.index]->updateSkillProgress(0);
    cards[fighter.index]->setCharged(false);
    powerTarget = rules->drawTarget(fighter);
    if (!powerTarget)
        return;

    // All other fighters are held in mid-strike. If they began anew after each power, a team that fires a
    // power every second would never be hit.
    phase = Phase::Power;
    powerFighter = &fighter;
    fightTime->pause();
    FighterObjects& hero = figureOf(fighter);
    for (const auto& figure : figures)
        if (figure.get() != &hero)
            figure->body->pause();
    hero.setFightAnimation(FighterObjects::kFlinch);
    const Vec2 swollen = hero.usualScale * kPowerSwell;
    hero.run(act::scaleTo(kPowerSwellSeconds, swollen.x, swollen.y));
    showPowerEffect(fighter, figureOf(*powerTarget));
}

void FightDerudi_Auto_3::powerAttackEnd() {
    phase = Phase::Fighting;
    fightTime->resume();
    for (const auto& figure : figures)
        figure->body->resume();
    FighterObjects& hero = figureOf(*powerFighter);
    hero.stopActions();
    hero.setScale(hero.usualScale.x, hero.usualScale.y);
    landBlow(*powerFighter, *powerTarget);
}
