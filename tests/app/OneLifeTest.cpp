/*
 * Plays the game by touches in chapters that must keep their order, as later ones use the shafts,
 * gems and folder that earlier ones left. A Session is one run of the app: after each step it
 * looks at the open screens, tries the back key on new kinds and fills the album. OneLife keeps
 * the folder, the album and the features still to visit across restarts, while start moves the
 * clock and replaces the Session. A fatal failure only leaves the helper it happens in, so loops
 * also ask HasFailure and the test wraps its chapters in ASSERT_NO_FATAL_FAILURE.
 */
#include "core/SettingsKeys.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "mine/shaft/ProductionCell.h"
#include "services/ResourceEventsManager.h"
#include "support/Album.h"
#include "support/ArrowPlayer.h"
#include "support/Tour.h"
#include "upgrades/IdleLevelUp.h"

#include <gtest/gtest.h>

#include <cxxabi.h>

// One player goes through the whole game by touches, from a fresh save and with nothing but what he earns.
// With PICTURES=folder in the environment he leaves a picture of each screen that he sees for the first time.
namespace {

using MainScreen::named;
using MainScreen::tapButton;
using Names = std::vector<std::string>;

constexpr int kHour = 3600;

// typeid looks through the reference at the object's real class, so a Node that is a
// QuitPromoPanel yields that name. The demangled text comes from malloc, hence std::free as the
// deleter.
std::string nameOf(const Node& node) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr), std::free);
    return name.get();
}

// One run of the app. Whenever a new kind of screen is on top, the session tries the back key.
class Session : public WholeGame {
public:
    // The base is told not to skip loading, so the launch happens here, after the clock is set.
    // Otherwise the start would not see the time that has passed.
    Session(const std::string& folder, std::optional<int> clock, Album& album)
        : WholeGame({.folder = folder, .skipsLoading = false}), album(album) {
        if (clock)
            Clock::fix(*clock);
        launch();
        app.initializeOthers();
        wait(0.5f);
    }

    // All that lies over the mine, the topmost last.
    Names screens() const {
        Names names;
        if (app.hud)
            for (const auto& child : app.hud->children())
                if (child.get() != ControlNode::sharedManager() &&
                    (dynamic_cast<StorePanel*>(child.get()) || dynamic_cast<AlertView*>(child.get())))
                    names.push_back(nameOf(*child));
        return names;
    }

    // Every wait runs through here, so no screen that stays open for a step is missed. When the
    // last screen closes, `top` and its time are kept; a new screen of the same kind then goes on
    // counting.
    void step(float seconds = Engine::kNominalFrame) override {
        WholeGame::step(seconds);
        const Names open = screens();
        if (open.empty() || Engine::shared().isStopped())
            return;
        // exchange stores the new top and returns the old one, so the time restarts only when the
        // kind changes.
        if (std::exchange(top, open.back()) != open.back())
            secondsOnTop = 0;
        // This must come before the picture is added, since the album is what tells whether the
        // kind is new.
        if (!album.has(top))
            tryBackKey();
        // On the first picture the screen may still be sliding in.
        const bool hasSettled = secondsOnTop < kSettleSeconds && secondsOnTop + seconds >= kSettleSeconds;
        secondsOnTop += seconds;
        album.add(top);
        if (hasSettled)
            album.add(top + " settled");
    }

private:
    static constexpr float kSettleSeconds = 1;

    // The first back key puts the question about quitting on top, and the second must take it away
    // and leave the same screens as before. An OwnAdPanel ignores both. The question itself is
    // skipped, as it can't be asked about itself.
    void tryBackKey() {
        if (top == "QuitPromoPanel")
            return;
        const Names before = screens();
        back();
        EXPECT_EQ(screens().back(), top == "OwnAdPanel" ? top : "QuitPromoPanel") << "back on " << top;
        back();
        EXPECT_EQ(screens(), before) << "back twice on " << top;
    }

    Album& album;
    std::string top;
    float secondsOnTop = 0;
};

class OneLife : public testing::Test {
protected:
    // Whatever the game logs to stderr during the whole life counts as a failure at the end.
    void SetUp() override { testing::internal::CaptureStderr(); }
    void TearDown() override { EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << "the log"; }

