#include "battle/field/FighterObjects.h"

#include "battle/BattleKit.h"
#include "battle/field/Effects.h"
#include "core/Numbers.h"
#include "data/ProductData.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBProductJoint.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "ui/FighterAnimation.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"

#include <algorithm>

namespace {

// In these battles the opponents are adults, whatever their level.
constexpr int kBattlesOfAdults[] = {5, 10};

// At their full size, six grown-up fighters would hide one another and their bars.
constexpr float kAdultInTeam = 0.74f, kLegendaryInTeam = 0.68f;

constexpr float kLongestStrikeSeconds = 2.9f;

// -- under the feet; each place is a part's middle. The skill bar's place is for a fighter who faces right

constexpr Folder kFolder = Folders::kImagesFight;
constexpr Vec2 kHealthPlace{0, -23}, kSkillPlace{15, -9}, kBadgePlace{-80, -21};
constexpr TextSpot kHealthText{.fontSize = 16, .at = {}, .shift = {0, -25}, .z = 2, .outline = 1};
constexpr float kHealthTextWidth = 112;
constexpr TextSpot kLevelText{.fontSize = 20, .at = {}, .shift = kBadgePlace, .z = 3, .outline = 3};
constexpr float kLevelTextWidth = 34;
constexpr Color kSkillColor{200, 200, 200};

// -- over the head

constexpr Folder kWaveFolder = Folders::kReplaceFightFightDerudi3;
constexpr float kWaveBarScale = 0.7f;
constexpr float kAboveYoung = 102, kAboveAdult = 184, kAboveLegendary = 199;

constexpr float kBeforeGlow = 0.2f, kGlowSeconds = 0.4f;

// Adds a bar's back and fill. Returns the fill, null without its picture. An opponent's bar is mirrored.
Weak<Progress> addBar(Node& parent, const std::string& back, const std::string& fill, Vec2 place,
                      bool isMirrored) {
    const auto bar = parent.add(Node::create());
    bar->setPosition(place);
    bar->setScale(isMirrored ? -1 : 1, 1);
    bar->add(Sprite::create(back));
    return bar->add(Progress::create(Sprite::create(fill)));
}

std::string healthText(const Fighter& fighter) {
    return std::to_string(Fighter::shown(fighter.health)) + "/" +
           std::to_string(Fighter::shown(fighter.startingHealth));
}

} // namespace

std::shared_ptr<FighterObjects> FighterObjects::create(Fighter::Pointer fighter) {
    return makeNode<FighterObjects>(std::move(fighter));
}

bool FighterObjects::init(Fighter::Pointer shown) {
    fighter = std::move(shown);
    const ProductData& creature = *fighter->product;
    const int battleId = GameApplication::sharedApplication()->battleId;
    const bool isMadeAdult = !fighter->owned && std::ranges::count(kBattlesOfAdults, battleId) > 0;
    ageLevel =
        isMadeAdult ? Objects::kAdult : Objects::productAgeLevel(fighter->level, *creature.fighterInfo);

    body = add(FighterAnimation::create(creature.productInfo->productId, ageLevel, false));
    body->setName((fighter->owned ? "1," : "2,") + std::to_string(fighter->index));
    body->addShadow();
    usualPace = body->animationSpeed;
    setSize(ageLevel == Objects::kYoung ? 1 : ageLevel == Objects::kAdult ? kAdultInTeam : kLegendaryInTeam);
    setFightAnimation(kRest);
    return true;
}

float FighterObjects::getScalePercentage(int productId, const std::string& ageSuffix) {
    const int percent = Numbers::toInt(DBProductJoint::create(productId, ageSuffix)->scale);
    return percent == 0 ? 1 : static_cast<float>(percent) / 100;
}

void FighterObjects::setSize(float factor) {
    const ProductData& creature = *fighter->product;
    const float size =
        factor * getScalePercentage(creature.productInfo->productId,
                                    Objects::prductAgeSuffix(fighter->level, *creature.fighterInfo));
    usualScale = {fighter->owned ? -size : size, size}; // creatures are drawn looking left
    setScale(usualScale.x, usualScale.y);
}

