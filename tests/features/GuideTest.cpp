// The guided goals, played by somebody who only follows arrows. With PICTURES=folder in the environment the
// tests leave a picture of each goal.

#include "core/SettingsKeys.h"
#include "data/Goal.h"
#include "data/RewardQueue.h"
#include "engine/draw/Snapshot.h"
#include "engine/nodes/ScrollView.h"
#include "engine/system/Files.h"
#include "features/goals/SpeakerPanel.h"
#include "mine/builder/GuideArrow.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/IdleProduct.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/Cart.h"
#include "mine/surface/TopCell.h"
#include "support/ArrowPlayer.h"
#include "support/BattlePlayer.h"
#include "support/JigsawPlayer.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"
#include "support/TestWindows.h"
#include "ui/PathArrows.h"
#include "upgrades/rewards/OfflineEarning.h"

#include <cstdlib>
#include <random>
#include <set>

namespace {

using namespace MainScreen;

// The limit for a whole guide, in seconds of the game and not of the test.
constexpr int kMostSeconds = 5 * 60;

// 24 gems at the start, 20 for two shafts, and the rewards of the goals, less the price of two creatures.
std::string gemsAtTheEnd() {
    return std::to_string(44 + amountOf(3, content("SELECT goal_reward FROM goal_info WHERE goal_guide=1")) -
                          creaturePrice(2808) - creaturePrice(2317));
}

// Zero means that the guide has come to its end. Otherwise the first goal of the list is the
// present one.
int guidedId() {
    const GoalData::List& goals = Goal::sharedManager()->guidedGoals;
    return goals.empty() ? 0 : goals.front()->goalInfo->goalId;
}

// Shafts count from 1, the cells from 0.
ProductionCell& shaft(int number) {
    return *ControlNode::sharedManager()->cells[number - 1];
}

// True while a goal about carrying coins is open and the shaft, the elevator or the cart is still
// busy, so that there may be nothing to tap. A guided goal must exist, because front() is read
// without a check.
bool waitsForCoins() {
    const int type = Goal::sharedManager()->guidedGoals.front()->goalInfo->goalType;
    return (type == Goal::MinerDelivered || type == Goal::LoadUnloaded) &&
           (!shaft(1).waitsForTap() || !Elevator::sharedManager()->waitsForTap() ||
            !TopCell::sharedManager()->cart->waitsForTap());
}

void leavePicture(const std::string& name) {
    if (const char* const folder = std::getenv("PICTURES"))
        saveSnapshot(
            {Weak<Node>(Screen::scene()).lock()}, Screen::size().width, Screen::size().height, name,
            [=](const std::string& path) { EXPECT_TRUE(Files::copy(path, folder + ("/" + name) + ".png")); });
}

struct Newcomer : WholeGame {
    // The body runs after the members are initialised and already uses the step of this class. The
    // 0.15 seconds therefore count as played, while steps made in the base constructor do not.
    explicit Newcomer(GameSetup setup = {}) : WholeGame(withGoals(setup)) { run(0.15f); }

    static GameSetup withGoals(GameSetup setup) {
        setup.hasOpenGoals = true;
        return setup;
    }

    // Keeps the sum of game time by which follow measures its limits.
    void step(float seconds = Engine::kNominalFrame) override {
        played += seconds;
        WholeGame::step(seconds);
    }

    // Follows the arrows until no guided goal is left, or `isEnough` returns true.
    void follow(const std::function<bool()>& isEnough = [] { return false; }) {
        ArrowPlayer player(*this);
        float lastHelp = played;
        for (int goal = 0; guidedId() != 0 && !isEnough();) {
            ASSERT_LT(played, kMostSeconds) << "stuck at goal " << guidedId();
            // True in the first round and whenever the goal has changed since the last one. The
            // 1000 in the picture's name keeps the seconds at four digits, so that the names sort
            // in the order of play.
            if (std::exchange(goal, guidedId()) != guidedId())
                leavePicture(std::to_string(static_cast<int>(Screen::size().width)) + "-" +
                             std::to_string(1000 + static_cast<int>(played)) + "-goal-" +
                             std::to_string(goal));
            // Asked before play, which may finish the last goal and leave waitsForCoins no goal to
            // look at.
            const bool isExcused = waitsForCoins();
            if (player.play() || isExcused)
                lastHelp = played;
            // A wait for coins is excused. Otherwise the player may be without an arrow for at
            // most 1.2 seconds.
            ASSERT_LT(played - lastHelp, 1.2f) << "no arrow for goal " << guidedId();
            ASSERT_LE(arrowsInMine(), 1) << "at goal " << guidedId();
        }
        // An alert would mean that the guide led the player into something that he could not do.
        EXPECT_EQ(player.alertsSeen, 0);
        player.letGo();
    }
    void followTo(int goalId) {
        follow([=] { return guidedId() == goalId; });
        // follow also stops when the guide is over, so the goal has to be checked.
        ASSERT_EQ(guidedId(), goalId);
    }

