#include "features/wheel/LuckyGifts.h"
#include "features/wheel/LuckyGiftsPanel.h"

#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Shapes.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "engine/tree/Random.h"
#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawGameHudButton.h"
#include "features/wheel/LuckyGiftsGameHudButton.h"
#include "support/MainScreen.h"
#include "ui/SwingingBadge.h"

#include <climits>

using MainScreen::cash;
using MainScreen::gems;
using MainScreen::named;
using MainScreen::tapButton;

namespace {

// For each slot, a random number that draws it.
constexpr std::uint32_t kDraws[] = {90, 91, 270, 271, 330, 331, 439};

struct WheelGame : WholeGame {
    explicit WheelGame(int gemsHeld)
        : WholeGame({.saveSql = MainScreen::wallets("0", gemsHeld), .adsReady = true}) {
        open();
    }

    void open() { LuckyGiftsPanel::loadLuckyGiftsPanel(LuckyGiftsPanel::FromGameHud); }

    void spin(const char* button, int slot) {
        Random::script({kDraws[slot], 0});
        tapButton(*this, button);
    }

    void waitForOffer() {
        for (int frame = 0; frame < 80 && !label("Claim"); ++frame)
            step(0.25f);
    }

    void claim() {
        waitForOffer();
        tap("Claim");
        wait(3.5f);
    }

    // The node of this kind that stands in the middle of the reel's window.
    template <class T> T* inWindow() const {
        const Node& window = *all<ClipNode>().at(0);
        for (const auto& cell : window.children().at(0)->children())
            if (auto* found = dynamic_cast<T*>(cell.get());
                found && std::abs(middle(*found).x - window.toWindow({}).x) < 1)
                return found;
        return nullptr;
    }
};

} // namespace

TEST(LuckyGifts, EachSlotStopsOnItsPictureAndPaysWhatItShows) {
    const struct {
        const char *picture, *amount, *cash, *gems; // cash and gems are those after all spins so far
    } slots[] = {
        {"gift-4", "3", "0", "3"},      {"gift-3", "1000", "1000", "3"},  {"gift-2", "3000", "4000", "3"},
        {"gift-1", "20", "4000", "23"}, {"gift-7", "2000", "6000", "23"}, {"gift-6", "5000", "11000", "23"},
        {"gift-5", "8", "11000", "31"},
    };
    WheelGame game(0);
    for (int slot = 0; const auto& wanted : slots) {
        SCOPED_TRACE(slot);
        game.spin("btnFreeSpin", slot++);
        game.claim();
        ASSERT_TRUE(game.inWindow<Sprite>() && game.inWindow<Label>());
        EXPECT_EQ(
            game.inWindow<Sprite>()->texture(),
            Sprite::create(std::string("Images/MiniGame/LuckyGift/") + wanted.picture + ".png")->texture());
        EXPECT_EQ(game.inWindow<Label>()->text(), wanted.amount);
        EXPECT_EQ(cash(), wanted.cash);
        EXPECT_EQ(gems(), wanted.gems);
        EXPECT_TRUE(named(game, "btnFreeSpin").empty());
        Clock::advance(3600); // in one leap, as after a stay in the background
        game.wait(1);
    }
}

TEST(LuckyGifts, TheReelComesToEverySlotFromEverySlotAndNeverShowsItsEnds) {
    for (int from = 0; from < 7; ++from)
        for (int to = 0; to < 7; ++to)
            for (const int rounds : {3, 4, 5}) {
                Reel reel;
                reel.start(from, 0);
                reel.settle();
                reel.start(to, rounds);
                int ticks = 0;
                for (; reel.tick() && ticks < 100; ++ticks)
                    ASSERT_TRUE(reel.x() >= 0 && reel.x() < 1000) << reel.x();
                EXPECT_TRUE(ticks > 20 && ticks < 100) << ticks;
                EXPECT_EQ(std::abs(reel.x() - 141 * to), 40);
            }
}

