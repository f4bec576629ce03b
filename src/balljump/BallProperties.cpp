#include "balljump/BallProperties.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Skeleton.h"
#include "engine/tree/Action.h"

namespace {

constexpr float kHiddenSeconds = 0.1f, kFadeSeconds = 0.1f;

std::string fileOf(int skinId, const char* before, const char* after) {
    const std::string id = std::to_string(skinId);
    return Folders::kReplaceSkeletalAnimationSpine + id + "/" + before + id + after;
}

std::string imageOf(int skinId) {
    return fileOf(skinId, "ball", ".png");
}

std::string skeletonOf(int skinId) {
    return fileOf(skinId, "", "a.skel");
}

} // namespace

BallProperties BallProperties::create(int skinId) {
    if (!GameApplication::isFileExists(imageOf(skinId)) || !GameApplication::isFileExists(skeletonOf(skinId)))
        skinId = kFirstSkin;
    return {skinId, imageOf(skinId)};
}

std::shared_ptr<Skeleton> BallProperties::getAnimation() const {
    const auto skeleton = Skeleton::create(skeletonOf(skinId), fileOf(skinId, "", "a.atlas"));
    if (!skeleton)
        return nullptr;
    skeleton->play("1", true);
    skeleton->setOpacity(0);
    skeleton->run(act::sequence({act::delay(kHiddenSeconds), act::fadeIn(kFadeSeconds)}));
    return skeleton;
}
