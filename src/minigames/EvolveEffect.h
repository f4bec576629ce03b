#pragma once

#include "core/Folders.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

// The burst of light around a creature that grows. The caller places the effect and starts its sequence 0, at
// the end of which the effect removes itself.
inline std::shared_ptr<OneTimeAnimation> createEvolveEffect() {
    constexpr int kRig = 7557;
    const auto effect =
        OneTimeAnimation::create(kRig, Objects::kYoung, true, Folders::kReplaceSkeletalAnimationOther);
    effect->setName("updateAnimation");
    effect->addBlendMode();
    return effect;
}
