#include "minigames/fights/PowerCreature.h"

#include "core/Folders.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Input.h"
#include "engine/tree/Random.h"
#include "minigames/EvolveEffect.h"
#include "minigames/fights/PowerRules.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kBodyLayer = 1, kBurstLayer = 2, kNumberLayer = 3;

// From the feet to the top of the head; only crests and horns reach higher.
constexpr float kYoungHeight = 92, kAdultHeight = 142;
constexpr float kWithCrest = 1.17f;
constexpr Vec2 kChest{0, 0.45f}, kMouth{0.4f, 0.56f}; // shares of the height, for a creature looking right
constexpr Rect kTrunk{-0.35f, -0.1f, 0.7f, 1.1f};     // shares of the height

constexpr Color kOwnColor{0, 0, 255}, kEnemyColor{255, 0, 0};
constexpr float kNumberOutline = 3;
constexpr float kNumberLift = 0.4f; // of the font size: half the height of a digit

constexpr float kSlideSeconds = 0.2f, kFadeSeconds = 0.05f;
constexpr float kPulseScale = 1.15f, kPulseSeconds = 0.1f;
constexpr char kCountDownTimer[] = "count down";
constexpr float kCountDownSeconds = 0.05f;

constexpr float kBurstScale = 0.7f;
constexpr float kGrowsUpAfter = 0.3f;
constexpr int kStrikeSounds = 3;

// Extends `area` around all pictures of `node` but its shadow, in the coordinates of `frame`.
void unitePictures(const Node& node, const Node& frame, Rect& area) {
    if (dynamic_cast<const Sprite*>(&node) && node.name() != "shadow") {
        const Size size = node.contentSize();
        const Transform toFrame = frame.windowTransform().inverse() * node.windowTransform();
        area = area.united(toFrame.apply(Rect{0, 0, size.width, size.height}));
    }
    for (const auto& child : node.children())
        unitePictures(*child, frame, area);
}

} // namespace

std::shared_ptr<PowerCreature> PowerCreature::create(int productId, int power, const Look& look,
                                                     bool floats) {
    return makeNode<PowerCreature>(productId, power, look, floats);
}

bool PowerCreature::init(int id, int startPower, const Look& itsLook, bool isAfloat) {
    productId = id;
    power = firstPower = startPower;
    look = itsLook;
    floats = isAfloat;
    setScale(look.scale);
    buildBody();
    return true;
}

// -- the number

void PowerCreature::showOwnNumber() {
    addNumber(*this, kNumberLayer, kOwnColor);
    label->setName("lblLevel");
}

void PowerCreature::showEnemyNumber(Node& ground, int z) {
    addNumber(ground, z, kEnemyColor);
    label->setName("enemyLevel");
}

void PowerCreature::addNumber(Node& ground, int z, Color color) {
    label = ground.add(StorePanel::createLabel(std::to_string(power), look.fontSize), z);
    label->setColor(color);
    label->setOutline(kWhite, kNumberOutline);
    placeNumber();
}

void PowerCreature::placeNumber() {
    const Node& ground = *label->parent();
    const Vec2 feet = toNode(ground, {}),
               head = toNode(ground, {0, height() * (look.hasHeadroom ? kWithCrest : 1)});
    label->setPosition(feet.x, std::max(feet.y + look.numberHeight, head.y + kNumberLift * look.fontSize));
}

void PowerCreature::updateNumber() {
    label->setText(std::to_string(power));
}

void PowerCreature::takeNumber(const PowerCreature& enemy, float slide) {
    enemy.number().run(act::sequence({
        act::together(
            {act::moveBy(kSlideSeconds, {slide, 0}),
             act::sequence({act::delay(kSlideSeconds - kFadeSeconds), act::fadeOut(kFadeSeconds)})}),
        act::removeSelf(),
    }));
    label->run(act::sequence({
        act::delay(kSlideSeconds),
        act::call([this] { updateNumber(); }),
        act::repeat(
            2, act::sequence({act::scaleTo(kPulseSeconds, kPulseScale), act::scaleTo(kPulseSeconds, 1)})),
    }));
}

