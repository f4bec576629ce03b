#include "battle/field/FightDerudi_Auto_2.h"

#include "ads/AdBanner.h"
#include "battle/BattleKit.h"
#include "battle/field/BattleIntros.h"
#include "battle/field/FighterObjects.h"
#include "battle/rules/BattleRewards.h"
#include "data/Goal.h"
#include "data/MapData.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"

#include <algorithm>
#include <utility>

namespace {

constexpr char kClassName[] = "FightDerudi_Auto_2";

// The feet of a team's fighters: how far from their side of the field, and how high above the middle of what
// the ad banner leaves free.
constexpr float kFromSide = 120;
constexpr float kHeights[] = {20, -140, 190, -310, 340, -460};
constexpr float kLoneOpponentHeight = -50;
constexpr float kLargePairHeights[] = {90, -190};
// How much a grown-up opponent is enlarged: alone, and in a pair.
constexpr float kEnlargements[] = {1.5f, 1.3f};

constexpr float kCommentarySize = 28, kCommentaryOutline = 2;
constexpr float kCommentaryHeight = 36, kCommentaryMargin = 20;

constexpr float kBeforeFirstTurn = 0.5f, kBeforeResult = 1;

// For the report server.
constexpr int kFirstReportedId = 10'000'000;
constexpr int kLastBattleAsActivity = 15;

void playMusic(const char* file) {
    Audio::playMusic(Folders::kReplaceSoundFight + file);
}

void reportActivity(const NumberedName& name, int battleId) {
    if (battleId <= kLastBattleAsActivity)
        KALONetworking::getInstance()->sendUserActivity(name(battleId));
}

void reportGoal(Goal::Type type, int battleId) {
    Goal::sharedManager()->checkGoalCompletion(type, std::to_string(battleId), 1, true, true);
}

} // namespace

bool FightDerudi_Auto_2::init() {
    bannerHeight = AdBanner::height();
    if (!initBattle(kClassName, {BattleKit::kDesign.width, BattleKit::kDesign.height + bannerHeight}))
        return false;
    loadBackground(BattleKit::stagePicture(mapData->battleInfo->background));
    rules.emplace(loadOwnTeam(), loadOpponents());
    loadFighters();
    if (TurnRules::isBossBattle(mapData->battleId, rules->opponents.size())) {
        openBattle();
        playMusic("campaign-boss-battle-anim.mp3");
        after(kBeforeFirstTurn, [this] { BattleIntros::playBoss(*field, [this] { startFighting(); }); });
    } else {
        BattleIntros::playVersus(*field, [this] {
            openBattle();
            after(kBeforeFirstTurn, [this] { startFighting(); });
        });
    }
    reportStart();
    return true;
}

std::string FightDerudi_Auto_2::resourcesRewardAmount() const {
    return BattleRewards::ofFirstCampaign(mapData->battleInfo->battleReward);
}

void FightDerudi_Auto_2::loadFighters() {
    for (const Fighter::Team* team : {&rules->own, &rules->opponents})
        for (const auto& fighter : *team) {
            FighterObjects& figure = addFigure(fighter, *field, {}, kFighterLayer);
            if (const float enlargement = enlargementOf(*fighter); enlargement > 1)
                figure.setSize(enlargement);
            figure.setPosition(homeOf(*fighter));
        }
}

float FightDerudi_Auto_2::enlargementOf(const Fighter& fighter) const {
    const std::size_t count = rules->opponents.size();
    const bool isLarge =
        !fighter.owned && count <= std::size(kEnlargements) && figureOf(fighter).ageLevel != Objects::kYoung;
    return isLarge ? kEnlargements[count - 1] : 1;
}

Vec2 FightDerudi_Auto_2::homeOf(const Fighter& fighter) const {
    const Size size = field->contentSize();
    const float middle = (size.height + bannerHeight) / 2;
    if (fighter.index >= std::ssize(kHeights))
        return {size.width / 2, middle};
    const bool isLone = !fighter.owned && rules->opponents.size() == 1;
    const float enlargement = enlargementOf(fighter), fromSide = kFromSide * enlargement;
    const float height = isLone            ? kLoneOpponentHeight
                         : enlargement > 1 ? kLargePairHeights[fighter.index]
                                           : kHeights[fighter.index];
    return {fighter.owned ? fromSide : size.width - fromSide, middle + height};
}

