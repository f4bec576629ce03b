#include "data/MapData.h"
#include "data/WinUpdate.h"
#include "engine/tree/Clock.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>

namespace {

// Maps 1 and 2 of the first campaign have two battles each, and so has map 9 of the second campaign.
constexpr char kContent[] = R"sql(
    INSERT INTO map_info (map_id, campaign) VALUES (1,1), (2,1), (9,2);
    INSERT INTO battle_info (battle_id, map_id, enemies, waves) VALUES
        (1, 1, '7,3;0;1,;a,b;7,4,9;7,5;7,6', '0'), (2, 1, '99,1;7,2', '0'), (3, 2, '0', '0'), (4, 2, '0', '0'),
        (901, 9, '7,9', '7,1;99,2__7,3'), (902, 9, '0', '0');
    INSERT INTO product_info (productid, categoryid) VALUES (7,2), (2808,2);
    INSERT INTO fighter_info (productid) VALUES (7), (2808);
    INSERT INTO levels VALUES (1,0,0,0), (2,100,0,0), (3,250,0,0), (4,450,0,0), (5,700,0,0);)sql";

constexpr char kBattles[] = "SELECT battleid, is_unlock, is_claim, last_time_collect FROM my_battle";
constexpr char kMaps[] = "SELECT map_id, is_unlock, is_claim FROM my_map";

class Campaigns : public testing::Test {
protected:
    void SetUp() override { Clock::fix(500); }

    SmallGame game{kContent};
};

} // namespace

TEST_F(Campaigns, TheSearchOpensEachMapOnlyWhenItGetsThere) {
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleId, 1);
    EXPECT_EQ(MapData::getLastCompleteBattleNumber(), -1);
    EXPECT_FALSE(MapData::getLastCompleteMapData());
    EXPECT_EQ(saved(kBattles), "1,1,0,500;2,0,0,0");

    const auto before = MapData::getCurrentMapData(false);
    EXPECT_EQ(MapData::writeWin(1, 1), 1);
    EXPECT_EQ(before->myBattle->isClaim, 1) << "the rows are shared";
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleId, 2);
    EXPECT_EQ(MapData::getLastCompleteBattleNumber(), 1);
    EXPECT_EQ(saved(kMaps), "1,1,0");

    Clock::fix(600);
    EXPECT_EQ(MapData::writeWin(1, 2), -1);
    MapData::unload();
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleInfo->battleId, 3);
    EXPECT_EQ(MapData::getLastCompleteMapData()->battleInfo->battleId, 2);
    EXPECT_EQ(MapData::getCurrentMapId(), 2);
    EXPECT_EQ(saved(kMaps), "1,1,1;2,1,0");
    EXPECT_EQ(saved(kBattles), "1,1,1,500;2,1,1,500;3,1,0,600;4,0,0,0");
}

TEST_F(Campaigns, AWinThatOpenedNothingOpensItsNextBattleAtTheNextStart) {
    for (const int map : {1, 9}) {
        MapData::writeWin(map, MapData::create(map)->battles.front()->battleId);
        game.changeSave("UPDATE my_battle SET is_unlock=is_claim");
        MapData::unload();
        EXPECT_EQ(MapData::create(map)->getRunningBattleIndex(), 1);
    }
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleId, 2);
    EXPECT_EQ(saved("SELECT battleid FROM my_battle WHERE is_unlock=0"), "");
}

TEST_F(Campaigns, TheFirstEndsWithNullAndTheSecondWithItsLastBattle) {
    MapData::setCompleteMapDataToBattle(3);
    MapData::writeWin(2, 4);
    EXPECT_FALSE(MapData::getCurrentMapData(true));
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleId, 4);
    MapData::unload();
    EXPECT_FALSE(MapData::getCurrentMapData(false));
    EXPECT_EQ(MapData::getCurrentOrLastMapData()->battleId, 4);

    EXPECT_EQ(MapData::getMapDataForCampaign2(true)->myBattle->lastTimeCollect, 0);
    for (const int battleId : {901, 902, 902}) {
        MapData::writeWin(9, battleId);
        EXPECT_EQ(MapData::getMapDataForCampaign2(false)->battleId, 902);
    }
    EXPECT_EQ(MapData::getLastCompleteBattleNumber(), 4);
}

TEST_F(Campaigns, WhoAsksDuringTheUpdateGetsItsResultAlsoInsideATransaction) {
    WinUpdate::start([] { MapData::writeWin(1, 1); });
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleId, 2);

    const Transaction together; // the worker can't begin
    WinUpdate::start([] { MapData::writeWin(1, 2); });
    EXPECT_EQ(MapData::getCurrentMapData(false)->battleId, 3);
}

TEST_F(Campaigns, MarksBattlesAsWonAndSetsThePlayersLevel) {
    const struct {
        int count;
        const char *battles, *maps, *level;
    } cases[] = {
        {0, "10;00", "0", "1"},
        {2, "11;11;10;00", "1;0", "3"},
        {3, "11;11;11;10", "1;0", "4"},
        {9, "11;11;11;11", "1;1", "5"},
    };
    for (const auto& [count, battles, maps, level] : cases) {
        SCOPED_TRACE(count);
        game.changeSave("DELETE FROM my_battle; DELETE FROM my_map");
        MapData::unload();
        MapData::setCompleteMapDataToBattle(count);
        EXPECT_EQ(saved("SELECT is_unlock || is_claim FROM my_battle"), battles);
        EXPECT_EQ(saved("SELECT is_claim FROM my_map"), maps);
        EXPECT_EQ(saved("SELECT level FROM users"), level);
    }

    game.levelFromBattleProgress = false;
    MapData::setCompleteMapDataToBattle(2);
    EXPECT_EQ(saved("SELECT experience FROM users"), "250");
}

TEST_F(Campaigns, OpponentsReplaceThoseOfTheBattleBefore) {
    const struct {
        int mapId, battleId;
        const char* opponents; // creature, level, wave
    } cases[] = {
        {1, 1, "7,3,0;7,5,0"},            // what can't be read takes one of the six places
        {1, 2, "7,2,0"},                  // an unknown creature stays away
        {9, 901, "7,1,1;2808,2,1;7,3,3"}, // the second campaign replaces an unknown creature
        {1, 901, ""},                     // not a battle of this map
    };
    for (const auto& [mapId, battleId, opponents] : cases) {
        MapData::loadOpponentFighter(*MapData::create(mapId, battleId));
        EXPECT_EQ(saved("SELECT productid, fighter_level, c1 FROM my_fighter"), opponents) << battleId;
    }
}

TEST_F(Campaigns, AMapWithoutBattlesIsPassedOver) {
    game.contentDatabase->attempt("DELETE FROM battle_info WHERE map_id=1");
    EXPECT_EQ(MapData::getCurrentMapData(true)->battleId, 3);
    EXPECT_EQ(saved(kMaps), "2,1,0");
}

TEST_F(Campaigns, WithoutContentTheSaveIsLeftAlone) {
    game.contentDatabase = nullptr;
    EXPECT_FALSE(MapData::getCurrentMapData(true));
    EXPECT_FALSE(MapData::getMapDataForCampaign2(true)->myBattle);
    EXPECT_EQ(saved(kMaps), "");
}
