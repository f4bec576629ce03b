#include "battle/map/MapDesign.h"
#include "battle/result/RewardChests.h"
#include "data/DailyTaskData.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/system/Files.h"
#include "mine/hud/IdleScoreBar.h"
#include "support/BattlePlayer.h"
#include "support/PromoPlayer.h"
#include "ui/HudLayers.h"

namespace {

using namespace MainScreen;

// A game in which the player has just won this battle; before it he had 100 cash and 10 gems.
struct WonGame : WholeGame {
    explicit WonGame(int battleId, GameSetup setup = {}) : WholeGame(prepared(setup)) {
        const bool isWar = battleId > 2000;
        if (!isWar)
            MapData::setCompleteMapDataToBattle(battleId - 1);
        battle = {isWar ? 2 : 1, isWar ? 5 : 1, battleId, isWar ? "1,50;3,2" : "1,50", false, nullptr};
    }

    static GameSetup prepared(GameSetup setup) {
        setup.saveSql += openShafts(3) + wallets("100", 10);
        setup.adsReady = true;
        return setup;
    }

    void showResult() { app.hud->add(FightWinLoose::create(battle, true), HudLayers::kPanel); }

    FoughtBattle battle;
    BattlePlayer player{*this};
};

} // namespace

TEST(FightWinLoose, AVideoOrTheOwnAdPaysOnceAndOneThatIsNotWatchedChangesNothing) {
    const struct {
        int battleId;
        const char *button, *before, *after; // `before` and `after`: cash and gems
        bool hasVideo = true;
    } cases[] = {
        {2, "BtnClaim2x", "150 10", "200 10"},        {3, "BtnClaimAd", "150 10", "150 22"},
        {2001, "btnCLAIMx2", "150 12", "200 14"},     {2, "BtnClaim2x", "150 10", "200 10", false},
        {3, "BtnClaimAd", "150 10", "150 22", false},
    };
    for (const auto& [battleId, button, before, after, hasVideo] : cases) {
        SCOPED_TRACE(button + std::string(hasVideo ? "" : ", own ad"));
        WonGame game(battleId, {.ads = {{"load", hasVideo ? "loaded 0" : "failed 0"}}});
        game.showResult();
        game.player.letResultSettle();
        const Vec2 place = game.middle(*named(game, button).at(0));
        for (int tap = 0; tap < 2; ++tap)
            game.tap(place);
        EXPECT_FALSE(game.label("Video is not available right now."));
        if (hasVideo) {
            EXPECT_TRUE(game.closeAd());
            game.player.wait(1);
            EXPECT_TRUE(game.player.sees("BtnClaim"));
            game.player.tap(button);
        }
        EXPECT_EQ(cash() + " " + gems(), before);
        PromoPlayer::watchAnyAd(game);
        EXPECT_EQ(cash() + " " + gems(), after);
        EXPECT_FALSE(game.player.sees(button));
        game.player.wait(2.5f);
        EXPECT_FALSE(game.player.result() || game.app.ownAdVideoPlaying);
        EXPECT_EQ(cash() + " " + gems(), after);
    }
}

TEST(FightWinLoose, TheDoubleButtonStandsAboveTheGemsWhenBothAreOffered) {
    WonGame game(1, {.remote = {{"AdStartBattleLevel", "2"}}});
    game.showResult();
    game.player.letResultSettle();
    const Node &twice = *named(game, "BtnClaim2x").at(0), &extra = *named(game, "BtnClaimAd").at(0);
    EXPECT_GT(twice.toWindow({}).y, extra.toWindow({0, extra.contentSize().height}).y);

    game.player.tap("BtnClaim2x");
    game.watchAd();
    EXPECT_FALSE(game.player.sees("BtnClaimAd")); // the panel closes by itself soon
}

TEST(FightWinLoose, WithoutAVideoTheWarSaysSoOnceAndCanBeCollected) {
    WonGame game(2001, {.ads = {{"load", "failed 0"}}});
    game.showResult();
    game.player.letResultSettle();
    game.player.tap("btnCLAIMx2");
    game.player.tap("btnCLAIMx2");
    EXPECT_EQ(std::ranges::count(game.texts(), "Video is not available right now."), 1);
    game.player.tap("BtnClaim");
    EXPECT_TRUE(game.player.shows<CampaignMap>());
}

