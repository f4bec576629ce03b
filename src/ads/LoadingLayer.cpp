#include "ads/LoadingLayer.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "ui/Layout.h"
#include "ui/ProductBody.h"

namespace {

constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr int kPictureZ = 10, kTextZ = 20;

constexpr int kSparkles = 6505, kSparklesAge = 1;
constexpr TextSpot kSparklesText{.fontSize = 22, .shift = {0, 14}, .z = kTextZ};

constexpr int kRingBackdropOpacity = 204;
// The shift places the ring's lower edge, not its middle.
constexpr PictureSpot kRing{
    Folders::kReplaceAdmob, "ads-loading-icon.png", kMiddle, {0, 25}, kPictureZ, 1.5f};
constexpr float kRingDegreesPerSecond = 90;
constexpr TextSpot kRingText{.fontSize = 40, .z = kTextZ};

} // namespace

bool LoadingLayer::init(Look look) {
    initWithTouch();
    loadBackgroundColor();
    look == Look::Ring ? loadRing() : loadSparkles();
    return true;
}

void LoadingLayer::loadSparkles() {
    const Layout layout(*this);
    if (const auto body = add(
            ProductBody::create(kSparkles, kSparklesAge, false, Folders::kReplaceSkeletalAnimationOther + ""),
            kPictureZ)) {
        body->setScale(layout.unit());
        body->setPosition(layout.point(kMiddle, {}));
        body->startNewAnimation(0);
    }
    addLabelShadow(*layout.text(kSparklesText, "LOADING"));
}

void LoadingLayer::loadRing() {
    backdropLayer->setOpacity(kRingBackdropOpacity);
    const Layout layout(*this);
    if (const auto ring = layout.picture(kRing)) {
        ring->setY(ring->position().y + ring->scaledSize().height / 2);
        ring->run(act::forever(act::rotateBy(1, kRingDegreesPerSecond)));
    }
    addLabelShadow(*layout.text(kRingText, "LOADING.."));
}