    // -- days and nights

    void start(int secondsAway = 0) {
        // The new time is reckoned from the old run's clock, so it is taken before that run ends.
        // On the first start there is no run and the clock is left alone.
        const auto clock = game ? std::optional(Clock::now() + secondsAway) : std::nullopt;
        // The player leaves the app the way a phone does it, so the next run starts from what
        // going to the background saved.
        if (game)
            game->enterBackground();
        game.reset();
        game.emplace(folder.path, clock, album);
    }

    // Starts the game again after `hours`, takes what was dug meanwhile and closes the jigsaw.
    void comeBack(int hours) {
        // A return after hours away must be greeted by the earnings panel; the jigsaw may or may
        // not follow it.
        start(hours * kHour);
        const Names greeting = game->screens();
        ASSERT_FALSE(greeting.empty());
        ASSERT_EQ(greeting.back(), "OfflineEarning");
        game->wait(10); // until the ads are loaded
        BoostsPlayer::closeOfflineEarning(*game);
        game->wait(1.5f);
        if (JigsawPlayer::isOpen(*game))
            JigsawPlayer::close(*game);
        expectMine("after a start");
    }

    void expectMine(const std::string& when) {
        EXPECT_EQ(game->screens(), Names{}) << when;
        EXPECT_FALSE(game->app.isGameScreenOpen) << when;
    }

    // -- the mine

    static ProductionCell& shaft(int number) { return *ControlNode::sharedManager()->cells.at(number - 1); }

    static bool canPay(const BigNumber& price) {
        return IdleResources::sharedManager()->checkResourceAvailable(IdleResources::kCash, price);
    }

    // The shaft must be affordable, or its level won't be 1 after the wait.
    void open(int number) {
        Steering::stopOn(*game, *shaft(number).mainCircle);
        game->wait(10);
        ASSERT_EQ(shaft(number).level(), 1);
        if (game->label("Not Now")) // the game asks for a rating
            game->tap("Not Now");
    }

    // Gems that the player lacks come from videos.
    void hire(int number) {
        const std::size_t before = shaft(number).miners.size();
        Steering::stopOn(*game, *shaft(number).buyCircle);
        game->wait(1.5f);
        // Each failed purchase offers free gems; the player earns some and taps the button again
        // until the offer no longer appears.
        for (tapButton(*game, "btnBuy"); game->label("Free Gems"); tapButton(*game, "btnBuy")) {
            game->wait(1.5f);
            ASSERT_TRUE(PromoPlayer::earnFreeGems(*game));
        }
        ASSERT_EQ(shaft(number).miners.size(), before + 1);
    }

    // Buys all level-ups that cost less than the next shaft's price divided by `share`, and the first two of
    // each item in any case. Returns whether there were any.
    bool invest(int nextShaft, int share) {
        struct Row {
            const IdleItemData& item;
            const char* button;
            int place;
        };
        // `place` picks one of several buttons with the same name: shaft 1 has the level-up button
        // at place 0. With nextShaft = 3 only shafts 1 and 2 are listed.
        std::vector<Row> rows = {{MineBooks::storage(), "btnStorage"},
                                 {MineBooks::warehouse(), "btnWarehouse"}};
        for (int number = 1; number < std::min(nextShaft, 4); ++number) // those in view
            rows.push_back({shaft(number).item(), "btnLevelUp", number - 1});
        // With a price of 1000, a share of 20 allows level-ups below 50, a share of 1 those below
        // 1000.
        const BigNumber limit = ClickerCalculation::division(shaft(nextShaft).getUnlockPrice(), share);
        const auto isWanted = [&](const Row& row) {
            // The price is read anew on each call, as every level bought changes it. A level below
            // 3 means that one of the first two level-ups is still to come.
            const BigNumber price = row.item.getLevelUpPrice(1);
            return canPay(price) &&
                   (MineBooks::levelOf(row.item) < 3 || ClickerCalculation::isSmaller(price, limit));
        };
        // Leaving here keeps the view where it is when there is nothing to buy.
        if (std::ranges::none_of(rows, isWanted))
            return false;
        Steering::stopOn(*game, *shaft(2).mainCircle);
        game->wait(2);
        // One purchase can make the next one too dear, so the rows are tested again before each
        // tap. The loop also ends when the panel is gone or a check has failed, as it might
        // otherwise never end.
        while (std::ranges::any_of(rows, isWanted) && IdleLevelUp::sharedManager() && !HasFailure())
            for (const Row& row : rows)
                if (isWanted(row))
                    tapButton(*game, row.button, row.place);
        BoostsPlayer::tapOutside(*game);
        return true;
    }

