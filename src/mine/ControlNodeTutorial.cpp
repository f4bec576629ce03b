// The stored progress of the mine's tutorial, and its pointer. Every launch sets the progress beyond the last
// step, so in play only guided goals show the pointer.

#include "core/Folders.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/system/Settings.h"
#include "mine/ControlNode.h"
#include "mine/MineParts.h"
#include "ui/BouncingArrow.h"

using Folders::kImagesIdleGame;

namespace {

// Values of the remote setting `tutorialType`; any other one means the hand.
constexpr int kArrow = 0, kNoPointer = 1;

constexpr float kHandLift = 20;
constexpr Vec2 kStroke{30, -60};
constexpr float kPressedDegrees = 25, kLiftedDegrees = -15;
constexpr float kStrokeSeconds = 0.3f, kPictureSeconds = 0.1f;
constexpr MineParts::Place kFingerTip{{1, 1}, {-13, -13}};
constexpr float kBeforeRipple = 0.11f, kRippleInSeconds = 0.1f, kRippleOutSeconds = 0.2f;
constexpr float kRippleEndScale = 0.2f;

ActionPtr ripple() {
    return act::sequence({act::delay(kBeforeRipple), act::fadeIn(0), act::scaleTo(kRippleInSeconds, 1),
                          act::together({act::scaleTo(kRippleOutSeconds, kRippleEndScale),
                                         act::fadeOut(kRippleOutSeconds / 2)})});
}

void tapForEver(Sprite& hand, float scale) {
    const auto effect = MineParts::addPicture(hand, {kImagesIdleGame + "tap-effect.png", kFingerTip, 0});
    const auto stroke = [](float degrees, Vec2 way) {
        return act::together({act::rotateTo(kStrokeSeconds, degrees), act::moveBy(kStrokeSeconds, way)});
    };
    hand.run(act::forever(act::sequence({
        stroke(kPressedDegrees, kStroke * scale),
        act::call([effect] {
            if (effect)
                effect->run(ripple());
        }),
        act::pictures(kPictureSeconds,
                      {kImagesIdleGame + "tutorial-hand-2.png", kImagesIdleGame + "tutorial-hand-1.png"}),
        stroke(kLiftedDegrees, kStroke * -scale),
        act::delay(kStrokeSeconds),
    })));
}

} // namespace

int ControlNode::getTutorialProgress() {
    return Settings::getInt(SettingsKeys::kTutorialProgress);
}

void ControlNode::setTutorialProgress(int step) {
    Settings::setInt(SettingsKeys::kTutorialProgress, step);
    Settings::flush();
}

void ControlNode::finishTutorialStep(int step) {
    if (getTutorialProgress() == step)
        setTutorialProgress(step + 1);
}

std::shared_ptr<Sprite> ControlNode::loadTutorialArrow(float x, float y, float scale) {
    const int type = TagManager::getTutorialType();
    const bool isHand = type != kArrow && type != kNoPointer;
    const auto pointer =
        BouncingArrow::create(kImagesIdleGame + (isHand ? "tutorial-hand-1.png" : "tutorial-arrow-left.png"),
                              BouncingArrow::Pointing::Right);
    pointer->setScale(scale);
    pointer->setPosition(x, isHand ? y + kHandLift * scale : y);
    pointer->setVisible(type != kNoPointer);
    if (type == kArrow)
        pointer->pointAt({x, y}, scale, BouncingArrow::kUsualSwing * scale);
    else if (isHand)
        tapForEver(*pointer, scale);
    return pointer;
}