    static int arrowsInMine() {
        return std::ranges::count_if(
            ControlNode::sharedManager()->scrollView->content().children(),
            [](const auto& node) { return !!dynamic_cast<GuideArrow*>(node.get()); });
    }

    void expectEnd() {
        EXPECT_EQ(guidedId(), 0);
        EXPECT_EQ(named(*this, "btnGoal").size(), 1u);
        EXPECT_TRUE(all<BouncingArrow>().empty() && all<PathArrows>().empty());
    }

    float played = 0;
};

// One guided goal is left, the second shaft's creature. Battles and jigsaw have their buttons.
GameSetup atLastGoal() {
    // Deleting the row of goal 12 opens that goal again, while the prepared save keeps the others
    // done. The later statements build on that save and have to come after it.
    return {.saveSql = preparedSave("running") + openShafts(3, 3) + level(3002, 1) +
                       "DELETE FROM my_goal WHERE goal_id=12;",
            .adsReady = true};
}

} // namespace

// The parameter is an index into kTestWindows.
class GuideInWindow : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(Guide, GuideInWindow, testing::Range(0, 3));

TEST_P(GuideInWindow, LeadsAStrangerThroughItsGoalsWithoutAShortageOrAWait) {
    const TestWindow& window = kTestWindows[GetParam()];
    Newcomer game({.window = window.size, .safeArea = window.safeArea});
    EXPECT_TRUE(named(game, "btnGoal").empty());
    game.follow();
    game.expectEnd();
    EXPECT_EQ(gems(), gemsAtTheEnd());
    // Puts the length of the guide into the test report, where a change can be followed.
    RecordProperty("seconds", static_cast<int>(game.played));
}

using Setting = std::pair<std::string, std::string>;
// The parameter is one remote setting. Its key also becomes the test's name, so the keys have to
// be unique and made of letters, digits and underscores.
class GuideWithSetting : public testing::TestWithParam<Setting> {};
INSTANTIATE_TEST_SUITE_P(Guide, GuideWithSetting,
                         testing::Values(Setting{"isGoalSpeakerEnable", "0"}, Setting{"cartPreview", "0"},
                                         Setting{"isTutorialFast", "1"}, Setting{"isUnlockPanelOpen", "0"},
                                         Setting{"IdleButtonInGameNode", "2"}),
                         [](const auto& setting) { return setting.param.first; });

TEST_P(GuideWithSetting, GetsHimThroughToo) {
    Newcomer game({.remote = {GetParam()}});
    game.follow();
    game.expectEnd();
    EXPECT_EQ(gems(), gemsAtTheEnd());
}

// Nothing is saved at the end of a run, so ending one is as good as a kill. GUIDE_SEED chooses other moments.
TEST(Guide, GoesOnAfterKillsAndPaysEachRewardOnce) {
    // The folder outlives the games, so each run goes on from the save that the one before has
    // left.
    const TemporaryFolder folder;
    // The fixed seed makes a failing row of moments repeatable.
    std::mt19937 chance(std::getenv("GUIDE_SEED") ? std::atoi(std::getenv("GUIDE_SEED")) : 1);
    const auto bought = [] {
        return saved("SELECT sum(item_my_level), (SELECT count(*) FROM my_product) FROM idle_my_item");
    };
    for (int run = 0; run < 60 && !HasFailure(); ++run) {
        Newcomer game({.folder = folder.path});
        const float end = std::uniform_real_distribution(1.f, 25.f)(chance);
        // A run ends at its random moment or right after a purchase, when the price is paid and
        // the goal may not have been. The state before is read once, as the lambda is made.
        game.follow([&, before = bought()] { return game.played > end || bought() != before; });
        if (guidedId() == 0) {
            // A reward paid twice or lost in one of the runs would show in this sum.
            game.expectEnd();
            EXPECT_EQ(gems(), gemsAtTheEnd());
            return;
        }
    }
    FAIL() << "the guide does not come to its end";
}