TEST(LuckyGifts, PaidSpinsGetDearerUntilTheNextFreeOne) {
    WheelGame game(25);
    game.spin("btnFreeSpin", 1);
    game.claim();
    for (const char* left : {"15", "3"}) {
        game.spin("btnSpinByGems", 1);
        tapButton(game, "btnSpinByGems");
        EXPECT_EQ(gems(), left);
        game.claim();
    }
    EXPECT_TRUE(game.label("14"));
    tapButton(game, "btnSpinByGems");
    game.tap("OK");

    tapButton(game, "btnSpinByVideo");
    Random::script({kDraws[5], 0});
    game.watchAd();
    game.claim();
    EXPECT_EQ(cash(), "8000");
    EXPECT_EQ(gems(), "3");

    for (const auto& [spins, price] : {std::pair{-5, 10}, {INT_MAX, INT_MAX}}) {
        Settings::setInt(LuckyGifts::kPaidSpinsKey, spins);
        EXPECT_EQ(LuckyGifts::getSpinOpenByGemsAmount(), price);
    }
    LuckyGifts::useFreeSpin();
    EXPECT_EQ(LuckyGifts::getSpinOpenByGemsAmount(), 10);
}

TEST(LuckyGifts, NoGemsBuyASpinWhileAVideoIsComingUpForOne) {
    WheelGame game(25);
    game.spin("btnFreeSpin", 1);
    game.claim();
    for (const char* button : {"btnSpinByVideo", "btnSpinByGems"})
        game.tap(*named(game, button).at(0));
    game.watchAd();
    EXPECT_EQ(gems(), "25");
    game.waitForOffer();
    EXPECT_TRUE(game.label("Claim"));
}

TEST(LuckyGifts, ClosedAtAnyMomentOfASpinItHasPaidOnceAndIsSilent) {
    WheelGame game(0);
    for (int spins = 1; spins < 40; ++spins) {
        SCOPED_TRACE(spins);
        Audio::record(true);

        game.spin("btnFreeSpin", 1);
        game.wait(spins * 0.5f);
        const bool isOffered = game.label("Claim");
        if (isOffered)
            game.claim();
        game.tap(Vec2{35, 925}); // the cross
        game.wait(1);
        ASSERT_FALSE(game.label("Lucky Gifts!"));
        EXPECT_EQ(cash(), std::to_string(spins * 1000));
        EXPECT_GT(LuckyGifts::getFreeSpinRemainingTime(), 3500);
        EXPECT_EQ(std::ranges::count(Audio::recorded(), "stop effect"), 1);
        if (isOffered)
            return;
        Clock::advance(3600);
        game.open();
    }
    FAIL() << "the spin never ends";
}

TEST(CountdownButton, CountsDownOnItsPlateAndThenSwingsItsBadge) {
    const struct {
        int seconds;
        const char *jigsaw, *wheel;
    } cases[] = {{3600, "01:00:00", "01:00:00s"}, {125, "02:05", "02:05s"}, {7, "07s", "07s"}};
    WholeGame game;
    game.app.hud->setVisible(false);
    const auto jigsaw = JigsawGameHudButton::create("Replace/Button/btn-cross-normal.png");
    const auto wheel = LuckyGiftsGameHudButton::create("Replace/Button/btn-cross-normal.png");
    Screen::scene()->add(jigsaw)->startCountdown();
    Screen::scene()->add(wheel);
    for (const auto& c : cases) {
        Settings::setInt(FreeClaims::kLeftKey, -1);
        for (const char* key : {FreeClaims::kClockKey, LuckyGifts::kFreeSpinTimeKey})
            Settings::setInt(key, Clock::now() + 1 + c.seconds - 3600);
        game.step(1);
        EXPECT_EQ(game.texts(), (std::vector<std::string>{c.jigsaw, c.wheel}));
        EXPECT_TRUE(game.all<SwingingBadge>().empty());
    }
    game.step(9);
    EXPECT_TRUE(game.texts().empty());
    EXPECT_EQ(game.all<SwingingBadge>().size(), 2u);
}
