/*
 * Runs the boosts from their rules up to a whole game: videos that double the income for hours, a
 * hundredfold boost paid in parts or as a lump sum, and fivefold boosts for single owners. Most
 * tests start a game from a prepared save, watch videos through the shared helpers, let time pass
 * in front or in the background, and compare the cash or capacity with the plain value times its
 * factor. Where cash is compared, the wallet starts empty, so the balance is the boost's payment
 * alone.
 */
#include "core/SettingsKeys.h"
#include "engine/system/Settings.h"
#include "mine/CashShortage.h"
#include "mine/ControlNode.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/Cart.h"
#include "mine/surface/TopCell.h"
#include "support/BoostsPlayer.h"
#include "upgrades/boosts/BoostManager.h"
#include "upgrades/boosts/BoostPanel.h"
#include "upgrades/boosts/BoostPanel100x.h"
#include "upgrades/boosts/BoostRules.h"

namespace {

using namespace BoostsPlayer;
using namespace MainScreen;

constexpr int kNow = 1'700'000'000; // at the start of every test
constexpr int kHour = 3600;

long long income() {
    return std::stoll(
        ClickerCalculation::getStringValueForData(IdleScoreBar::sharedManager()->getIdleCashAmount()));
}

bool has(const WholeGame& game, const char* button) {
    return !named(game, button).empty();
}

TEST(BoostRules, AVideoAddsFourHoursUpToADayFromTheFirst) {
    // While a boost runs, a video adds 4 hours to its total, at most 24 from the start: 4 hours
    // with 4000 seconds gone leave 28800 - 4000 = 24800. After its end a new one begins with 4
    // hours. A start in the future counts as no time gone, so 4 + 4 hours are left.
    const struct {
        int startedAgo, total, leftAfter;
    } cases[] = {
        {kNow, 0, 4 * kHour}, // no boost yet
        {4000, 4 * kHour, 8 * kHour - 4000},
        {kHour, 24 * kHour, 23 * kHour},
        {4 * kHour, 4 * kHour, 4 * kHour}, // has just ended
        {9 * kHour, 4 * kHour, 4 * kHour}, // has ended unnoticed
        {-kHour, 4 * kHour, 8 * kHour},    // the clock was set back
    };
    Bench bench;
    for (const auto& c : cases) {
        Settings::setInt(SettingsKeys::kBoostStartTime, kNow - c.startedAgo);
        Settings::setInt(SettingsKeys::kBoostTotalTime, c.total);
        BoostRules::addVideo();
        // The reload makes the check read what was stored and not what is still in memory.
        Settings::reload();
        EXPECT_EQ(BoostRules::doubling().left(), c.leftAfter) << c.startedAgo;
    }
}

TEST(Boosts, TheirButtonsComeWithShaftsThreeFourAndFive) {
    WholeGame game({.saveSql = earningMine(2)});
    // Shafts count from zero here, so index 2 is the third one. Each button must be absent right
    // up to the unlocking of its own shaft.
    for (int shaft = 2; const char* button : {"btnAssistant", "btnBoost", "btnBoost100"}) {
        EXPECT_FALSE(has(game, button)) << button;
        ControlNode::cellAt(shaft++)->unlockComplete();
        EXPECT_TRUE(has(game, button)) << button;
    }
    HostTable::setRemote("IsBoostEnable", "0");
    // Loading twice shows that building the HUD again does not bring the button back.
    GameHud::sharedManager()->loadAll();
    GameHud::sharedManager()->loadAll();
    EXPECT_FALSE(has(game, "btnBoost"));
}

TEST(Boosts, BothLockModesAnnounceThemAndLeadThere) {
    for (const char* mode : {"1", "2"}) {
        SCOPED_TRACE(mode);
        WholeGame game({.saveSql = earningMine(3), .remote = {{"lockHudButtons", mode}}});
        // Only the first mode shows a locked button that explains itself when tapped.
        if (*mode == '1') {
            tapButton(game, "btnBoost100");
            EXPECT_TRUE(game.label("Unlock mine 5 to avail Boost 100x."));
            game.tap("OK");
        }
        // The fourth shaft, the one that brings the boost.
        ControlNode::cellAt(3)->unlockComplete();
        wait(game, 2);
        EXPECT_TRUE(game.label("You have unlocked Boost."));
        game.tap("Go to");
        EXPECT_EQ(game.all<BoostPanel>().size(), 1u);
    }
}

TEST(Boosts, FourHoursShowOneTimeEverywhereAndEndInThePocket) {
    WholeGame game({.saveSql = earningMine(4), .adsReady = true});
    const long long plain = income();
    watchFourHours(game);
    game.run(1.5f);
    EXPECT_EQ(income(), 2 * plain);
    // Read once and compared as text, so all three places must show the same second.
    const std::string time = StorePanel::getClockTimeString(BoostManager::sharedManager()->timeLeft());
    EXPECT_TRUE(time.starts_with("03:59:5"));
    EXPECT_EQ(std::ranges::count(game.texts(), time), 3) << "button, score bar and panel";

    // An hour longer than the boost, so it runs out while the game is away; the stored start has
    // to be cleared as well.
    stayInBackground(game, 5 * kHour);
    game.run(1);
    EXPECT_FALSE(IdleScoreBar::sharedManager()->isBoostRunning());
    EXPECT_EQ(Settings::getInt(SettingsKeys::kBoostStartTime), 0);
}

TEST(Boosts, HundredfoldPaysThirtyTimesWithItsPanelClosedAndAcrossTheBackground) {
    WholeGame game({.saveSql = earningMine(5) + wallets("0", 0),
                    .remote = {{"isBoost100xCollectEnabled", "0"}},
                    .adsReady = true});
    watchHundredfold(game);
    tapOutside(game);
    wait(game, 10);
    stayInBackground(game, kHour);
    wait(game, 25);
    // Waiting takes 35 seconds in front and an hour behind, yet exactly thirty payments arrive:
    // the count is the limit, and the time away adds nothing.
    EXPECT_EQ(cashNow(), income() * 100 * 30);
}

TEST(Boosts, TheLumpSumOutlivesAKillRightAfterItsVideoAndIsClaimedOnce) {
    // Both games work on this folder, so the second finds what the first had stored when it was
    // destroyed.
    const TemporaryFolder folder;
    {
        WholeGame game(
            {.saveSql = earningMine(5) + wallets("0", 0), .folder = folder.path, .adsReady = true});
        watchHundredfold(game);
        EXPECT_EQ(cashNow(), 0);
    }
    // Collecting is switched off by now, but a sum that was earned before must still be offered.
    WholeGame game({.remote = {{"notEnoughResourcePanelType", "0"}, {"isBoost100xCollectEnabled", "0"}},
                    .folder = folder.path,
                    .adsReady = true});
    showCashShortage();
    // Two windows now offer the same sum. The second claim, made in the lower one, must not pay
    // again.
    showCashShortage();
    wait(game, 32);
    // Even after more than thirty seconds nothing is paid without a claim.
    EXPECT_EQ(cashNow(), 0);
    game.tap("Claim");
    EXPECT_TRUE(game.closeAd());
    tapOutside(game);
    game.tap("Claim"); // of the window below
    EXPECT_EQ(cashNow(), income() * 100 * 30);
    EXPECT_FALSE(game.label("Claim"));
    Settings::reload();
    EXPECT_FALSE(BoostRules::isLumpSumWaiting());
}

TEST(Boosts, TheLumpSumIsPaidAsShownWhenTheFourHoursEndUnderItsWindow) {
    WholeGame game({.saveSql = earningMine(5) + wallets("0", 0), .adsReady = true});
    watchFourHours(game);
    tapOutside(game);
    watchHundredfold(game);
    wait(game, 32);
    stayInBackground(game, 5 * kHour);
    wait(game, 3);
    // Taken after the doubling has run out, so the window must have followed the income down
    // before it is claimed. The sum shown and the sum paid are then the same.
    const long long sum = income() * 100 * 30;
    EXPECT_TRUE(game.label(ClickerCalculation::getAbbreviationForValue(std::to_string(sum))));
    game.tap("Claim");
    EXPECT_EQ(cashNow(), sum);
}

TEST(Boosts, APlayerTakesEveryOfferInOneGoAndIsBackInTheMine) {
    WholeGame game({.saveSql = earningMine(5) + wallets("0", 0), .adsReady = true});
    const long long plain = income();
    takeAllOffers(game);
    // The first 300 incomes are paid at the plain rate; the others come after the doubling: 2 *
    // (3000 + 1500) = 9000, together 9300 times the plain income.
    EXPECT_EQ(cashNow(), plain * 300 + 2 * plain * (100 * 30 + 1500));
    // The main screen is itself a panel and must be the only one left.
    EXPECT_EQ(game.all<StorePanel>(), std::vector<StorePanel*>{ControlNode::sharedManager()});
}

TEST(Boosts, EachFivefoldButtonBoostsItsOwnerForThreeMinutes) {
    WholeGame game({.window = {640, 1600},
                    .saveSql = preparedSave("running"),
                    .remote = {{"isBoost5xMineEnabled", "1"},
                               {"isBoost5xStorageEnabled", "1"},
                               {"isBoost5xWarehouseEnabled", "1"}},
                    .adsReady = true});
    // The owners are read only after this, when the main screen has been built.
    wait(game, 2);
    // In the order of the fivefold buttons, from the top.
    const MineRules::Strength* const owners[] = {&Elevator::sharedManager()->strength,
                                                 &TopCell::sharedManager()->cart->strength,
                                                 &ControlNode::cellAt(0)->strength};
    std::vector<BigNumber> plain;
    for (std::size_t i = 0; const MineRules::Strength* owner : owners) {
        // Kept before the boost, since the same object then changes in place.
        plain.push_back(owner->capacity);
        tapButton(game, "btnBoost5x", i++);
        tapButton(game, "btnWatch");
        game.watchAd();
        EXPECT_EQ(owner->capacity, ClickerCalculation::multiplication(plain.back(), "5")) << i;
    }
    wait(game, 175);
    // The first owner's boost is the oldest, so if it still runs after 175 seconds, the later ones
    // do too. Six seconds more pass the 180 of all three.
    EXPECT_NE(owners[0]->capacity, plain[0]);
    wait(game, 6);
    for (std::size_t i = 0; i < plain.size(); ++i)
        EXPECT_EQ(owners[i]->capacity, plain[i]);
}

} // namespace
