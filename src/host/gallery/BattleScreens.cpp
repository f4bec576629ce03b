#include "battle/field/FightDerudi_Auto_2.h"
#include "battle/field/FightDerudi_Auto_3.h"
#include "battle/map/EnemyInfoPanel.h"
#include "battle/map/MapDesign.h"
#include "battle/map/MapDesignCampaign2.h"
#include "battle/map/NewChooseTeam.h"
#include "battle/result/FightWinLoose.h"
#include "battle/rules/BattleRewards.h"
#include "data/Goal.h"
#include "data/MapData.h"
#include "data/ProductData.h"
#include "data/records/DBProductInfo.h"
#include "host/HostTable.h"
#include "host/gallery/Gallery.h"

namespace {

using Create = std::function<std::shared_ptr<Node>()>;

constexpr int kFirstWarBattle = 2001;
// The levels of the player's creatures, which are of the first eleven kinds. All rarities and all three ages
// are among them.
constexpr int kLevels[] = {60, 55, 50, 45, 40, 24, 12, 8, 3, 1, 1};

void giveCreatures() {
    const auto& kinds = DBProductInfo::getAllProductInfo();
    for (std::size_t i = ProductData::allActiveProductData().size(); i < std::size(kLevels); ++i)
        ProductData::createProductInDatabase(kinds[i]->productId, false, kLevels[i], "", false);
}

// Brings the player as far as this battle, and prepares the battle.
MapData::Pointer reach(int battleId) {
    giveCreatures();
    const int mapId = DBBattleInfo::getBallteFromBattleId(battleId)->mapId;
    if (battleId < kFirstWarBattle)
        MapData::setCompleteMapDataToBattle(battleId - 1);
    else
        for (int won = MapData::getMapDataForCampaign2(false)->battleId; won < battleId; ++won)
            MapData::writeWin(mapId, won);

    const auto map = MapData::create(mapId, battleId);
    GameApplication& application = *GameApplication::sharedApplication();
    application.mapId = mapId;
    application.battleId = battleId;
    application.fightType = map->mapInfo->campaign;
    MapData::loadOpponentFighter(*map);
    return map;
}

template <class Screen> Create at(int battleId) {
    return [=] {
        reach(battleId);
        return Screen::create();
    };
}

Create teamChoice(int battleId) {
    return [=] { return NewChooseTeam::create(reach(battleId)->mapInfo->campaign, true); };
}

Create result(int battleId, bool won) {
    return [=] {
        const auto map = reach(battleId);
        const std::string rewards = BattleRewards::changeRewardFoodToCoin(map->battleInfo->battleReward);
        return FightWinLoose::create({map->mapInfo->campaign, map->mapId, battleId, rewards, false, nullptr},
                                     won);
    };
}

Create with(const char* remoteKey, const char* value, Create create) {
    return [=] {
        HostTable::setRemote(remoteKey, value);
        return create();
    };
}

Create onLowDevice(Create create) {
    return [=] {
        GameApplication::sharedApplication()->isLowDevice = true;
        return create();
    };
}

Create unlocking(const UnlockNote& note, int index, Create create) {
    return [=] {
        note.write(index);
        return create();
    };
}

Create guidedTo(int battleId, Create create) {
    return [=] {
        const auto goal = std::make_shared<GoalData>();
        goal->goalInfo = DBGoalInfo::create();
        goal->goalInfo->goalType = Goal::BattleStarted;
        goal->goalInfo->goalKey = std::to_string(battleId);
        Goal::sharedManager()->currentGoal = {goal};
        auto screen = create();
        Goal::sharedManager()->currentGoal.clear();
        return screen;
    };
}

} // namespace

std::vector<Gallery::Entry> Gallery::battleScreens() {
    return {
        {"battle-map", unlocking(kFirstCampaignUnlock, 4, at<MapDesign>(5))},
        {"battle-map-cages", with("rescueMe", "1", at<MapDesign>(29))},
        {"battle-map-low-device", onLowDevice(at<MapDesign>(60))},
        {"war-map", unlocking(kSecondCampaignUnlock, 6, guidedTo(2007, at<MapDesignCampaign2>(2007)))},
        {"enemy-info", at<EnemyInfoPanel>(2016)},
        {"team", teamChoice(12)},
        {"team-layout-a", with("newChooseTeamType", "0", teamChoice(12))},
        {"team-low-device", onLowDevice(teamChoice(25))},
        {"battle", at<FightDerudi_Auto_2>(32)},
        {"battle-boss", at<FightDerudi_Auto_2>(25)},
        {"battle-banner-room", with("bannerAdType", "3", at<FightDerudi_Auto_2>(42))},
        {"war", at<FightDerudi_Auto_3>(2020)},
        {"battle-won", result(2, true)},
        {"battle-won-gems", result(3, true)},
        {"battle-won-two-offers", with("AdStartBattleLevel", "2", result(1, true))},
        {"battle-won-chests", with("PGBoardInCampaignBattleType", "3", result(4, true))},
        {"battle-won-captive", with("rescueMe", "1", with("battleRewardAmountType", "2", result(10, true)))},
        {"battle-won-plain", with("battleRewardAmountType", "1", result(6, true))},
        {"battle-lost", result(7, false)},
        {"war-won", result(2003, true)},
        {"war-lost", result(2003, false)},
    };
}
