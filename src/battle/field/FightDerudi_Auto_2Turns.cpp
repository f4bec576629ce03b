// How a turn looks: the plain hit, the skill, and what both leave on the field.
#include "battle/field/FightDerudi_Auto_2.h"

#include "battle/field/Effects.h"
#include "battle/field/FighterObjects.h"
#include "core/Localized.h"
#include "core/Numbers.h"
#include "data/Elements.h"
#include "data/ProductData.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Random.h"
#include "ui/Layout.h"
#include "ui/WindowArea.h"

#include <algorithm>

namespace {

// -- the plain hit

// Distances from the target's place. The attacker stops `kReach` before it, or farther if either fighter is
// enlarged. The target steps back by `kGiveWay`, little enough to stay on the field.
constexpr float kReach = 110, kGiveWay = 35;
constexpr float kWalkSeconds = 0.3f, kGiveWaySeconds = 0.2f, kBeforeStrike = 0.1f, kBeforeSound = 0.2f;
constexpr float kWalkBackSeconds = 0.2f, kStepBackSeconds = 0.1f;
constexpr float kAfterHit = 0.5f, kBeforeFall = 0.1f, kAfterFall = 1;
constexpr float kSmallHitScale = 0.7f; // for usual targets; a larger effect would cover the fighter above
constexpr int kHitSounds = 5;

// -- the skill

constexpr int kShadeOpacity = 127;
constexpr Vec2 kAuraShift{0, -70};
constexpr float kSwell = 1.25f, kSwellSeconds = 1, kSwollenSeconds = 0.1f, kShrinkSeconds = 0.05f;
constexpr float kBeforeSkillStrike = 1.1f, kBeforeLight = 0.1f, kAfterSkill = 1;
constexpr float kBeforeSkillFall = 0.3f, kBeforeSkillVanishing = 0.8f;

// -- the plain hit and the skill

constexpr float kEffectScale = 1.25f;
constexpr Vec2 kEffectShift{0, -30}, kFallShift{0, -80};

constexpr float kNumberSize = 40, kTagSize = 30, kTagGap = 5, kNumberOutline = 2;
constexpr Color kStrongColor{255, 0, 0}, kWeakColor{240, 175, 25}, kHealColor{0, 255, 0};
// The points over which a number hops, counted from its start; x grows towards the edge behind the fighter.
constexpr Vec2 kHops[] = {{40, 10}, {60, 0}, {70, 10}, {80, 0}};
constexpr float kHopSeconds = 0.2f;
constexpr float kNumberClearance = 70; // from the number's middle to the field's edge

// The sign of x on the way from the fighter's place to the edge behind him.
float backwards(const Fighter& fighter) {
    return fighter.owned ? -1 : 1;
}

const std::string& nameOf(const Fighter& fighter) {
    return fighter.product->productInfo->name;
}

void play(const std::string& sound) {
    Audio::playEffect(Folders::kReplaceSoundFight + (sound + ".mp3"));
}

// 0 for a creature without skills.
int drawSkillEffect(const Fighter& fighter) {
    const auto ids = GameApplication::componentsSeparatedByString(fighter.product->fighterInfo->skills, ",");
    return ids.empty() ? 0 : Numbers::toInt(ids[Random::below(static_cast<int>(ids.size()))]);
}

std::shared_ptr<Label> outlined(std::shared_ptr<Label> label, Color color) {
    label->setColor(color);
    label->setOutline(kBlack, kNumberOutline);
    return label;
}

} // namespace

// -- the plain hit

void FightDerudi_Auto_2::startPlainHit() {
    const Fighter& target = *turn->targets.front();
    const float reach = kReach * std::max(enlargementOf(target), enlargementOf(*turn->attacker));
    const Vec2 back{backwards(target), 0};
    comment(nameOf(*turn->attacker) + " " + localized("went for a hit attack") + ".");
    play("troop-walk");

    FighterObjects& attacker = figureOf(*turn->attacker);
    attacker.setZ(kAttackerLayer);
    attacker.setFightAnimation(FighterObjects::kWalk);
    attacker.run(act::sequence({
        act::moveTo(kWalkSeconds, homeOf(target) - back * reach),
        act::delay(kBeforeStrike),
        act::call([this] { strikePlainly(); }),
        act::delay(kBeforeSound),
        act::call([] { play("fight-" + std::to_string(Random::between(1, kHitSounds))); }),
    }));
    figureOf(target).run(act::moveTo(kGiveWaySeconds, homeOf(target) + back * kGiveWay));
}

void FightDerudi_Auto_2::strikePlainly() {
    const Fighter& target = *turn->targets.front();
    isBlowFalling = true;
    figureOf(*turn->attacker).setFightAnimation(FighterObjects::kStrike);
    figureOf(target).setFightAnimation(FighterObjects::kFlinch);
    addEffect(Effects::drawHit(), target, enlargementOf(target) > 1 ? kEffectScale : kSmallHitScale);
}

void FightDerudi_Auto_2::finishPlainHit() {
    const Fighter& target = *turn->targets.front();
    figureOf(target).run(act::moveTo(kStepBackSeconds, homeOf(target)));
    figureOf(*turn->attacker).run(act::moveTo(kWalkBackSeconds, homeOf(*turn->attacker)));
    if (target.isAlive())
        return after(kWalkBackSeconds + kAfterHit, [this] { endTurn(); });
    after(kWalkBackSeconds + kBeforeFall, [this, &target] {
        showFall(target);
        figureOf(target).setVisible(false);
        after(kAfterFall, [this] { endTurn(); });
    });
}

// -- the skill

