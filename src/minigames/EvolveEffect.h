#pragma once

#include "core/Folders.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

// The burst of light around a creature that grows. The caller places it and starts sequence 0, after which it
// removes itself.
inline std::shared_ptr<OneTimeAnimation> createEvolveEffect() {
    constexpr int kRig = 7557;
    const auto effect =
        OneTimeAnimation::create(kRig, Objects::kYoung, true, Folders::kReplaceSkeletalAnimationOther);
    effect->setName("updateAnimation");
    effect->addBlendMode();
    return effect;
}
