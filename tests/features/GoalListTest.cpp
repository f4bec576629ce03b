/*
 * Checks the goals from their texts and rules up to the button and the list on the main screen.
 * The texts and rules are tried on goals that invent makes up in memory. The screen tests start as
 * a Veteran, for whom the guide is over, and press Go beside a goal's text. They then look at the
 * arrows, at the marker on the goal button, at the gems and at the saved goals.
 */
#include "features/goals/GoalList.h"

#include "data/Goal.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBUserInfo.h"
#include "features/goals/GoalCompleteNotification.h"
#include "features/goals/GoalHud.h"
#include "features/goals/GoalListRules.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "support/ArrowPlayer.h"
#include "support/MainScreen.h"
#include "support/PreparedSaves.h"
#include "ui/HudLayers.h"
#include "ui/ProductBody.h"
#include "upgrades/IdleLevelUp.h"

namespace {

using namespace MainScreen;
using GoalListRules::Go;

// The guide has finished, and two shafts are open.
struct Veteran : WholeGame {
    explicit Veteran(GameSetup setup = {}) : WholeGame(afterGuide(setup)) {
        giveCreature(*this, 2, 2317);
        run(0.2f);
    }

    // Static, because it runs before the base class is constructed.
    static GameSetup afterGuide(GameSetup setup) {
        // The caller's SQL comes last, so that a test can change or delete rows which the prepared
        // save has put there.
        setup.saveSql = preparedSave("running") + openShafts(2, 2) +
                        wallets("1" + std::string(30, '0'), 500) + setup.saveSql;
        setup.hasOpenGoals = true;
        return setup;
    }

    // Opens the list and presses the Go button beside this text.
    void go(const std::string& text) {
        if (all<GoalList>().empty())
            tapButton(*this, "btnGoal");
        TableView& table = *all<TableView>().at(0);
        // A row has its label only once the table has shown it, so the search scrolls on until the
        // text appears. 25 rows are enough, as shownGoals gives no longer list.
        for (int row = 0; !label(text) && row < 25; ++row)
            table.showCell(row);
        ASSERT_TRUE(label(text)) << text;
        const Node& row = *label(text)->parent();
        // Brings the found row into view, so that its button can be tapped.
        table.showCell(static_cast<TableCell*>(row.parent())->index);
        tap(look(row.childNamed("btnGo")->toWindow({})));
        step();
    }

    // The marker is the button's last child. Without a button there is no marker either.
    bool showsMarker() const {
        return !named(*this, "btnGoal").empty() && named(*this, "btnGoal")[0]->children().back()->isVisible();
    }
};

// The goal lives in memory, and nothing here writes it to the save. Its target of 7 is the number
// that the filled texts show.
GoalData::Pointer invent(int type, const std::string& key, int level = 1) {
    const auto goal = std::make_shared<GoalData>(GoalData{DBGoalInfo::create(), DBMyGoal::create()});
    goal->goalInfo->goalType = type;
    goal->goalInfo->goalKey = key;
    goal->goalInfo->goalLevel = level;
    goal->goalInfo->goalTarget = 7;
    goal->goalInfo->goalDescription = "Some goal";
    return goal;
}

int gemsOfGoal(int goalId) {
    return amountOf(3, content("SELECT goal_reward FROM goal_info WHERE goal_id=" + std::to_string(goalId)));
}

Rect inWindow(const Node& node) {
    // A bounding box is given in the parent's coordinates, hence the parent's transform and not
    // the node's own.
    return node.parent()->windowTransform().apply(node.boundingBox());
}

} // namespace

TEST(GoalTexts, AreFilledByTheGoalsType) {
    WholeGame game;
    // A text is filled only if type, key and places fit together. A pair of creatures needs two
    // places, so "%@ alone" stays as it is, and so does a text with two places for a single
    // creature. An empty key fills nothing, and the last type gives no text at all.
    const struct {
        int type;
        const char *key, *text;
        std::string filled;
    } cases[] = {
        {2003, "3001", "%@: %d, a mine for derudis", "Habitat: 7, a Habitat for Derudis"},
        {2001, "3001", "%@ %d", "Habitat %d"},
        {2004, "1001", "%@ %d", "Storage 7"},
        {511, "15", "Win %@", "Win 15"},
        {504, "15", "Start %@", "Start %@"},
        {1006, "2317,5", "Feed %@", "Feed " + creatureName(2317)},
        {1006, "", "Feed %@", "Feed %@"},
        {8, "2808,2317", "%@ and %@", creatureName(2808) + " and " + creatureName(2317)},
        {8, "2808,2317", "%@ alone", "%@ alone"},
        {1014, "2808", "%@ and %@", "%@ and %@"},
        {1016, "3,10", "%@ at %@", "3 at 10"},
        {1017, "0", "anything", ""},
    };
    for (const auto& [type, key, text, filled] : cases)
        EXPECT_EQ(Goal::getStringForGoal(*invent(type, key), text), filled) << type;
}