void FightDerudi_Auto_2::startSkill() {
    const Fighter& fighter = *turn->attacker;
    comment(nameOf(fighter) + " used " + Elements::nameOfRarity(fighter.product->productInfo->rarity) +
            " skill " + localized("to attack") + ".");
    std::vector<Fighter*> lit = turn->targets;
    std::ranges::copy(turn->healed, std::back_inserter(lit));
    lit.push_back(turn->attacker);
    lightOnly(lit);

    play("Power/grab-skill");
    field->add(Effects::createAura(), kEffectLayer)->setPosition(homeOf(fighter) + kAuraShift);
    FighterObjects& attacker = figureOf(fighter);
    attacker.run(act::sequence({act::scaleBy(kSwellSeconds, kSwell), act::delay(kSwollenSeconds),
                                act::scaleTo(kShrinkSeconds, attacker.usualScale.x, attacker.usualScale.y)}));
    after(kBeforeSkillStrike, [this] { strikeWithSkill(); });
}

void FightDerudi_Auto_2::strikeWithSkill() {
    const auto touch = [this](const std::vector<Fighter*>& fighters, int effectId) {
        if (fighters.empty() || effectId == 0)
            return;
        play("Power/power-" + std::to_string(effectId));
        for (const Fighter* fighter : fighters) {
            figureOf(*fighter).setFightAnimation(FighterObjects::kFlinch);
            addEffect(effectId, *fighter, kEffectScale);
        }
    };
    isBlowFalling = true;
    figureOf(*turn->attacker).setFightAnimation(FighterObjects::kStrike);
    touch(turn->targets, drawSkillEffect(*turn->attacker));
    touch(turn->healed, Effects::kHeal);
}

void FightDerudi_Auto_2::finishSkill() {
    for (const Fighter* target : turn->targets)
        if (!target->isAlive()) {
            after(kBeforeSkillFall, [this, target] { showFall(*target); });
            after(kBeforeSkillVanishing, [this, target] { figureOf(*target).setVisible(false); });
        }
    after(kBeforeLight, [this] { lightAll(); });
    after(kAfterSkill, [this] { endTurn(); });
}

// The lit fighters stand above the shade. All fighters but the attacker pause.
void FightDerudi_Auto_2::lightOnly(const std::vector<Fighter*>& lit) {
    const Rect window = windowIn(*field);
    shade =
        field->add(ColorLayer::create({kBlack, kShadeOpacity}, {window.width, window.height}), kShadeLayer);
    shade->setPosition(window.x, window.y);
    for (const auto& figure : figures)
        figure->setPaused(figure->fighter.get() != turn->attacker);
    for (const Fighter* fighter : lit) {
        figureOf(*fighter).setZ(kLitFighterLayer);
        figureOf(*fighter).bars->setZ(kLitBarLayer);
    }
}

void FightDerudi_Auto_2::lightAll() {
    shade->removeFromParent();
    for (const auto& figure : figures) {
        figure->setPaused(false);
        figure->setZ(kFighterLayer);
        figure->bars->setZ(kBarLayer);
    }
}

// -- what the plain hit and the skill leave on the field

void FightDerudi_Auto_2::addEffect(int effectId, const Fighter& target, float scale) {
    const auto effect = field->add(Effects::createGlow(effectId), kEffectLayer);
    effect->setScale(scale);
    effect->setPosition(figureOf(target).position() + kEffectShift);
    effects.push_back(effect);
}

void FightDerudi_Auto_2::showWound(const Fighter::Wound& wound) {
    FighterObjects& target = figureOf(*wound.target);
    target.updateProgressBar();
    target.updateSkillBar();

    const bool isStrong = wound.factor > 1, isWeak = wound.factor < 1;
    const Color color = isStrong ? kStrongColor : isWeak ? kWeakColor : kWhite;
    const std::string text = "-" + std::to_string(Fighter::shown(wound.amount));
    const auto label = outlined(createLabel(text, kFont, kNumberSize), color);
    if (isStrong || isWeak) {
        const auto tag =
            label->add(outlined(createLabel(isStrong ? "Strong" : "Weak", kFont, kTagSize), color));
        const Size number = label->contentSize();
        tag->setPosition(number.width / 2, number.height + tag->contentSize().height / 2 + kTagGap);
    }
    floatNumber(label, *wound.target);
}

void FightDerudi_Auto_2::showHeal(const TurnRules::Heal& heal) {
    figureOf(*heal.fighter).updateProgressBar();
    const std::string text = "+" + std::to_string(Fighter::shown(heal.amount));
    if (heal.amount > 0)
        floatNumber(outlined(createLabel(text, kFont, kNumberSize), kHealColor), *heal.fighter);
}

// The number starts far enough from the field's edge to stay readable on its whole way.
void FightDerudi_Auto_2::floatNumber(const std::shared_ptr<Label>& label, const Fighter& fighter) {
    const float margin = std::end(kHops)[-1].x + kNumberClearance;
    Vec2 start = homeOf(fighter);
    start.x = std::clamp(start.x, margin, field->contentSize().width - margin);

    std::vector<ActionPtr> way;
    for (const Vec2 hop : kHops)
        way.push_back(act::moveTo(kHopSeconds, start + Vec2{hop.x * backwards(fighter), hop.y}));
    way.push_back(act::removeSelf());
    label->setPosition(start);
    field->add(label, kNumberLayer)->run(act::sequence(std::move(way)));
}

void FightDerudi_Auto_2::showFall(const Fighter& fallen) {
    play("troop-eleminaion");
    comment(nameOf(fallen) + " " + localized("is eleminated") + ".");
    const Vec2 place = homeOf(fallen) + kFallShift;
    field->add(Effects::createElimination(), kEliminationLayer)->setPosition(place);
    field->add(Effects::createDeathPuff(), kPuffLayer)->setPosition(place);
    figureOf(*turn->attacker).setFightAnimation(FighterObjects::kRest);
}
