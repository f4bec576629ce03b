/*
 * Buys creatures in the market with gems, with videos or with both, and checks the list, the
 * price, the save and the stored video counts. The rules are tried alone first, on made-up
 * creatures. The tests after that open the market in a whole game for a chosen shaft, tap its
 * buttons, and read the result from the save database and the settings. Gems and creature must
 * change together or not at all, also when the disk refuses, a second market is open or the market
 * closes early.
 */
#include "upgrades/IdleBuyProduct.h"

#include "ads/AdViewPanel.h"
#include "core/SettingsKeys.h"
#include "data/records/Database.h"
#include "engine/system/Settings.h"
#include "mine/hud/GameHud.h"
#include "support/MainScreen.h"

#include <sqlite3.h>

namespace {

using namespace MainScreen;

// The text under this key holds a creature's id and its count of videos, as in "2808,1;", one
// entry after the other.
constexpr char kVideosKey[] = "allMarketAdsInfo";

DBProductInfo::Pointer creature(int id, int level, const std::string& price = "3,20", int star = 1) {
    const auto info = DBProductInfo::create();
    info->productId = id;
    info->level = level;
    info->price = price;
    info->star = star;
    return info;
}

void openMarket(WholeGame& game, int shaft = 1) {
    // The market takes its shaft from this shared index, so it has to be set before the panel
    // loads.
    game.app.placementItemIndex = MineBooks::kFirstShaftIndex + shaft - 1;
    ASSERT_TRUE(GameHud::loadStorePanel(PanelId::kCreatureMarket));
    game.step();
}

bool isOpen(const WholeGame& game) {
    return !game.all<IdleBuyProduct>().empty();
}

std::string owned() {
    return WholeGame::saved("SELECT productid FROM my_product");
}

TEST(MarketRules, ReachedLevelsLeadFromTheTopAndPricelessCreaturesAreLeftOut) {
    std::vector<int> ids;
    for (const auto& offer :
         MarketRules::offers({creature(1, 1), creature(2, 2, ""), creature(3, 3), creature(4, 4, "3,-5"),
                              creature(5, 5), creature(6, 6, "3,5;2,5"), creature(7, 7), creature(9, 9)},
                             5))
        ids.push_back(offer.creature->productId);
    // With level 5 reached, 5, 3 and 1 come first in falling order, then the locked 7 and 9 in
    // rising order. Creatures 2, 4 and 6 drop out for an empty price, a negative one and a price
    // in two parts.
    EXPECT_EQ(ids, (std::vector{5, 3, 1, 7, 9}));
}

TEST(MarketRules, VideosLowerThePriceButOnlyTheLastOneToNothing) {
    // Each video takes off an equal share, cut to whole gems: with one of six seen, 20 * 5 / 6
    // gives 16. Counts stop one short of the number needed, so 99 still leaves 20 / 6 = 3.
    // Negative or unreadable counts are taken as zero, and entries of other creatures are ignored.
    const struct {
        int star;
        const char* stored;
        int needed, price;
    } cases[] = {
        {1, "", 1, 20},     {2, "7,1;", 2, 10},   {3, "8,4;7,1;", 6, 16}, {3, "7,5;", 6, 3},
        {3, "7,99;", 6, 3}, {5, "7,-3;", 10, 20}, {4, "7;x,y;", 8, 20},   {0, "", 1, 20},
    };
    const Bench bench;
    for (const auto& row : cases) {
        SCOPED_TRACE(row.stored);
        Settings::setText(kVideosKey, row.stored);
        const auto offer = MarketRules::offers({creature(7, 1, "3,20", row.star)}, 1).at(0);
        EXPECT_EQ(offer.videosNeeded(), row.needed);
        EXPECT_EQ(offer.priceAfterVideos().amount, row.price);
    }
}

TEST(IdleBuyProduct, SellsTheCreatureToTheChosenShaftAndNoLongerListsIt) {
    WholeGame game({.saveSql = openShafts(2)});
    openMarket(game, 2);
    game.app.placementItemIndex = -1; // as when a reward comes in while the market is open
    tapButton(game, "btnBuy");
    EXPECT_FALSE(isOpen(game));
    EXPECT_EQ(gems(), std::to_string(24 - creaturePrice(2808)));
    // The join proves that the creature was saved and also placed, here in the second shaft.
    EXPECT_EQ(game.saved("SELECT idle_item_id, productid FROM idle_my_item JOIN my_product"
                         " ON my_product_id=my_productid"),
              "3002,2808");
    EXPECT_EQ(Settings::getInt(SettingsKeys::kProductBuyId), 1);

    openMarket(game);
    EXPECT_FALSE(game.label(creatureName(2808) + "\nDerudi"));
    EXPECT_TRUE(game.label(creatureName(2317) + "\nDerudi"));
}

TEST(IdleBuyProduct, StaysOpenAndReportsNothingWhenNoCreatureComesIntoBeing) {
    WholeGame game;
    openMarket(game, 5); // locked
    // Counted after opening, so that only requests caused by the tap make a difference.
    const std::size_t reports = game.web.requests().size();
    tapButton(game, "btnBuy");
    EXPECT_TRUE(isOpen(game));
    EXPECT_EQ(gems(), "24");
    EXPECT_EQ(owned(), "");
    EXPECT_EQ(Settings::getInt(SettingsKeys::kProductBuyId), 0);
    EXPECT_EQ(game.web.requests().size(), reports);
}

TEST(IdleBuyProduct, APurchaseThatTheDiskRefusesIsWrittenWholeLater) {
    WholeGame game({.saveSql = openShafts(1)});
    openMarket(game);
    sqlite3* save = game.app.saveDatabase->connection();
    // SQLite turns a commit into a rollback when its commit hook returns something other than
    // zero. This stands in for a disk that refuses to write.
    const auto refuse = [](void*) { return 1; };
    sqlite3_commit_hook(save, refuse, nullptr);
    tapButton(game, "btnBuy");
    // The creature already exists in memory, but the save shows neither it nor its price: the two
    // are written together or not at all.
    EXPECT_EQ(game.app.activeProductList.size(), 1u);
    EXPECT_EQ(owned(), "");
    EXPECT_EQ(gems(), "24");

    sqlite3_commit_hook(save, nullptr, nullptr);
    // Going to the background saves again, and now the creature and its payment arrive in one go.
    game.enterBackground();
    EXPECT_EQ(owned(), "2808");
    EXPECT_EQ(gems(), std::to_string(24 - creaturePrice(2808)));
}

TEST(IdleBuyProduct, ASecondMarketDoesNotSellTheSameCreatureAgain) {
    // 100 gems, so a second sale would not fail merely for lack of money.
    WholeGame game({.saveSql = openShafts(1) + wallets("0", 100)});
    openMarket(game);
    openMarket(game);
    tapButton(game, "btnBuy");
    tapButton(game, "btnBuy");
    EXPECT_EQ(owned(), "2808");
    EXPECT_EQ(gems(), std::to_string(100 - creaturePrice(2808)));
}

TEST(IdleBuyProduct, SaysWhyWhenGemsOrVideosAreLacking) {
    // One gem short of the price, the closest case that must be turned down.
    WholeGame game({.saveSql = openShafts(1) + wallets("0", creaturePrice(2808) - 1),
                    .remote = {{"isDerudiAdBuyEnabled", "1"}, {"RWFallbackAdType", "4"}}});
    openMarket(game);
    tapButton(game, "btnBuy");
    ASSERT_TRUE(game.label("Free Gems"));
    // The panel offering gems lies over the market and has to go before the next button is tapped.
    game.all<AdViewPanel>().at(0)->removeFromParent();

    tapButton(game, "btnVideo");
    EXPECT_TRUE(game.label("Video is not available right now."));
    game.run(3.1f);
    EXPECT_FALSE(game.label("Video is not available right now."));
    EXPECT_TRUE(isOpen(game));
    EXPECT_EQ(owned(), "");
}

class MarketWithVideos : public testing::Test {
protected:
    // The creature on top of the list gets two stars, so it needs two videos.
    MarketWithVideos() {
        // The stars are changed in the shared records, before the market opens and works out its
        // offers from them.
        for (const auto& info : DBProductInfo::getAllProductInfo())
            if (info->productId == 2808)
                info->star = 2;
        openMarket(game);
    }