TEST(GoalListRules, ShowOneGoalOfEachTypeThatThePlayerIsReadyFor) {
    const GoalData::List active = {invent(1, "first", 9), invent(2, "too high", 6), invent(3, "a", 5),
                                   invent(3, "b", 5),     invent(4, "c", 5),        invent(4, "lower", 2)};
    // The first goal stays in spite of its level 9, while the second is left out at 6 for a player
    // of level 5. Of two goals of one type the lower level wins, 2 before 5, and of equal ones the
    // earlier.
    EXPECT_EQ(GoalListRules::shownGoals(active, 5), (GoalData::List{active[0], active[2], active[5]}));
    GoalData::List many;
    for (int type = 0; type < 30; ++type)
        many.push_back(invent(type, "0"));
    // Thirty types would give thirty goals, but the list stops at 25.
    EXPECT_EQ(GoalListRules::shownGoals(many, 1).size(), 25u);
}

TEST(GoalListRules, GoLeadsToWhatMustComeFirst) {
    WholeGame game({.saveSql = preparedSave("running") + // 2808 at level 2, and 2317 in the nursery
                               "INSERT INTO my_product (my_productid, productid, screenid, my_level)"
                               " SELECT 2, 2317, min(screenid), 0 FROM screens;"
                               "INSERT INTO my_fighter (my_productid, productid, fighter_level, ownership)"
                               " VALUES (2, 2317, 0, 1);"});
    // The guided text is the type and key of the goal that the player is led to first. Creature
    // 2808 can be fed at once, 2317 has to hatch first (1004) and 2338 has to be bought (1003). If
    // a pair lacks both a hatched and a bought one, the purchase comes first.
    const struct {
        int type;
        const char* key;
        Go::Kind kind;
        const char* guided;
    } cases[] = {
        {2004, "1001", Go::Close, "2004 1001"},
        {2006, "3001", Go::Close, ""},
        {2008, "0", Go::WatchVideo, ""},
        {33, "4", Go::Close, "31 4"},
        {1005, "2317", Go::Close, "1005 2317"},
        {1004, "2338", Go::Close, "1003 2338"},
        {1006, "2808,5", Go::Close, "1006 2808,5"},
        {1006, "2317,5", Go::Close, "1004 2317"},
        {1006, "2338,5", Go::Close, "1003 2338"},
        {1016, "3,5", Go::Close, "1006 2808,5"},
        {1016, "3,2", Go::Close, "1004 2317"},
        {1016, "3", Go::Close, ""},
        {8, "2808,2808", Go::Close, "8 2808,2808"},
        {8, "2808,2317", Go::AskToHatch, "1004 2317"},
        {1014, "2317,2338", Go::AskToBuy, "1003 2338"},
        {1014, "2808", Go::Stay, ""},
    };
    for (const auto& [type, key, kind, guided] : cases) {
        const Go go = GoalListRules::choose(invent(type, key));
        // Some choices lead nowhere, and then there is no guided goal to read.
        const auto* const info = go.guided ? go.guided->goalInfo.get() : nullptr;
        EXPECT_EQ(go.kind, kind) << type << " " << key;
        EXPECT_EQ(info ? std::to_string(info->goalType) + " " + info->goalKey : "", guided);
    }
}

TEST(GoalButton, ComesOnlyWhenNothingHidesIt) {
    // Without changes the button and its marker are there. The second case takes only the marker
    // away, the others the whole button; the last one does it by opening the guided goal 10 again.
    const struct {
        GameSetup setup;
        bool hasButton, hasMarker;
    } cases[] = {
        {{}, true, true},
        {{.remote = {{"isQuestArrowEnable", "1"}}}, true, false},
        {{.remote = {{"isGoalListEnable", "1"}}}, false, false},
        {{.settings = {{"isGoalListEnable", "false"}}}, false, false},
        {{.remote = {{"FightEnableLevel", "3003,1"}}}, false, false},
        {{.saveSql = "DELETE FROM my_goal WHERE goal_id=10"}, false, false},
    };
    for (const auto& [setup, hasButton, hasMarker] : cases) {
        Veteran game(setup);
        EXPECT_EQ(named(game, "btnGoal").size(), hasButton);
        EXPECT_EQ(game.showsMarker(), hasMarker);
    }
}

