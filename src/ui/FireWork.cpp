#include "ui/FireWork.h"

#include "core/Folders.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"

namespace {

constexpr float kFadeSeconds = 0.4f;
constexpr float kShrinkSeconds = 3, kShrunk = 0.3f; // only the beginning of the shrinking is seen

} // namespace

void showFireWork(Node& parent, Vec2 position, int z) {
    const auto burst = parent.add(Sprite::create(Folders::kImagesMiniGamePuzzleGame + "star-blust.png"), z);
    if (!burst)
        return;
    burst->setPosition(position);
    burst->run(act::scaleTo(kShrinkSeconds, kShrunk));
    burst->run(act::sequence({act::fadeOut(kFadeSeconds), act::removeSelf()}));
}