void PowerCreature::startCountDown() {
    every(kCountDownTimer, kCountDownSeconds, [this, shown = firstPower]() mutable {
        shown = PowerRules::countDown(shown, power);
        label->setText(std::to_string(shown));
    });
}

void PowerCreature::stopCountDown() {
    cancel(kCountDownTimer);
}

// -- the body

void PowerCreature::buildBody() {
    removeBody();
    isGrown = PowerRules::isAdult(power);
    body =
        add(ProductBody::create(productId, isGrown ? Objects::kAdult : Objects::kYoung, false), kBodyLayer);
    if (look.hasShadow)
        body->addShadow();
    face(direction);
    rest();
}

void PowerCreature::face(float way) {
    direction = way;
    body->setScale(bodyScale() * way / kLeft, bodyScale()); // it is drawn looking left
}

void PowerCreature::play(int sequence) {
    if (hasChild(body))
        body->startNewAnimation(sequence);
}

void PowerCreature::strike() {
    play(kStrike);
    Audio::playEffect(Folders::kReplaceSoundMinigame +
                      ("fight-" + std::to_string(Random::between(1, kStrikeSounds)) + ".mp3"));
}

ActionPtr PowerCreature::plays(int sequence) {
    return act::call([this, sequence] { play(sequence); });
}

ActionPtr PowerCreature::rests() {
    return act::call([this] { rest(); });
}

ActionPtr PowerCreature::guards() {
    return act::call([this] { guard(); });
}

ActionPtr PowerCreature::strikes() {
    return act::call([this] { strike(); });
}

void PowerCreature::showEvolveAnimation() {
    if (!PowerRules::isWorthABurst(power))
        return;
    Audio::playEffect(Folders::kReplaceSoundMinigame + "power-up-derudi.mp3");
    const auto burst = add(createEvolveEffect(), kBurstLayer);
    burst->setScale(kBurstScale);
    burst->startNewAnimation(0);
    // The timer does not run on the burst, which may have removed itself by then.
    once("grow up", kGrowsUpAfter, [this] {
        if (isGrown || !PowerRules::isAdult(power))
            return;
        buildBody();
        placeNumber();
    });
}

void PowerCreature::removeShadow() {
    body->removeChild(body->childNamed("shadow"));
}

void PowerCreature::removeBody() {
    removeChild(body);
}

Node& PowerCreature::bodyNode() const {
    return *body;
}

// -- measures

float PowerCreature::bodyScale() const {
    return isGrown ? look.adultScale : look.youngScale;
}

float PowerCreature::height() const {
    return (isGrown ? kAdultHeight : kYoungHeight) * bodyScale();
}

Vec2 PowerCreature::chest() const {
    return kChest * height();
}

Vec2 PowerCreature::mouth() const {
    return Vec2{kMouth.x * direction, kMouth.y} * height();
}

void PowerCreature::keepBetween(float left, float right, const Node& field) {
    const Vec2 feet = toNode(field, {});
    Rect area{feet.x, feet.y, 0, 0};
    unitePictures(*body, field, area);
    const float shift = std::max(0.f, left - area.x) - std::max(0.f, area.right() - right);
    setPosition(field.toNode(*parent(), feet + Vec2{shift, 0}));
}

bool PowerCreature::isBodyAt(Vec2 windowPoint) const {
    return hasChild(body) && (kTrunk.contains(fromWindow(windowPoint) * (1 / height())) ||
                              body->containsTouchLocation({.location = windowPoint}));
}

bool PowerCreature::isNumberAt(Vec2 windowPoint) const {
    if (!label)
        return false;
    const Size size = label->contentSize(); // a line is much higher than its digits
    const float half = kNumberLift * look.fontSize + kNumberOutline;
    const Rect digits{-kNumberOutline, size.height / 2 - half, size.width + 2 * kNumberOutline, 2 * half};
    return digits.contains(label->fromWindow(windowPoint));
}

float PowerCreature::distanceTo(Vec2 windowPoint) const {
    const Vec2 feet = toWindow({}), head = toWindow({0, height()});
    return std::hypot(windowPoint.x - feet.x, windowPoint.y - std::clamp(windowPoint.y, feet.y, head.y));
}