    // -- chapters

    void followTheGuide() {
        start();
        EXPECT_EQ(game->screens(), Names{});
        ArrowPlayer stranger(*game);
        ASSERT_TRUE(stranger.followGuide());
        EXPECT_EQ(stranger.alertsSeen, 0);
    }

    void playTheFirstHalfHour() {
        const int since = Settings::getInt(SettingsKeys::kFirstPlayTime);
        constexpr int kLongestWait = 180;
        int nextShaft = 3;
        // `lastDeed` is the time of the last purchase or visit; the half hour itself counts from
        // the player's first play time.
        for (int lastDeed = Clock::now(); Clock::now() < since + kHour / 2 && !HasFailure();) {
            // After a long wait the player buys whatever he can, unless he has most of the next shaft's
            // price.
            const BigNumber price = shaft(nextShaft).getCurrentUnlockPrice();
            // He saves for 90 seconds after a deed, and also once he has two thirds of the price:
            // with a price of 900, from 600 on. Saving means a share of 20, otherwise 1.
            const bool saves =
                Clock::now() - lastDeed < kLongestWait / 2 ||
                canPay(ClickerCalculation::division(ClickerCalculation::multiplication(price, "2"), 3));
            if (canPay(price)) {
                open(nextShaft);
                hire(nextShaft++);
                lastDeed = Clock::now();
            } else if (invest(nextShaft, saves ? 20 : 1)) {
                lastDeed = Clock::now();
            }
            if (visitWhatIsNew())
                lastDeed = Clock::now();
            game->wait(5, 0.25f);
            // This is what "never stuck" means in numbers: no more than three minutes may pass
            // without a deed.
            ASSERT_LE(Clock::now() - lastDeed, kLongestWait) << "nothing to do before shaft " << nextShaft;
        }
        EXPECT_GT(nextShaft, 3);
    }

    // No network has an ad in the first seconds.
    void doubleTheNightWithTheOwnAd() {
        start(8 * kHour);
        // Tapped at once, without the ten seconds that comeBack waits for ads.
        game->tap("x2 Free");
        ASSERT_TRUE(PromoPlayer::watchAnyAd(*game));
        game->wait(1.5f);
        tapButton(*game, "btnCollect");
        if (JigsawPlayer::isOpen(*game))
            JigsawPlayer::close(*game);
        expectMine("after the own ad");
    }

    void openFiveShafts() {
        for (int number = 3; number <= 5 && !HasFailure(); ++number) {
            // The first half hour may already have opened some of these.
            if (shaft(number).level() > 0)
                continue;
            // If the price is still out of reach, the player stays away three hours at a time and
            // collects what was dug.
            while (!canPay(shaft(number).getCurrentUnlockPrice()) && !HasFailure())
                comeBack(3);
            open(number);
            hire(number);
            visitWhatIsNew();
        }
        invest(6, 20);
        visitWhatIsNew();
    }

    void breed() {
        // Breeding takes two creatures in the same shaft.
        if (shaft(2).miners.size() < 2)
            hire(2);
        Steering::stopOn(*game, *shaft(2).collectCircle);
        ASSERT_TRUE(BoostsPlayer::tapBreeding(*game, "btnBreed"));
        game->wait(2);
        album.add("breeding");
        comeBack(11);
        // The restart made new nodes and a new view, so the shaft has to be sought again.
        Steering::stopOn(*game, *shaft(2).collectCircle);
        ASSERT_TRUE(BoostsPlayer::tapBreeding(*game, "btnBreedPlace"));
        // The two parents and the young one.
        EXPECT_EQ(shaft(2).item().products.size(), 3u);
    }

