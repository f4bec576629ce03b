#include "upgrades/boosts/BoostPanel5x.h"

#include "core/GameApplication.h"
#include "core/Localized.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "upgrades/PanelParts.h"
#include "upgrades/boosts/VideoOffer.h"

using namespace PanelParts;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreBoost5x;

constexpr Vec2 kCrossShift{0, -42};
constexpr TitleLook kTitle{.fontSize = 24, .room = 280};
constexpr Vec2 kPictureShift{0, 72};

struct Look {
    std::string title;
    const char* picture;
};

Look lookOf(int target) {
    if (target == MineBooks::kWarehouseIndex)
        return {"Coin Transport Boost", "castle.png"};
    if (target == MineBooks::kStorageIndex)
        return {"Coin Collection Boost", "storage.png"};
    return {GameApplication::replaceAll(localized("Derudi Mining Boost"), "Derudi",
                                        GameApplication::sharedApplication()->creatureNoun),
            "coin-box.png"};
}

} // namespace

bool BoostPanel5x::init(int target) {
    if (!initWithSmallWindow())
        return false;
    boostType = target;
    const Look look = lookOf(target);
    loadBackgroundColor();
    loadSmallBackground(kFolder + "panel-bg.png");
    loadCrossButton();
    moveBy(*crossMenu, kCrossShift);
    loadTitle(look.title);
    styleTitle(*titleLabel, kTitle);
    Layout(*this).picture({kFolder, look.picture, kMiddle, kPictureShift});
    addVideoOffer(*this, kFolder, "To get 5x Boost for 3 minutes!", [this] {
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "BoostPanel5x");
    });
    return true;
}

void BoostPanel5x::provideContentForConditionalAd(const std::string&) {
    TopCell* const surface = TopCell::sharedManager();
    if (ProductionCell* const shaft = ControlNode::cellAt(boostType - MineBooks::kFirstShaftIndex))
        shaft->boostAction();
    else if (surface && boostType == MineBooks::kWarehouseIndex)
        surface->warehouseBoostAction();
    else if (surface && boostType == MineBooks::kStorageIndex)
        surface->storageBoostAction();
    removeFromParent();
}
