#include "ui/SwingingBadge.h"

#include "core/Folders.h"
#include "engine/tree/Action.h"

namespace {

constexpr float kSwollen = 1.2f, kSwingDegrees = 20;
constexpr float kStepSeconds = 0.3f, kRestSeconds = 0.5f;

} // namespace

bool SwingingBadge::init() {
    setPicture(Folders::kImagesResourceBar + "exclamatory.png");
    setVisible(false);
    return true;
}

void SwingingBadge::setSwinging(bool swings) {
    if (swings == isVisible())
        return;
    setVisible(swings);
    stopActions();
    setScale(1);
    setRotation(0);
    if (swings)
        run(act::forever(
            act::sequence({act::scaleTo(kStepSeconds, kSwollen), act::scaleTo(kStepSeconds, 1),
                           act::delay(kRestSeconds), act::rotateTo(kStepSeconds, -kSwingDegrees),
                           act::rotateTo(kStepSeconds, kSwingDegrees), act::rotateTo(kStepSeconds, 0)})));
}
