/*
 * Reports game events to the shared goal manager and checks which goals advance, close and pay. A
 * recorder keeps the news in order, while goal rows and the player's amounts are read from the
 * save. A goal is open at status 0 and closed at 3; one that is done before the rest of its group
 * waits at 2. Direct changes to goal rows are followed by Goal::unload(), so that the manager
 * reads them anew.
 */
#include "data/Goal.h"
#include "data/News.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>

namespace {

// Goals 1 and 2 share a type and key but not a group, while goals 4 to 6 form one group. Rewards
// are pairs of resource and amount, and goal 6 has two broken ones.
constexpr char kContent[] = R"sql(
    INSERT INTO goal_info (goal_id, goal_type, goal_key, goal_target, goal_group, goal_reward, goal_level,
                           goal_order, goal_guide, disable) VALUES
        (1, 2003, '3001', 20, 1, '0',                 1, 2, 1, 0),
        (2, 2003, '3001', 10, 2, '0',                 1, 1, 0, 0),
        (3, 2004, '2001',  5, 3, '0',                 5, 0, 1, 0),
        (4, 2001, '3001',  1, 4, '1,500;3,10;-1,20',  6, 0, 0, 0),
        (5, 2001, '3002',  1, 4, '4,70;3,2;2,2147483647', 6, 1, 0, 0),
        (6, 2001, '3003',  1, 4, '2,9;1,;a,b',        6, 2, 0, 0),
        (7, 2005, '0',     1, 7, '0',                 7, 0, 0, 0),
        (8, 2008, '0',     1, 8, '0',                 7, 1, 0, 0),
        (9,    8, '12,7',  2, 9, '0',                 7, 2, 0, 0),
        (10, 101, '0',     4, 10, '0',                1, 3, 0, 0),
        (11, 101, '0',     6, 11, '0',                1, 4, 0, 0),
        (12, 101, '0',     1, 12, '0',                2, 0, 0, 0),
        (13, 1016, '0,3',  2, 13, '0',                8, 1, 0, 0),
        (14, 1016, '1,3',  2, 14, '0',                8, 0, 0, 0),
        (15, 2003, '3001', 1, 15, '0',                0, 0, 1, 1);)sql";

constexpr char kWealth[] = "SELECT (SELECT amount FROM idle_resources WHERE resid=1001),"
                           " (SELECT amount FROM resources WHERE resid=3),"
                           " (SELECT amount FROM resources WHERE resid=2), experience FROM users";
constexpr char kGroup[] = "SELECT goal_status FROM my_goal WHERE goal_id IN (4,5,6)";

class Recorder : public Tracked, public GoalListener, public WalletListener, public GemListener {
public:
    void goalListsRebuilt(bool show) override { heard += show ? "shown " : "rebuilt "; }
    void goalGroupPaid() override { heard += "paid "; }
    // Notes the group's statuses at this moment, to show that the goals are closed before the
    // payment is announced.
    void amountsChanged() override { heard += "wallet(" + saved(kGroup) + ") "; }
    void addEvent(const std::string& event, const std::string& source, const std::string&,
                  int gems) override {
        heard += event + "/" + source + ":" + std::to_string(gems) + " ";
    }
    std::string heard;
};

class Goals : public testing::Test {
protected:
    // Builds the lists before the recorder listens, so this news is not recorded.
    void SetUp() override {
        goals.findAllGoal(false);
        News<GoalListener>::listen(recorder);
        News<WalletListener>::listen(recorder);
        News<GemListener>::listen(recorder);
    }
    std::string take() { return std::exchange(recorder->heard, ""); }
    static std::string ids(const GoalData::List& list) {
        std::string text;
        for (const auto& goal : list)
            text += std::to_string(goal->goalInfo->goalId) + " ";
        return text;
    }

    SmallGame game{kContent};
    Goal& goals = *Goal::sharedManager();
    std::shared_ptr<Recorder> recorder = std::make_shared<Recorder>();
};

} // namespace

TEST_F(Goals, ListsFollowStatusLevelAndSettings) {
    // Sorted by goal level, then by order: level 1 gives 2, 1, 10, 11. Goal 7 is left out until
    // the setting below changes.
    EXPECT_EQ(ids(goals.activeGoals), "2 1 10 11 12 3 4 5 6 8 9 14 13 ");

    game.changeSave("UPDATE my_goal SET goal_status = CASE goal_id WHEN 4 THEN 1 WHEN 5 THEN 2 ELSE 3 END"
                    " WHERE goal_id NOT IN (1,3,7)");
    game.remote["IdleButtonInGameNode"] = "2";
    Goal::unload();
    // Goal 3 has goal level 5, so it joins when the player reaches 5; above level 60 no goal is
    // guided.
    for (const auto& [level, guided] : {std::pair{4, "1 "}, {5, "1 3 "}, {60, "1 3 "}, {61, ""}}) {
        game.userInfo->level = level;
        goals.findAllGoal(false);
        EXPECT_EQ(ids(goals.guidedGoals), guided) << level;
    }
    EXPECT_EQ(ids(goals.activeGoals), "1 3 7 ");
    EXPECT_EQ(ids(goals.finishedGoals), "4 5 ");
    EXPECT_EQ(saved("SELECT count(*) FROM my_goal"), "14");
}

