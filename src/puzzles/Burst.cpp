#include "puzzles/Burst.h"

#include "core/Folders.h"
#include "ui/Objects.h"

namespace {

constexpr int kEffect = 8337;
constexpr float kMiddleHeight = 184; // the effect is drawn above its origin, for hits on fighters

} // namespace

std::shared_ptr<Burst> Burst::create(float timeFactor) {
    const std::string folder = Folders::kReplaceSkeletalAnimationPower + std::to_string(kEffect) + "/";
    const auto burst = makeNode<Burst>(kEffect, Objects::kAdult, true, folder);
    if (burst) {
        burst->setContentSize({0, kMiddleHeight});
        burst->setAnchor({0, 1});
        burst->animationSpeed = timeFactor;
        burst->startNewAnimation(0);
    }
    return burst;
}