void FightDerudi_Auto_2::openBattle() {
    for (const auto& figure : figures)
        field->add(figure->loadProgressBar(), kBarLayer);
    AdBanner::show();
}

void FightDerudi_Auto_2::startFighting() {
    playMusic("fight-music-background.mp3");
    nextTurn();
}

void FightDerudi_Auto_2::reportStart() {
    const int battleId = mapData->battleId;
    KALONetworking& server = *KALONetworking::getInstance();
    reportActivity(Activities::kBattleStart, battleId);
    server.sendUserBattleStatus(kFirstReportedId + battleId, 1, 0, 0);
    reportGoal(Goal::BattleStarted, battleId);
    sendPlainEvent("gaeFightDerudi_Auto_2");
    BattleKit::sendScreen("Battle_Campaign", kClassName);
    server.sendCustomEvent(ProgressEvents::kFirstBattleStart);
}

// -- from turn to turn

void FightDerudi_Auto_2::nextTurn() {
    if (GameApplication::isFernlop())
        return endBattle(true);
    turn = rules->nextTurn();
    if (!turn)
        return endBattle(rules->isWon());
    effects.clear();
    turn->isSkill ? startSkill() : startPlainHit();
}

void FightDerudi_Auto_2::setDerudiAnimation(FighterAnimation& ended) {
    FighterObjects* const figure = figureWith(ended);
    if (!figure) {
        const bool isOfThisTurn = std::ranges::count(effects, &ended, &Weak<FighterAnimation>::get) > 0;
        ended.removeFromParent();
        if (isOfThisTurn)
            completeHit();
        return;
    }
    if (figure->fightAnimation == FighterObjects::kWalk)
        return;
    const bool wasStrike = figure->fightAnimation == FighterObjects::kStrike;
    figure->setFightAnimation(FighterObjects::kRest);
    // A skill that has effects lands when the first of them ends.
    if (wasStrike && (!turn->isSkill || effects.empty()))
        completeHit();
}

void FightDerudi_Auto_2::completeHit() {
    if (!std::exchange(isBlowFalling, false))
        return;
    const TurnRules::Outcome outcome = TurnRules::resolve(*turn);
    for (const Fighter::Wound& wound : outcome.wounds)
        showWound(wound);
    for (const TurnRules::Heal& heal : outcome.heals)
        showHeal(heal);
    figureOf(*turn->attacker).updateSkillBar();
    turn->isSkill ? finishSkill() : finishPlainHit();
}

void FightDerudi_Auto_2::endTurn() {
    FighterObjects& attacker = figureOf(*turn->attacker);
    attacker.setFightAnimation(FighterObjects::kRest); // so no strike outlasts its turn
    attacker.setPosition(homeOf(*turn->attacker));
    attacker.setZ(kFighterLayer);
    nextTurn();
}

void FightDerudi_Auto_2::endBattle(bool won) {
    AdBanner::remove();
    Audio::stopMusic();
    after(kBeforeResult, [this, won] { showResult(won); });
}

void FightDerudi_Auto_2::showResult(bool won) {
    const int battleId = mapData->battleId;
    reportActivity(won ? Activities::kBattleWin : Activities::kBattleLoose, battleId);
    KALONetworking::getInstance()->sendUserBattleStatus(kFirstReportedId + battleId, 0, !won, won);
    openResult(MapData::kFirstCampaign, won);
    if (won)
        reportGoal(Goal::BattleWon, battleId);
}

void FightDerudi_Auto_2::after(float seconds, std::function<void()> step) {
    run(act::sequence({act::delay(seconds), act::call(std::move(step))}));
}

// One line, below the lowest bars.
void FightDerudi_Auto_2::comment(const std::string& text) {
    const float width = field->contentSize().width;
    if (!commentary) {
        commentary = field->add(createLabel("", kFont, kCommentarySize), kCommentaryLayer);
        commentary->setOutline(kBlack, kCommentaryOutline);
        commentary->setPosition(width / 2, bannerHeight + kCommentaryHeight);
    }
    commentary->setText(text);
    fitText(*commentary, width - kCommentaryMargin);
}