TEST_F(Goals, EachTypeAdvancesByItsRule) {
    // The reports build on each other. Goal 2 stops at its target 10 even when the largest int is
    // added to 8, and goal 1 with the same key waits until goal 2 is closed. SurfaceLevelUp
    // replaces the step (3, then 9) instead of adding to it, and a pair matches in either order.
    const struct {
        int type;
        const char* key;
        int amount;
        const char* progress; // id, step and status of each goal that the report changes
    } reports[] = {
        {Goal::ShaftLevelUp, "3001", 8, "2,8,0"},
        {Goal::ShaftLevelUp, "3002", 1, ""},
        {Goal::ShaftLevelUp, "3001", 2147483647, "2,10,3"},
        {Goal::ShaftLevelUp, "3001", 1, "1,1,0"},
        {Goal::SurfaceLevelUp, "2001", 3, "3,3,0"},
        {Goal::SurfaceLevelUp, "2001", 9, "3,9,3"},
        {Goal::VideoWatched, "0", 1, ""},
        {Goal::CreaturePair, "12", 1, ""},
        {Goal::CreaturePair, "7,12", 1, "9,1,0"},
        {Goal::PlayerLevel, "any", 1, "10,4,3;11,6,3"},
        {Goal::CreaturesAtLevel, "any", 1, "13,1,0"},
    };
    for (const auto& [type, key, amount, progress] : reports) {
        // Keeps a copy, so that EXCEPT leaves just the rows this report changed.
        game.changeSave("DROP TABLE IF EXISTS before; CREATE TABLE before AS SELECT * FROM my_goal");
        goals.checkGoalCompletion(type, key, amount, true, true);
        EXPECT_EQ(saved("SELECT goal_id, goal_current_step, goal_status"
                        " FROM (SELECT * FROM my_goal EXCEPT SELECT * FROM before)"),
                  progress)
            << type << " " << key << " " << amount;
    }
}

TEST_F(Goals, ALoweredTargetThatIsReachedPaysAtTheStart) {
    game.changeSave("UPDATE my_goal SET goal_current_step=10 WHERE goal_id IN (1, 2)");
    Goal::unload();
    goals.findGoal();
    EXPECT_EQ(saved("SELECT goal_id FROM my_goal WHERE goal_status=3"), "2");
}

TEST_F(Goals, TheLastOfAGroupPaysForAllOnce) {
    goals.checkGoalCompletion(Goal::ShaftUnlocked, "3002", 1, true, true);
    goals.checkGoalCompletion(Goal::ShaftUnlocked, "3003", 1, true, false);
    // Done goals wait while goal 4 is open, and nothing is paid yet.
    EXPECT_EQ(saved(kGroup), "0;2;2");
    EXPECT_EQ(saved(kWealth), "20010,24,0,0");
    EXPECT_EQ(take(), "shown rebuilt ");

    goals.checkGoalCompletion(Goal::ShaftUnlocked, "3001", 1, true, true);
    EXPECT_EQ(take(), "wallet(3;3;3) wallet(3;3;3) wallet(3;3;3) gaeBuckEarn/Goal:12 shown paid ");
    // A second update must not pay again. Cash is 20010 + 500 + 70, resource 3 is 24 + 10 + 2, and
    // resource 2 stops at the int maximum instead of overflowing by 9. The pair with -1 gives
    // experience.
    for (const auto& goal : goals.allGoals)
        goal->updateGoal_Status(true, true);
    EXPECT_EQ(saved(kWealth), "20580,36,2147483647,20");
    EXPECT_EQ(take(), "");

    goals.checkGoalCompletion(Goal::SurfaceLevelUp, "2001", 5, false, false);
    EXPECT_EQ(take(), "rebuilt ");
}

TEST_F(Goals, AGoalIsNotClosedWithoutItsPayment) {
    // Experience is written to users, so the trigger breaks the group's payment. The last goal
    // stays at 0 and no amount keeps a change.
    game.changeSave("CREATE TRIGGER full BEFORE UPDATE ON users BEGIN SELECT RAISE(FAIL, 'full'); END");
    for (const char* shaft : {"3001", "3002", "3003"})
        goals.checkGoalCompletion(Goal::ShaftUnlocked, shaft, 1, true, true);
    EXPECT_EQ(saved(kGroup), "2;2;0");
    EXPECT_EQ(saved(kWealth), "20010,24,0,0");
}

TEST_F(Goals, AGuidedGoalStaysUnlessItIsForcedAway) {
    const auto goal = goals.activeGoals.front();
    // Guide 1 holds the goal up to level 60, -1 holds it even at 61, and 0 does not hold it. The
    // full search afterwards drops a held goal too.
    const struct {
        int guide, level;
        bool stays;
    } cases[] = {{1, 60, true}, {1, 61, false}, {0, 1, false}, {-1, 61, true}};
    for (const auto& [guide, level, stays] : cases) {
        goal->goalInfo->goalGuide = guide;
        game.userInfo->level = level;
        goals.loadGoalAssistence(goal);
        goals.removeGoalAssistence(false);
        EXPECT_EQ(goals.currentGoal.size(), stays ? 1u : 0u) << guide << " " << level;
    }
    goals.findAllGoal(false);
    EXPECT_TRUE(goals.currentGoal.empty());
}
