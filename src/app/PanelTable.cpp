#include "app/PanelTable.h"

#include "ads/AdViewPanel.h"
#include "ads/promo/OwnAdPanel.h"
#include "balljump/BallShope.h"
#include "balljump/JumpTitleScene.h"
#include "balljump/chests/PGBoard.h"
#include "battle/map/EnemyInfoPanel.h"
#include "battle/map/MapDesign.h"
#include "battle/map/MapDesignCampaign2.h"
#include "features/RewardCollectPanel.h"
#include "features/daily/DailyTaskPanel.h"
#include "features/wheel/LuckyGiftsPanel.h"
#include "mine/ControlNode.h"
#include "mine/hud/PanelId.h"
#include "ui/HudLayers.h"
#include "ui/SoundPanel.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/rewards/InstantCashPanel.h"

namespace {

struct Row {
    int id;
    std::shared_ptr<Node> (*create)();
    int z = HudLayers::kPanel;
};

template <class Panel> std::shared_ptr<Node> make() {
    return Panel::create();
}

constexpr Row kPanels[] = {
    {PanelId::kQueuedRewards, make<RewardCollectPanel>, HudLayers::kOverlay},
    {PanelId::kFirstCampaign, make<MapDesign>},
    {PanelId::kSecondCampaign, make<MapDesignCampaign2>},
    {PanelId::kEnemyInfo, make<EnemyInfoPanel>},
    {PanelId::kFreeGems, make<AdViewPanel>},
    {PanelId::kOwnAd, make<OwnAdPanel>},
    {PanelId::kSettings, make<SoundPanel>},
    {PanelId::kBallJump, make<JumpTitleScene>},
    {PanelId::kBallShop, make<BallShope>},
    {PanelId::kChestBoard, make<PGBoard>},
    {PanelId::kDailyTask, make<DailyTaskPanel>},
    {PanelId::kLuckyGifts, make<LuckyGiftsPanel>},
    {PanelId::kMine, make<ControlNode>, HudLayers::kMine},
    {PanelId::kCreatureMarket, make<IdleBuyProduct>},
    {PanelId::kInstantCash, make<InstantCashPanel>},
};

} // namespace

bool PanelTable::open(int panelId, Node& hud) {
    for (const Row& row : kPanels)
        if (row.id == panelId)
            return hud.add(row.create(), row.z);
    return false;
}