TEST(Guide, LeadsBackFromDetours) {
    Newcomer game;
    game.followTo(3);
    Steering::stopOn(game, *shaft(2).mainCircle);
    // The five seconds at the other shaft use up the cash, so the guide has to go on with a player
    // who has nothing.
    game.run(5);
    ASSERT_EQ(cash(), "0");

    // The player collects by hand once more, so that the elevator would find nothing.
    game.followTo(4);
    Steering::stopOn(game, *shaft(1).collectCircle);
    game.run(4);
    ASSERT_TRUE(ClickerCalculation::isNumberZero(shaft(1).boxAmount()));
    const auto arrows = game.all<BouncingArrow>();
    ASSERT_EQ(arrows.size(), 1u);
    // The arrow must send the player back to the miner, within 150 to either side, because the
    // emptied box gives the elevator nothing to fetch.
    EXPECT_NEAR(Bench::middle(*arrows[0]).x, shaft(1).miners[0]->minerNode->toWindow({}).x, 150);

    // An empty ride counts, and leaves the cart nothing to fetch.
    game.tap(*Elevator::sharedManager());
    // A place far down in the fifth shaft, made up so that the builder stands well away from the
    // next goal.
    const auto farBelow = shaft(5).add(Node::create());
    farBelow->setX(320);
    Steering::stopOn(game, *farBelow);
    game.run(8);
    ASSERT_EQ(guidedId(), 5);
    game.follow();
    game.expectEnd();
    EXPECT_EQ(gems(), gemsAtTheEnd());
}

TEST(Guide, LeadsToTheSleepingCreatureAlsoPastAnElevatorThatRunsByItself) {
    Newcomer game;
    game.followTo(4);
    Steering::stopOn(game, *shaft(1).collectCircle);
    game.run(4);
    TopCell::sharedManager()->btnCallbackStorage(nullptr);
    game.run(1);
    // Makes sure of the starting point: the elevator rides by itself, but the creature in the
    // first shaft still waits for a tap.
    ASSERT_TRUE(Elevator::sharedManager()->isAutomatic() && shaft(1).waitsForTap());
    game.follow();
    game.expectEnd();
}

TEST(Guide, PaysWhatAnOlderSaveHasDoneAndLeadsThroughTheRest) {
    const TemporaryFolder folder;
    {
        // The block ends this game before the next one opens the same folder.
        WholeGame before(
            {.saveSql = openShafts(4, 5) + level(1001, 12) + level(2001, 12) + wallets("50000", 0),
             .folder = folder.path,
             .hasOpenGoals = true});
        for (const int number : {1, 2, 3, 4})
            giveCreature(before, number, std::array{2808, 2317, 2338, 2357}[number - 1]);
        MapData::setCompleteMapDataToBattle(4);
    }
    // The goals that the save above has already fulfilled, in rising order, because they are
    // compared with a sorted list.
    const std::string done = "1,2,3,7,8,11,12,13,14,103,104,211,212,504,601";
    const std::string rewards = content("SELECT goal_reward FROM goal_info WHERE goal_id IN (" + done + ")");
    // The first start pays for the finished goals. The second must find the same sums, so nothing
    // is paid again, and then plays the rest.
    for (const bool isFirstStart : {true, false}) {
        Newcomer game({.folder = folder.path});
        EXPECT_EQ(saved("SELECT group_concat(goal_id) FROM (SELECT goal_id FROM my_goal"
                        " WHERE goal_status=3 ORDER BY 1)"),
                  done);
        // The save had no gems and 50000 cash, so the rest comes from the rewards, where 3 selects
        // the gems and 1 the cash.
        EXPECT_EQ(gems() + " " + cash(),
                  std::to_string(amountOf(3, rewards)) + " " + std::to_string(50000 + amountOf(1, rewards)));
        if (isFirstStart)
            continue;
        game.follow();
        game.expectEnd();
    }
}