    // The entry for 2011 belongs to another creature and must come through every purchase and
    // video untouched.
    WholeGame game{{.saveSql = openShafts(1),
                    .remote = {{"isDerudiAdBuyEnabled", "1"}},
                    .settings = {{kVideosKey, "2011,1;"}},
                    .adsReady = true}};
};

TEST_F(MarketWithVideos, AVideoCountsForItsCreatureWhileTheListScrollsAndTheShownPriceIsPaid) {
    tapButton(game, "btnVideo");
    TableView& list = *game.all<TableView>().at(0);
    // Scrolls the tapped row out of sight while the video runs, so the count has to follow the
    // creature and not the row.
    list.showCell(30);
    game.run(1);
    EXPECT_EQ(Settings::getText(kVideosKey), "2011,1;2808,1;");

    list.showCell(0);
    tapButton(game, "btnBuy");
    // One of two videos seen halves the price. The purchase then removes the creature's own entry
    // and leaves the other.
    EXPECT_EQ(gems(), std::to_string(24 - creaturePrice(2808) / 2));
    EXPECT_EQ(Settings::getText(kVideosKey), "2011,1;");
}

TEST_F(MarketWithVideos, TheLastVideoHandsTheCreatureOver) {
    for (int video = 0; video < 2; ++video) {
        // Checked before each video, so the creature must not arrive after the first one.
        EXPECT_EQ(owned(), "");
        tapButton(game, "btnVideo");
        game.run(1);
    }
    EXPECT_EQ(owned(), "2808");
    // The videos alone paid for it.
    EXPECT_EQ(gems(), "24");
    EXPECT_FALSE(isOpen(game));
    EXPECT_EQ(Settings::getText(kVideosKey), "2011,1;");
}

TEST_F(MarketWithVideos, ATapOnASecondRowDoesNotTakeTheVideoOfTheFirst) {
    HostTable::setRemote("RWFallbackAdType", "0");
    // Both buttons are collected before the first tap, as that tap may change the screen.
    const std::vector<Node*> buttons = named(game, "btnVideo");
    game.tap(buttons.at(0)->toWindow({}));
    game.tap(buttons.at(1)->toWindow({}));
    game.watchAd();
    // The one video counts for the row that was tapped first; with two needed, nothing is handed
    // over yet.
    EXPECT_EQ(Settings::getText(kVideosKey), "2011,1;2808,1;");
    EXPECT_EQ(owned(), "");
}

TEST_F(MarketWithVideos, MayCloseWhileAVideoRuns) {
    tapButton(game, "btnVideo");
    // The market goes before the video has ended, so its reward finds nobody and the stored counts
    // stay as they were.
    game.all<IdleBuyProduct>().at(0)->removeFromParent();
    game.run(1);
    EXPECT_EQ(Settings::getText(kVideosKey), "2011,1;");
}

} // namespace