void FighterObjects::setFightAnimation(FightAnimation animation) {
    fightAnimation = animation;
    body->animationSpeed = animation == kStrike ? usualPace * strikePace : usualPace;
    body->startNewAnimation(animation);
    if (animation == kStrike)
        Effects::endAtLatest(*body, kLongestStrikeSeconds);
    else
        Effects::stopWaiting(*body);
}

void FighterObjects::setPaused(bool paused) {
    if (paused)
        setFightAnimation(kRest);
    if (paused != body->isPaused)
        body->pauseAllPartsActions(paused);
}

void FighterObjects::setVisible(bool visible) {
    Node::setVisible(visible);
    if (bars)
        bars->setVisible(visible);
}

// -- bars

std::shared_ptr<Node> FighterObjects::loadProgressBar() {
    auto node = Node::create();
    node->setPosition(position());
    bars = node;
    loadHealthBar();
    loadSkillBar();
    loadLevelBadge();
    return node;
}

void FighterObjects::loadHealthBar() {
    healthFill = addBar(*bars, kFolder + "fighter-life-bar.png", kFolder + "fighter-life-bar-over.png",
                        kHealthPlace, !fighter->owned);
    if (healthFill)
        healthFill->setPercentage(static_cast<float>(fighter->healthPercentage()));
    healthLabel = Layout(*bars, Layout::Units::Own).text(kHealthText, healthText(*fighter));
    fitText(*healthLabel, kHealthTextWidth);
}

void FighterObjects::loadSkillBar() {
    const Vec2 place{fighter->owned ? kSkillPlace.x : -kSkillPlace.x, kSkillPlace.y};
    skillFill = addBar(*bars, kFolder + "fighter-skill-bar.png", kFolder + "fighter-skill-bar-over.png",
                       place, !fighter->owned);
    if (!skillFill)
        return;
    skillFill->setColor(kSkillColor);
    skillFill->setPercentage(static_cast<float>(fighter->skillEnergy));
    skillGlow = skillFill->parent()->add(Sprite::create(kFolder + "fighter-skill-bar-glow.png"));
    if (skillGlow)
        skillGlow->setOpacity(0);
}

void FighterObjects::loadLevelBadge() {
    const Layout layout(*bars, Layout::Units::Own);
    const std::string file =
        "fighter-level-element-" + std::to_string(fighter->product->productInfo->element) + ".png";
    if (const auto badge = layout.picture({Folders::kReplaceElementLevelBG, file.c_str(), {}, kBadgePlace}))
        badge->setName("imglevelShow");
    fitText(*layout.text(kLevelText, std::to_string(fighter->level)), kLevelTextWidth);
}

void FighterObjects::loadProgressBar_3() {
    const auto holder = add(Node::create(), 1);
    holder->setScale(kWaveBarScale / usualScale.y);
    holder->setY(ageLevel == Objects::kYoung   ? kAboveYoung
                 : ageLevel == Objects::kAdult ? kAboveAdult
                                               : kAboveLegendary);
    healthFill = addBar(*holder, kWaveFolder + "fight-progress-bar-bg.png",
                        kWaveFolder + "fight-progress-bar.png", {}, !fighter->owned);
    if (healthFill)
        healthFill->setPercentage(static_cast<float>(fighter->healthPercentage()));
}

void FighterObjects::updateProgressBar() {
    if (healthLabel)
        healthLabel->setText(healthText(*fighter));
    BattleKit::fillTo(healthFill, static_cast<float>(fighter->healthPercentage()));
}

void FighterObjects::updateSkillBar() {
    BattleKit::fillTo(skillFill, static_cast<float>(std::min(fighter->skillEnergy, Fighter::kFullEnergy)));
    if (!skillGlow)
        return;
    if (!fighter->isSkillCharged()) {
        skillGlow->stopActions();
        skillGlow->setOpacity(0);
    } else if (skillGlow->actionCount() == 0) {
        skillGlow->run(act::sequence(
            {act::delay(kBeforeGlow),
             act::forever(act::sequence({act::fadeIn(kGlowSeconds), act::fadeOut(kGlowSeconds)}))}));
    }
}
