#include "core/SettingsKeys.h"
#include "data/IdleItemData.h"
#include "engine/nodes/Label.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "mine/CashShortage.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/hud/JackpotButton.h"
#include "support/BoostsPlayer.h"
#include "upgrades/rewards/InstantCashPanel.h"
#include "upgrades/rewards/JackpotPanel.h"

namespace {

using namespace BoostsPlayer;
using namespace MainScreen;

constexpr int kNow = 1'700'000'000; // at the start of every test
constexpr long long kStartCash = 100'000'000;

long long number(const BigNumber& amount) {
    return std::stoll(ClickerCalculation::getStringValueForData(amount));
}

long long income() {
    return number(IdleScoreBar::sharedManager()->getIdleCashAmount());
}

bool shows(const WholeGame& game, long long amount) {
    return game.label(ClickerCalculation::getAbbreviationForValue(std::to_string(amount)));
}

TEST(OfflineEarning, PaysWhatItShowsOnceTwiceOrThreeTimes) {
    const struct {
        const char* what;
        int away, gems;
        const char *clock, *button;
        bool isWatched;
        int paidSeconds, times;
        const char* gemsAfter;
    } cases[] = {
        {"closed", 7203, 0, "02:00:03", nullptr, false, 7203, 1, "0"},
        {"video", 9 * 3600, 0, "03:00:00", "x2 Free", true, 10800, 2, "0"},
        {"video closed early", 60, 0, "00:01:00", "x2 Free", false, 60, 1, "0"},
        {"gems", 60, 50, "00:01:00", "x3", false, 60, 3, "0"},
        {"a gem too few", 60, 49, "00:01:00", "x3", false, 60, 1, "49"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // The second shaft has no creature, and the boost is on: neither counts.
        WholeGame game({.saveSql = earningMine(2) + level(3001, 7) + wallets("0", c.gems),
                        .settings = {{SettingsKeys::kLastSeen, std::to_string(kNow - c.away)},
                                     {SettingsKeys::kBoostStartTime, std::to_string(kNow)},
                                     {SettingsKeys::kBoostTotalTime, "14400"}},
                        .adsReady = true});
        const long long extraction =
            number(IdleItemData::getIdleItemForItem(3001)->getTotalExtractionForLevel(7));
        const long long amount = extraction * c.paidSeconds / 10;
        EXPECT_TRUE(game.label(c.clock));
        EXPECT_TRUE(shows(game, amount));
        if (c.button)
            game.tap(c.button);
        else
            closeOfflineEarning(game);
        c.isWatched ? game.watchAd() : game.closeAd();
        game.step();

        EXPECT_EQ(cashNow(), amount * c.times);
        EXPECT_EQ(gems(), c.gemsAfter);
        EXPECT_EQ(named(game, "btnCollect").size(), c.times > 1);
        Settings::reload();
        EXPECT_EQ(Settings::getInt(SettingsKeys::kLastSeen), kNow) << "the next start does not pay it again";
    }
}

TEST(OfflineEarning, StaysAwayAtAFirstStartAndOnAClockThatWasSetBack) {
    for (const int lastSeen : {0, kNow + 86400}) {
        WholeGame game(
            {.saveSql = earningMine(), .settings = {{SettingsKeys::kLastSeen, std::to_string(lastSeen)}}});
        EXPECT_FALSE(closeOfflineEarning(game));
        EXPECT_EQ(cashNow(), kStartCash);
    }
}

TEST(InstantCash, EachRowPaysWhatItSaysAndTheFirstTwoHaveToBeWaitedFor) {
    WholeGame game({.saveSql = earningMine() + wallets("0", 3400), .adsReady = true});
    showCashShortage();
    game.step();
    TableView& list = *game.all<TableView>().at(0);
    const auto press = [&](int row) {
        list.showCell(row);
        const long long before = cashNow();
        tapButton(game, "btnBuy" + std::to_string(row));
        game.watchAd();
        return cashNow() - before;
    };
    for (int row = 0; const long long seconds : {300, 1200, 43'200, 86'400, 259'200}) {
        EXPECT_EQ(press(row++), income() * seconds);
        EXPECT_TRUE(shows(game, income() * seconds));
    }
    EXPECT_EQ(gems(), "0");
    EXPECT_EQ(press(0), 0);
    EXPECT_EQ(press(1), 0);

    stayInBackground(game, 3600);
    game.run(1.1f);
    EXPECT_EQ(std::ranges::count_if(game.texts(),
                                    [](const auto& text) { return text.starts_with("Free in 02:59:"); }),
              1);
    EXPECT_EQ(press(1), income() * 1200);
    EXPECT_EQ(press(2), 0);
    EXPECT_EQ(game.app.adPlacement, "InstantCashProduct_AdViewPanel");
}

TEST(InstantCash, OfTwoWindowsOnlyOnePaysARowThatHasToBeWaitedFor) {
    for (const auto& [button, seconds] : {std::pair{"btnBuy0", 300}, {"btnBuy1", 1200}}) {
        WholeGame game({.saveSql = earningMine() + wallets("0", 0), .adsReady = true});
        showCashShortage();
        showCashShortage();
        game.step();
        for (int window = 0; window < 2; ++window) {
            tapButton(game, button);
            game.watchAd();
            tapOutside(game);
        }
        EXPECT_EQ(cashNow(), income() * seconds) << button;
    }
}

TEST(InstantCash, ARowPaysWhatItSaysWhenTheBoostEndsUnderTheWindow) {
    for (const float seconds : {1.f, 3.05f, 5.f}) {
        WholeGame game({.saveSql = earningMine() + wallets("0", 500),
                        .settings = {{SettingsKeys::kBoostStartTime, std::to_string(kNow)},
                                     {SettingsKeys::kBoostTotalTime, "2"}}});
        const long long boosted = income() * 43'200;
        game.run(0.5f);
        showCashShortage();
        game.run(seconds - 0.5f);
        // With the boost, the row "1 day" shows this sum.
        const bool saysBoosted = shows(game, 2 * boosted);
        EXPECT_FALSE(saysBoosted && seconds == 5);
        tapButton(game, "btnBuy2");
        EXPECT_EQ(cashNow(), saysBoosted ? boosted : boosted / 2) << seconds;
    }
}

TEST(Jackpot, ComesOnItsRhythmPaysWhatItShowedAndOnlyADeclineShowsAnAd) {
    WholeGame game({.saveSql = earningMine(), .adsReady = true});
    ASSERT_TRUE(openJackpot(game));
    EXPECT_NEAR(Clock::now() - kNow, 150, 1);
    const long long amount = income() * 1500;
    EXPECT_TRUE(shows(game, amount));
    MineBooks::grantLevel(MineBooks::item(MineBooks::kFirstShaftIndex));
    wait(game, 0.25f);
    EXPECT_TRUE(named(game, "btnJackpot").empty());
    game.tap("Free");
    game.closeAd();
    EXPECT_EQ(cashNow(), kStartCash);
    game.tap("Free");
    game.watchAd();
    EXPECT_EQ(cashNow(), kStartCash + amount);
    EXPECT_FALSE(game.closeAd());

    ASSERT_TRUE(openJackpot(game));
    tapOutside(game);
    EXPECT_TRUE(game.closeAd());
    EXPECT_TRUE(game.all<JackpotPanel>().empty());
}

TEST(Jackpot, ASecondTapAddsNoPanelAndAVideoWhosePanelIsGonePaysNothing) {
    WholeGame game({.saveSql = earningMine(), .adsReady = true});
    ASSERT_TRUE(awaitJackpot(game));
    tapButton(game, "btnJackpot");
    game.app.hud->removeChild(game.all<JackpotPanel>().at(0)); // the panel would take the next tap
    tapButton(game, "btnJackpot");
    EXPECT_TRUE(game.all<JackpotPanel>().empty());

    wait(game, 1);
    ASSERT_TRUE(openJackpot(game));
    game.tap("Free");
    game.app.hud->removeChild(game.all<JackpotPanel>().at(0));
    EXPECT_TRUE(game.watchAd());
    EXPECT_EQ(cashNow(), kStartCash);
}

TEST(Jackpot, TheSecondHalfOfADoubleTapDoesNotDeclineIt) {
    WholeGame game({.window = {1080, 2340}, .saveSql = earningMine()});
    ASSERT_TRUE(awaitJackpot(game));
    const Vec2 visitor = game.middle(*named(game, "btnJackpot").at(0));
    for (const auto& [pause, windows] : {std::pair{0.f, 1u}, {0.3f, 1u}, {0.5f, 0u}}) {
        game.run(pause);
        game.tap(visitor);
        EXPECT_EQ(game.all<JackpotPanel>().size(), windows);
    }
}

TEST(Jackpot, TwoAdsThatCloseInOneFramePayOnce) {
    WholeGame game({.saveSql = earningMine(),
                    .adsReady = true,
                    .ads = {{"video", "failed 999"}, {"interstitial", "failed 999"}}}); // neither ad appears
    ASSERT_TRUE(openJackpot(game));
    for (int ad = 0; ad < 2; ++ad) {
        game.tap("Free");
        wait(game, 3.25f);
    }
    HostTable::callGame(0, "ApplovinMaxAdsManager", "onRewardedVideoCompleted", {"", 1.0});
    HostTable::callGame(0, "ApplovinMaxAdsManager", "onRewardedVideoClosed", {""});
    HostTable::callGame(0, "ads/unity/interstitial/mediation/UnityIntMedAdsAndroid", "onIntClosed");
    game.step();
    EXPECT_EQ(cashNow(), kStartCash + income() * 1500);
}

TEST(Jackpot, IsNeitherSeenNorHeardUnderAMinigame) {
    WholeGame game({.saveSql = earningMine(3)});
    const Node& visitor = *game.all<JackpotButton>().at(0);
    tapButton(game, "btnMiniGame");
    game.tap("PLAY");
    game.wait(140, 1);
    Audio::record(true);
    game.wait(15, 1);
    ASSERT_FALSE(visitor.children().empty()) << "the visitor has come";
    EXPECT_FALSE(visitor.isShown());
    for (const std::string& sound : Audio::recorded())
        EXPECT_FALSE(sound.ends_with("cloud-appear.mp3") || sound.ends_with("wizard-pop-up.mp3")) << sound;
}

TEST(Jackpot, NeverComesToAMineThatEarnsNothing) {
    WholeGame game;
    EXPECT_FALSE(openJackpot(game));
}

} // namespace
