#include "ui/BouncingArrow.h"

#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"

namespace {

constexpr float kSwingSeconds = 0.25f;
constexpr float kSquashSeconds = 0.2f;
constexpr float kSquashAlong = 0.7f, kSquashAcross = 1.25f;

// A round of the flash is as long as a round of the movement, so that the flash always falls on the squash.
constexpr float kBeforeFlash = 0.55f, kFlashSeconds = 0.15f, kAfterFlash = 0.05f;
constexpr Color kFlashColor{255, 155, 0};

} // namespace

std::shared_ptr<BouncingArrow> BouncingArrow::create(const std::string& file, Pointing pointing) {
    return makeNode<BouncingArrow>(file, pointing);
}

bool BouncingArrow::init(const std::string& file, Pointing way) {
    pointing = way;
    setPicture(file);
    setName("arrowSprite");
    setAnchor(pointing == Pointing::Down ? Vec2{0.5f, 0} : Vec2{1, 0.5f});
    return true;
}

void BouncingArrow::pointAt(Vec2 tip, float scale, float swing) {
    stopActions();
    setPosition(tip);
    const float mirror = pointing == Pointing::Left ? -1 : 1;
    setScale(mirror * scale, scale);
    setColor(kWhite);

    const bool isLevel = pointing != Pointing::Down;
    const Vec2 back = isLevel ? Vec2{-mirror * swing, 0} : Vec2{0, swing};
    const Vec2 squashed = isLevel ? Vec2{kSquashAlong, kSquashAcross} : Vec2{kSquashAcross, kSquashAlong};
    run(act::forever(act::sequence({
        act::moveBy(kSwingSeconds, back),
        act::moveBy(kSwingSeconds, back * -1),
        act::scaleTo(kSquashSeconds, mirror * squashed.x * scale, squashed.y * scale),
        act::scaleTo(kSquashSeconds, mirror * scale, scale),
    })));
    run(flash());
}

ActionPtr BouncingArrow::flash() {
    return act::forever(act::sequence({
        act::delay(kBeforeFlash),
        act::tintTo(kFlashSeconds, kFlashColor),
        act::tintTo(kFlashSeconds, kWhite),
        act::delay(kAfterFlash),
    }));
}
