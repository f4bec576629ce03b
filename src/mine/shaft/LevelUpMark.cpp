#include "mine/shaft/LevelUpMark.h"

#include "core/Folders.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "mine/MineBooks.h"
#include "mine/MineParts.h"

namespace {

constexpr MineParts::Place kPlace{{1, 1}, {-120, -20}};
constexpr Vec2 kTopMiddle{0.5f, 1};
constexpr float kSqueezed = 0.8f, kBobHeight = 3, kBobSeconds = 0.3f;

ActionPtr bob(float scaleX, float scaleY, float up) {
    return act::together({act::scaleTo(kBobSeconds, scaleX, scaleY), act::moveBy(kBobSeconds, {0, up})});
}

} // namespace

bool LevelUpMark::init(int itemIndex, Size background) {
    shaftItemIndex = itemIndex;
    if (!canPay())
        return false;
    setContentSize(background);
    if (const auto arrow =
            MineParts::addPicture(*this, {Folders::kImagesIdleGame + "arrow.png", kPlace, 1, kTopMiddle}))
        arrow->run(
            act::forever(act::sequence({bob(1, kSqueezed, kBobHeight), bob(kSqueezed, 1, -kBobHeight)})));
    News<WalletListener>::listen(this);
    return true;
}

bool LevelUpMark::canPay() const {
    const IdleItemData& item = MineBooks::item(shaftItemIndex);
    return MineBooks::levelOf(item) < TagManager::getMaxLevelForCell() &&
           IdleResources::sharedManager()->checkResourceAvailable(IdleResources::kCash,
                                                                  item.getLevelUpPrice(1));
}

void LevelUpMark::amountsChanged() {
    if (!canPay())
        removeFromParent();
}