TEST(FightWinLoose, AChestTakesTheRewardsPlaceAndPaysOnce) {
    constexpr char kGeneralWallet[] = "SELECT sum(amount) FROM resources";
    WonGame game(4, {.remote = {{"PGBoardInCampaignBattleType", "3"}}});
    game.showResult();
    game.player.letResultSettle();
    EXPECT_FALSE(game.player.sees("BtnClaim"));
    const int before = std::stoi(game.saved(kGeneralWallet));
    for (const std::size_t chest : {1, 0, 1})
        tapButton(game, "btnChest", chest);
    const int prize = std::stoi(game.saved(kGeneralWallet)) - before;
    game.player.wait(0.6f);
    tapButton(game, "btnChest", 2);

    EXPECT_TRUE(named(game, "btnChest").at(1)->covers(game.middle(*game.label(std::to_string(prize)))));
    EXPECT_EQ(std::stoi(game.saved(kGeneralWallet)), before + prize);
    EXPECT_EQ(std::ranges::count(game.texts(), "MISSED"), 2);
    EXPECT_EQ(cash(), "100");
    EXPECT_TRUE(game.player.sees("BtnClaim") && !game.player.sees("BtnClaim2x"));
}

TEST(RewardChests, PayCoinsAsCash) {
    WonGame game(4);
    game.app.hud
        ->add(RewardChests::create({{{1, 70}, {1, 70}, {1, 70}}}, [](int, Vec2) {}), HudLayers::kPanel)
        ->setPosition(Screen::safeArea().center());
    tapButton(game, "btnChest");
    EXPECT_EQ(cash(), "170");
}

TEST(FightWinLoose, RewardTypesOneAndTwoPayByTheIncome) {
    WonGame game(1, {.remote = {{"battleRewardAmountType", "2"}}});
    giveCreature(game, 1, 2808);
    const int income = std::stoi(IdleScoreBar::sharedManager()->getIdleCashAmount().digits);
    ASSERT_GT(income, 1);
    game.showResult();
    EXPECT_EQ(cash(), std::to_string(100 + 50 * income));
}

TEST(FightWinLoose, CollectLeadsToMapOrMineAndAnInterstitialFollowsWhereNoOfferWas) {
    for (const auto& [battleId, hasMap, hasAd] :
         {std::tuple{6, false, true}, {7, true, false}, {2001, true, true}}) {
        SCOPED_TRACE(battleId);
        WonGame game(battleId);
        game.showResult();
        game.player.letResultSettle();
        game.player.tap("BtnClaim");
        EXPECT_EQ(game.closeAd(), hasAd);
        EXPECT_EQ(game.player.shows<CampaignMap>() != nullptr, hasMap);
    }
}

// Finds more faults under the thread sanitizer than without it.
TEST(FightWinLoose, CollectInTheFirstFrameLosesNothingOfTheUpdate) {
    WonGame game(3, {.ads = {{"load", "failed 0"}}});
    DailyTaskData::restoreDailyTaskData();
    const auto task =
        DBDailyTaskInfo::findIf([](const auto& row) { return row.taskType == DailyTaskData::BattleWon; });
    game.showResult();
    {
        const Transaction likeTheMine;
        DailyTaskData::currentDailyTaskComplete(DailyTaskData::MineLevelUp, false);
    }
    dynamic_cast<MenuItem&>(*named(game, "BtnClaim").at(0)).activate(); // no finger is as fast
    game.step();
    EXPECT_TRUE(game.player.shows<MapDesign>() && game.label("4"));
    EXPECT_EQ(game.saved("SELECT level FROM users"), "4");
    EXPECT_EQ(DailyTaskData::getDailyTaskData(task->taskId)->myTask->taskComplete, 1);
    EXPECT_FALSE(game.player.sees("BtnClaimAd"));
}

TEST(FightWinLoose, WithoutPicturesThePlayerStillGetsThroughBothCampaigns) {
    WonGame game(1, {.ads = {{"load", "failed 0"}}});
    BattlePlayer::giveCreatures(2, 5);
    const TemporaryFolder nothing;
    Files::setAssetFolder(nothing.path);
    EXPECT_TRUE(game.player.fight(MapData::kFirstCampaign));
    EXPECT_TRUE(game.player.fight(MapData::kSecondCampaign));
    MapData::setCompleteMapDataToBattle(39);
    EXPECT_FALSE(game.player.fight(MapData::kFirstCampaign));
}
