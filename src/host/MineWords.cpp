#include "host/MineWords.h"

#include "app/GameNode.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/records/DBProductInfo.h"
#include "engine/tree/Screen.h"
#include "features/walk/GameScene.h"
#include "features/wheel/LuckyGiftsPanel.h"
#include "mine/ControlNode.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/ProductionCell.h"

namespace {

ProductionCell* find(int shaft) {
    const ControlNode* mine = ControlNode::sharedManager();
    ProductionCell* cell = mine ? entryAt(mine->cells, shaft - 1).get() : nullptr;
    if (!cell)
        Log::line("There is no shaft " + std::to_string(shaft) + " on the screen");
    return cell;
}

bool isMainScreenShown() {
    const GameHud* hud = GameHud::sharedManager();
    if (!hud || !hud->isRunning())
        Log::line("The main screen is not shown");
    return hud && hud->isRunning();
}

} // namespace

void MineWords::open(int shaft) {
    if (ProductionCell* cell = find(shaft))
        cell->setProductionCellSelected();
}

void MineWords::buy(int shaft) {
    const ProductionCell* cell = find(shaft);
    const auto creature = firstWhere(DBProductInfo::getAllProductInfo(), [](const DBProductInfo& info) {
        return !ProductData::getProductDataForProductId(info.productId);
    });
    if (!cell || !creature)
        return;
    GameApplication& app = *GameApplication::sharedApplication();
    app.placementItemIndex = cell->itemIndex;
    app.placementMode = GameNode::kPlaceAtOnce;
    app.pendingProductIds = {creature->productId};
    if (!app.gameNode->createTileSprite())
        Log::line("No creature was bought for shaft " + std::to_string(shaft));
}

void MineWords::level(int shaft) {
    if (ProductionCell* cell = find(shaft))
        cell->levelUpCell(1);
}

void MineWords::wheel(int opener) {
    if (isMainScreenShown())
        LuckyGiftsPanel::loadLuckyGiftsPanel(static_cast<LuckyGiftsPanel::CallFrom>(opener));
}

void MineWords::walk() {
    if (isMainScreenShown())
        Screen::push(GameScene::createScene());
}