    void runShortOfGems() {
        const int before = std::stoi(MainScreen::gems());
        tapButton(*game, "btnInstantCash");
        tapButton(*game, "btnBuy2");
        game->wait(1.5f);
        ASSERT_TRUE(PromoPlayer::earnFreeGems(*game));
        BoostsPlayer::tapOutside(*game);
        // The purchase that he couldn't pay must take nothing: with 12 gems before, the videos
        // leave 20.
        EXPECT_EQ(std::stoi(MainScreen::gems()), before + 8);
    }

    // -- the features

    // Returns whether the game had opened a new feature.
    bool visitWhatIsNew() {
        const auto isOpened = [this](const Tour::Visit& next) { return !named(*game, next.button).empty(); };
        // A feature counts as opened as soon as its button can be found in the scene.
        const auto next = std::ranges::find_if(toVisit, isOpened);
        if (next == toVisit.end() || HasFailure())
            return false;
        // The visit is read from the list while it is played, so it is erased only afterwards. The
        // call below then looks for further features until none is open or a check fails.
        visit(*next);
        toVisit.erase(next);
        visitWhatIsNew();
        return true;
    }

    void visit(const Tour::Visit& visit) {
        SCOPED_TRACE(visit.name);
        game->wait(2);
        Audio::record(true);
        visit.play(*game);
        game->wait(3);
        expectMine("afterwards");

        Names music = Audio::recorded();
        std::erase_if(music, [](const std::string& call) { return !call.starts_with("music "); });
        const std::string mine = "music " + GameApplication::getBackSound();
        // A feature with its own music must start the mine's music again exactly once, as the last
        // call. For one without, the two checks together allow no music call at all.
        EXPECT_EQ(std::ranges::count(music, mine), visit.hasOwnMusic ? 1 : 0);
        EXPECT_TRUE(music.empty() || music.back() == mine);
        EXPECT_EQ(Audio::loopingEffectCount(), 0);
    }

    const TemporaryFolder folder;
    Album album;
    std::vector<Tour::Visit> toVisit = Tour::visits();
    // Declared last and so destroyed first, because the Session refers to the album and plays in
    // the folder.
    std::optional<Session> game;
};

} // namespace

TEST_F(OneLife, MeetsEveryFeatureAndIsNeverStuck) {
    // A chapter that fails fatally ends the test, since the next one would start from a state it
    // can't use.
    ASSERT_NO_FATAL_FAILURE(followTheGuide());
    ASSERT_NO_FATAL_FAILURE(playTheFirstHalfHour());
    ASSERT_NO_FATAL_FAILURE(doubleTheNightWithTheOwnAd());
    ASSERT_NO_FATAL_FAILURE(openFiveShafts());
    ASSERT_NO_FATAL_FAILURE(breed());
    album.add("mine");
    ASSERT_NO_FATAL_FAILURE(runShortOfGems());
    ASSERT_NO_FATAL_FAILURE(comeBack(24));

    // The message is built only when the check fails, so front() is not called on an empty list.
    EXPECT_TRUE(toVisit.empty()) << toVisit.front().name;
    for (const char* screen :
         {"AdViewPanel", "BoostPanel", "BoostPanel100x", "ElevatorAssistantPanel", "InstantCashPanel",
          "JackpotPanel", "OwnAdPanel", "GoalList", "DailyTaskPanel", "PGBoard", "RewardCollectPanel",
          "FightWinLoose", "JumpGameOver", "QuitPromoPanel"})
        EXPECT_TRUE(album.has(screen)) << screen;
    EXPECT_GT(game->app.userInfo->level, 1) << "the first battle was won";

    // Gems held must equal gems earned less gems spent over all the runs.
    const Ledger::Entries& book = ResourceEventsManager::getInstance()->gems.entries();
    EXPECT_EQ(std::stoi(book.at("totalBucksEarn")) - std::stoi(book.at("totalBucksSpend")),
              std::stoi(MainScreen::gems()))
        << "gems came or went without a source";
}
