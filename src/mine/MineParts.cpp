#include "mine/MineParts.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Random.h"

namespace MineParts {

namespace {

constexpr int kLegTag = 1;

constexpr int kShineOpacity = 178, kShineZ = 10;
constexpr float kShineGrowSeconds = 0.3f, kShineFadeSeconds = 0.2f;

constexpr int kConfetti = 7751; // a skeleton
constexpr float kConfettiScale = 0.12f, kConfettiSeconds = 1, kConfettiFadeSeconds = 0.3f;

constexpr float kCoinGap = 0.1f, kCoinGapSpread = 0.02f;
constexpr float kCoinFadeSeconds = 0.01f, kCoinSeconds = 0.6f;

} // namespace

Vec2 Place::in(const Node& parent) const {
    return Vec2{at.x * parent.contentSize().width, at.y * parent.contentSize().height} + shift;
}

const std::string& ByLevel::at(int level) const {
    const Stage* reached = &stages.front();
    for (const Stage& stage : stages)
        if (stage.from <= level)
            reached = &stage;
    return reached->file;
}

std::string figureFile(int number, const std::string& subfolder, char letter) {
    const std::string name = std::to_string(number);
    return Folders::kReplaceSkeletalAnimationIdleGame + name + "/" + subfolder + name + letter;
}

Weak<Sprite> addPicture(Node& parent, const Picture& picture) {
    const auto sprite = picture.file.empty() ? nullptr : Sprite::create(picture.file);
    if (!sprite)
        return nullptr;
    sprite->setAnchor(picture.anchor);
    sprite->setScale(picture.scale);
    sprite->setPosition(picture.place.in(parent));
    return parent.add(sprite, picture.place.z);
}

Weak<Sprite> addHiddenPicture(Node& parent, const Picture& picture) {
    const auto sprite = addPicture(parent, picture);
    setShown(sprite, false);
    return sprite;
}

Weak<Skeleton> addFigure(Node& parent, const Figure& figure) {
    const auto skeleton =
        figure.file.empty() ? nullptr : Skeleton::create(figure.file + ".json", figure.file + ".atlas");
    if (!skeleton)
        return nullptr;
    skeleton->setScale(figure.scale.x, figure.scale.y);
    skeleton->setPosition(figure.place.in(parent));
    if (figure.animation)
        skeleton->play(figure.animation, true);
    return parent.add(skeleton, figure.place.z);
}

std::shared_ptr<Sprite> createGround(const std::string& file, Size usual) {
    auto sprite = Sprite::create(file);
    if (!sprite) {
        sprite = Sprite::create();
        sprite->setContentSize(usual);
    }
    return sprite;
}

Size measure(const std::string& file, Size usual) {
    const Size size = Sprite::measure(file);
    return size.width > 0 ? size : usual;
}

void setShown(Node* node, bool isShown) {
    if (node)
        node->setVisible(isShown);
}

void remove(Node* node) {
    if (node)
        node->removeFromParent();
}

void shine(Node& parent, const std::string& file, ActionPtr growth) {
    const auto light = addPicture(parent, {file, {{0.5f, 0}, {}, kShineZ}});
    if (!light)
        return;
    light->setY(light->contentSize().height / 2);
    light->setOpacity(kShineOpacity);
    light->run(act::sequence({growth ? growth : act::easeBackIn(act::scaleTo(kShineGrowSeconds, kShineScale)),
                              act::fadeOut(kShineFadeSeconds), act::removeSelf()}));
}

void throwConfetti(Node& parent, const Place& place) {
    if (const auto confetti =
            addFigure(parent, {figureFile(kConfetti), place, {-kConfettiScale, kConfettiScale}})) {
        confetti->play("1", false);
        confetti->run(act::sequence(
            {act::delay(kConfettiSeconds), act::fadeOut(kConfettiFadeSeconds), act::removeSelf()}));
    }
    playSound("confetti.mp3");
}

void flyCoin(Node& parent, const Picture& picture, int index, const Curve& curve,
             std::function<void()> arrived) {
    const auto coin = addPicture(parent, picture);
    if (!coin)
        return;
    // The coins with odd numbers leave almost together.
    const float wait = (kCoinGap + kCoinGapSpread * Random::unit()) * (index % 2 == 1 ? 1 : index);
    coin->setPosition(curve.start);
    coin->setOpacity(0);
    coin->run(act::sequence({act::delay(wait), act::fadeIn(kCoinFadeSeconds),
                             act::bezierTo(kCoinSeconds, curve.control1, curve.control2, curve.end),
                             act::call(arrived ? std::move(arrived) : [] {}), act::removeSelf()}));
}

void playSound(const std::string& file) {
    if (!GameApplication::sharedApplication()->isGameScreenOpen)
        Audio::playEffect(Folders::kReplaceSound + file);
}

void runLeg(Node& carrier, ActionPtr leg, std::function<void()> next) {
    stopLeg(carrier);
    carrier.run(act::sequence({std::move(leg), act::call(std::move(next))}), kLegTag);
}

void stopLeg(Node& carrier) {
    carrier.stopTagged(kLegTag);
}

} // namespace MineParts