TEST(Guide, TakesACreatureThatWasWonForABoughtOne) {
    for (const bool isJigsaws : {true, false}) {
        SCOPED_TRACE(isJigsaws ? "of the jigsaw" : "of a message");
        Newcomer game(atLastGoal());
        ASSERT_EQ(guidedId(), 12);
        if (isJigsaws) {
            JigsawPlayer::winCreature(game);
        } else {
            RewardQueue::addRewardInGacha(RewardQueue::kCreature, 2866);
            GameHud::loadStorePanel(PanelId::kQueuedRewards);
            JigsawPlayer::collect(game);
        }
        // The won creature moves into the second shaft and fulfils the last goal without a
        // purchase.
        ASSERT_EQ(shaft(2).miners.size(), 1u);
        game.expectEnd();
    }
}

TEST(Guide, IsBackWithTheMineAfterALookAtAMap) {
    Newcomer game(atLastGoal());
    BattlePlayer player(game);
    // The arrow must go while a map is open and come back exactly once, without a second one left
    // over from the first map.
    for (const int campaign : {MapData::kFirstCampaign, MapData::kSecondCampaign}) {
        player.openMap(campaign);
        EXPECT_TRUE(game.all<BouncingArrow>().empty()) << campaign;
        player.closeMap();
        EXPECT_EQ(game.all<BouncingArrow>().size(), 1u) << campaign;
    }
}

TEST(Guide, StartsLateEnoughToLeaveThePlayerHisOfflineEarnings) {
    Newcomer game({.saveSql = preparedSave("running") + "DELETE FROM my_goal WHERE goal_id=10;",
                   .settings = {{SettingsKeys::kLastSeen, "1"}}});
    // Goal 10 is open again because its row is gone, yet the offline earnings must still be
    // offered.
    EXPECT_EQ(guidedId(), 10);
    EXPECT_EQ(game.all<OfflineEarning>().size(), 1u);
}

TEST(Guide, KeepsItsArrowsWhileTheBuilderWalksAndThePathAtHisFeet) {
    Newcomer game;
    // The finger stays down, pulled 200 below its start, so that the builder walks through all the
    // frames.
    game.press(Steering::home());
    game.move(Steering::home() + Vec2{0, -200});
    // The weak pointer would become empty if the arrow were replaced, which the loop would notice.
    const Weak<BouncingArrow> arrow = game.all<BouncingArrow>().at(0);
    // Sets keep distinct values. An arrow or path that was started afresh in each frame would show
    // only a few places and shades.
    std::set<float> places, flashes;
    for (int frame = 0; frame < 60; ++frame) {
        game.step();
        ASSERT_TRUE(arrow && arrow->isRunning());
        places.insert(arrow->position().y);
        flashes.insert(game.all<PathArrows>().at(0)->color().blue);
    }
    EXPECT_GT(places.size(), 10u);
    EXPECT_GT(flashes.size(), 5u);
    // The last arrow of the path has to move along with the builder.
    EXPECT_EQ(named(game, "pathArrow").back()->position(), Steering::builder().position());
}

TEST(Guide, SpeaksOnceAndTheTapThatEndsItRunsNoSpot) {
    Newcomer game({.remote = {{"isGoalSpeakerEnable", "0"}}});
    game.app.deviceUuid = "device";
    ASSERT_EQ(game.all<SpeakerPanel>().size(), 1u);
    EXPECT_TRUE(game.all<BouncingArrow>().empty());
    EXPECT_FALSE(game.label("SWIPE TO MOVE"));
    // The builder stands on the first shaft's circle, where a tap that also reached the game would
    // spend cash. The unchanged 20010 below shows that none did.
    Steering::builder().setPosition(shaft(1).mainCircle->toNode(*Steering::builder().parent(), {}));
    // The second tap comes after the speaker may have ended, and must not report the welcome
    // again.
    for (int tap = 0; tap < 2; ++tap)
        game.tap(Steering::home());
    game.run(2);
    EXPECT_TRUE(game.all<SpeakerPanel>().empty());
    EXPECT_TRUE(game.label("SWIPE TO MOVE"));
    EXPECT_EQ(game.all<BouncingArrow>().size(), 1u);
    EXPECT_EQ(cash(), "20010");
    EXPECT_EQ(std::ranges::count_if(game.web.requests(),
                                    [](const auto& url) { return url.find("WelcomeOkTap") != url.npos; }),
              1);
}