TEST(GoalList, GoLeadsToTheSpotAndTheMarkerReturnsWithTheReward) {
    Veteran game;
    game.go("Open Habitat number 3");
    EXPECT_TRUE(game.all<GoalList>().empty());
    EXPECT_FALSE(game.showsMarker());
    EXPECT_TRUE(ArrowPlayer(game).followGuide());
    // To the 500 gems of the start come 10 for the opened shaft and the goal's reward.
    EXPECT_EQ(gems(), std::to_string(510 + gemsOfGoal(103)));
    EXPECT_TRUE(game.showsMarker());
    EXPECT_TRUE(game.all<BouncingArrow>().empty());
}

TEST(GoalList, PointsAtTheBattleButtonOnlyWhereThereIsOne) {
    for (const char* isOn : {"0", "1"}) {
        Veteran game({.remote = {{"IsFightEnable", isOn}}});
        game.go("Win battle 1");
        // Without a battle button there must be no arrow, and with one exactly one, so the two
        // counts are equal.
        ASSERT_EQ(game.all<BouncingArrow>().size(), named(game, "btnBattle").size());
        game.run(0.25f);
        for (const Node* arrow : game.all<BouncingArrow>()) {
            // The arrow points with a spot 20 below its position.
            EXPECT_TRUE(named(game, "btnBattle")[0]->covers(arrow->position() - Vec2{0, 20}));
            EXPECT_FALSE(inWindow(*arrow).intersects(inWindow(*named(game, "btnGoal")[0])));
        }
        // Opening the list ends the guidance.
        tapButton(game, "btnGoal");
        EXPECT_TRUE(game.all<BouncingArrow>().empty());
    }
}

TEST(GoalButton, LeavesTheFreeGemsButtonItsPlace) {
    Veteran game({.remote = {{"isFreeGemsBtnOff", "0"}, {"FreeGemsEnableLevel", "3001,1"}}});
    EXPECT_FALSE(
        inWindow(*named(game, "btnGoal").at(0)).intersects(inWindow(*named(game, "btnFreeGems").at(0))));
}

TEST(GoalList, TheVideoGoalPaysForEachWholeVideo) {
    Veteran game({.adsReady = true});
    // The number is the count of whole videos so far. The closed one in the middle leaves it at 1,
    // so the gems must not change.
    for (const auto& [isWhole, videos] : {std::pair{true, 1}, {false, 1}, {true, 2}}) {
        game.go("Watch a video for gems");
        isWhole ? game.watchAd() : game.closeAd();
        game.run(0.2f);
        EXPECT_EQ(gems(), std::to_string(500 + videos * gemsOfGoal(701)));
    }
}

TEST(GoalList, AsksBeforeItLeadsToAMissingCreatureAndWritesNoSubstitute) {
    Veteran game;
    Goal& goals = *Goal::sharedManager();
    // The player has the first creature of the pair but not the second.
    goals.activeGoals = {invent(Goal::PairBred, "2808,2338")};
    const std::string rows = saved("SELECT * FROM my_goal");
    game.go("Some goal");
    ASSERT_TRUE(game.label("You don't have " + creatureName(2338) + " Derudi"));
    game.tap("Later");
    // Declining leaves no goal to be guided to, so the question can be asked again.
    EXPECT_TRUE(goals.currentGoal.empty());
    game.go("Some goal");
    game.tap("Buy Now");
    game.step();
    EXPECT_TRUE(game.all<GoalList>().empty());
    EXPECT_EQ(goals.guideTarget(), Goal::AtUpgradeButton);
    // The player is led by a goal that stands in for the chosen one, and this must not reach the
    // saved goals.
    EXPECT_EQ(saved("SELECT * FROM my_goal"), rows);

    goals.activeGoals.clear();
    tapButton(game, "btnGoal");
    EXPECT_TRUE(game.label("Do more battles to level up to get more Goals"));
}

TEST(GoalBanner, ComesBackForANewGoalAndThenGivesWayToTheMarker) {
    Veteran game;
    const GoalData::List& goals = Goal::sharedManager()->activeGoals;
    const auto banner = game.app.hud->add(GoalCompleteNotification::create(goals.front()), HudLayers::kPanel);
    game.run(3);
    EXPECT_FALSE(game.showsMarker());
    banner->loadNewNotification(goals.back());
    // The new goal starts the banner's time again: 3.9 seconds later it still stands, with the new
    // text alone, and after 5.4 it is gone.
    game.run(3.9f);
    EXPECT_TRUE(game.label("Watch a video for gems") && !game.label("Open Habitat number 3"));
    game.run(1.5f);
    EXPECT_FALSE(banner);
    EXPECT_TRUE(game.showsMarker());
}
