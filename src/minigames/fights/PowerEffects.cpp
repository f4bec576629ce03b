#include "minigames/fights/PowerEffects.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "minigames/fights/PowerCreature.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

namespace {

constexpr int kPuff = 8202, kFire = 8045, kWaterFire = 8005; // effects
constexpr int kDust = 7753;                                  // a skeleton
constexpr int kDustLayer = 1, kPuffLayer = 100, kFireLayer = 200;
constexpr float kPuffScale = 0.8f;
constexpr Vec2 kPuffMiddle{0, 160}, kFireSource{-150, 100}; // from the effect's origin
constexpr float kEffectSeconds = 2;                         // all effects are over by then
constexpr float kShrinkSeconds = 0.1f;

// `from` and `to` are x positions: a share of the background's width plus a share of the cloud's. `y` counts
// from the background's middle.
struct Cloud {
    Vec2 from, to;
    float y;
    float wait = 0;
};
constexpr Cloud kClouds[] = {
    {{-0.5f, 0}, {1, 0.5f}, 150}, {{1, 0.5f}, {-0.5f, -0.5f}, 0, 5}, {{1, 0}, {-0.5f, -0.5f}, 350}};
constexpr float kCloudScale = 0.8f, kCloudSeconds = 40, kCloudRoundSeconds = 45;

// The path of a knock to the right.
constexpr Vec2 kKnockPath[] = {{50, 0}, {100, 20}, {150, -50}};
constexpr float kKnockSeconds = 0.5f, kTiltSeconds = 0.1f;
constexpr float kThrowDegrees = 30, kFallSeconds = 0.75f, kTouchDownSeconds = 0.05f;
constexpr Vec2 kAboveHome{0, 15};

Weak<Node> addEffect(Node& field, const std::shared_ptr<FighterAnimation>& effect, Vec2 place, int z) {
    // The holder lets callers scale and mirror the effect around `place`.
    const auto holder = field.add(Node::create(), z);
    holder->setPosition(place);
    holder->add(effect)->startNewAnimation(0);
    holder->run(act::sequence({act::delay(kEffectSeconds), act::removeSelf()}));
    return holder;
}

void sendClouds(Node& background, const std::string& file) {
    const Size sky = background.contentSize();
    for (const Cloud& row : kClouds) {
        const auto cloud = background.add(Sprite::create(file), 1);
        if (!cloud)
            return;
        const auto place = [&](Vec2 shares) {
            return Vec2{shares.x * sky.width + shares.y * cloud->contentSize().width, sky.height / 2 + row.y};
        };
        cloud->setScale(kCloudScale);
        cloud->setPosition(place(row.from));
        cloud->run(act::sequence(
            {act::delay(row.wait), act::moveTo(kCloudSeconds, place(row.to)), act::removeSelf()}));
    }
}

} // namespace

bool PowerEffects::isAquatic() {
    const GameApplication& application = *GameApplication::sharedApplication();
    return application.isSeaTitle || application.isWaterTitle;
}

// -- scenery

Weak<Sprite> PowerEffects::addPiece(Node& parent, const std::string& file, Size size, Vec2 place, int z) {
    auto piece = Sprite::create(file);
    if (!piece) {
        piece = Sprite::create();
        piece->setContentSize(size);
    }
    piece->setAnchor({0.5f, 0.5f});
    piece->setPosition(place);
    return parent.add(piece, z);
}

Weak<Sprite> PowerEffects::addGlow(Node& area, const std::string& file) {
    const Size size = area.contentSize();
    const auto glow = addPiece(area, file, size, size.center());
    glow->setName("imgCellHighlight");
    glow->setVisible(false);
    return glow;
}

void PowerEffects::driftClouds(Node* background, const std::string& file) {
    if (!background || isAquatic())
        return;
    sendClouds(*background, file);
    background->every("clouds", kCloudRoundSeconds, [background, file] { sendClouds(*background, file); });
}

// -- effects

void PowerEffects::puff(Node& field, const PowerCreature& creature) {
    Audio::playEffect(Folders::kReplaceSoundFight + "troop-eleminaion.mp3");
    const auto cloud =
        FighterAnimation::create(kPuff, Objects::kYoung, false, Folders::kReplaceSkeletalAnimationOther);
    cloud->setPosition(kPuffMiddle * -1);
    addEffect(field, cloud, creature.toNode(field, creature.chest()), kPuffLayer)->setScale(kPuffScale);
}

void PowerEffects::vanish(Node& field, PowerCreature& creature) {
    puff(field, creature);
    creature.run(act::scaleTo(kShrinkSeconds, 0));
}

void PowerEffects::breatheFire(Node& field, const PowerCreature& creature, float scale, bool isUnderWater) {
    const int rig = isUnderWater ? kWaterFire : kFire;
    const auto fire = FighterAnimation::create(
        rig, Objects::kAdult, true, Folders::kReplaceSkeletalAnimationPower + (std::to_string(rig) + "/"));
    fire->setPosition(kFireSource * -1);
    addEffect(field, fire, creature.toNode(field, creature.mouth()), kFireLayer)
        ->setScale(scale * creature.facing(), scale);
}

void PowerEffects::raiseDust(Node& field, Vec2 place, float scale, float pace) {
    const auto dust =
        field.add(Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, kDust), kDustLayer);
    if (!dust)
        return;
    dust->setPosition(place);
    dust->setScale(scale);
    dust->setTimeScale(pace);
    dust->play("1", false);
    dust->run(act::sequence({act::delay(kEffectSeconds), act::removeSelf()}));
}

// -- flights

ActionPtr PowerEffects::knockBack(Vec2 from, float side, float degrees) {
    const auto point = [&](int i) { return from + Vec2{kKnockPath[i].x * side, kKnockPath[i].y}; };
    return act::together({act::rotateBy(kTiltSeconds, degrees * side),
                          act::bezierTo(kKnockSeconds, point(0), point(1), point(2))});
}

ActionPtr PowerEffects::throwHome(Vec2 from, Vec2 home, ActionPtr falling) {
    return act::sequence({
        knockBack(from, PowerCreature::kLeft, kThrowDegrees),
        std::move(falling),
        act::moveTo(kFallSeconds, home + kAboveHome),
        act::together({act::rotateTo(kTiltSeconds, 0), act::moveTo(kTouchDownSeconds, home)}),
    });
}
