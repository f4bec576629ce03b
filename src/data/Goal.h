#pragma once

#include "data/GoalData.h"

// The goals that lead the player through the game: their lists, their progress, and the one to which arrows
// guide him. The game tells `checkGoalCompletion` what the player did; screens hear of changes through
// `GoalListener`. `checkGoalCompletion` does nothing until `findAllGoal` has been called.
class Goal {
public:
    // What a goal asks for. The comments name the goal's key; where none is named, it is "0". The content may
    // hold further types, which never advance. A new type needs a place in `kCountedTypes`, or a rule of its
    // own in `isMeant`, and somebody who reports it with `checkGoalCompletion`; `kTargets` tells where the
    // guide points, GoalTexts.cpp how the goal's text is filled.
    enum Type {
        BattleStarted = 504,   // the battle's id
        BattleWon = 511,       // the battle's id
        ShaftUnlocked = 2001,  // the shaft's item id
        CreatureBought = 2002, // the shaft's item id; a creature that was won or bred counts too
        ShaftLevelUp = 2003,   // the shaft's item id
        SurfaceLevelUp = 2004, // item id of storage or warehouse; the amount is the new level
        AllLevelUpOpened = 2005,
        MinerDelivered = 2006, // the shaft's item id
        LoadUnloaded = 2007,   // item id of the storage for the elevator, of the warehouse for the cart
        BuilderCollected = 2009,
        BuilderDelivered = 2010,

        // Playing this title never reports these; they are reported only when an old save is taken over.
        CreaturePair = 8, // two creatures' ids, in either order
        FarmBuilt = 31,
        FoodGrown = 33,
        DecorPlaced = 36,   // the decor's id
        FoodHarvested = 44, // two parts, the second a farm's id
        PlayerLevel = 101,  // one report completes all such goals up to the player's level
        BattleFought = 512,
        HabitatBuilt = 1001,     // the habitat's id
        HabitatRaised = 1002,    // the habitat's id
        EggBought = 1003,        // the creature's id
        EggHatched = 1004,       // the creature's id
        CreaturePlaced = 1005,   // the creature's id
        CreatureFed = 1006,      // "creature,level"
        PairBred = 1014,         // two creatures' ids
        CreaturesAtLevel = 1016, // "count,level"
        MarketVisited = 1017,
        VideoWatched = 2008, // stays open: the goal list pays for each video
    };

    // Where the guide points.
    enum Target {
        NoTarget = 0,
        AtUpgradeButton = 1,
        AtBattleButton = 43,
        AtMiner = 2001,
        AtCarrier = 2005, // elevator or cart
        ToShaft = 2011,
        ToSurfaceUpgrade = 2012,
        ToCollectSpot = 2016,
        ToDeliverSpot = 2017,

        // For screens that this title does not have; the guide draws nothing.
        AtHabitat = 33,
        AtNursery = 35,
        AtCreature = 37,
        AtDecor = 44,
        AtFarm = 204,
        AtBreeding = 301,
    };

    // In the settings; false hides the goal button for good.
    static constexpr char kIsListEnabledKey[] = "isGoalListEnable";

    // Lives for the whole run.
    static Goal* sharedManager();
    // Forgets what has been read from the save: all lists are empty again.
    static void unload();

    // -- lists and progress

    // Fills `allGoals`, once.
    void loadAllGoals();
    // Starts the goals: pays those that are fulfilled without having been reported, and shows the rest.
    void findGoal();
    // For a save that has lost its goals: each goal that may have been paid counts as paid.
    void countAsPaid();
    // Sorts `allGoals` into the other lists and ends the guidance; with `show` the guidance begins anew,
    // for the first guided goal.
    void findAllGoal(bool show);
    // Advances the first active goal of that type and key. A goal that is reached rebuilds all lists but
    // `allGoals`, so a loop that calls this must run over a copy of its list.
    void checkGoalCompletion(int type, const std::string& key, int amount, bool refresh, bool show);
    static bool isGoalFightType(const GoalData& goal);
    static bool isGoalIdleType(const GoalData& goal);
    // Fills "%@" and "%d" in `text`, a goal's description or speech that is translated already.
    static std::string getStringForGoal(const GoalData& goal, const std::string& text);

    // -- guidance

    // Whether the player is still new enough to be guided.
    static bool willGoalTutorialShow();
    void loadGoalAssistence(GoalData::Pointer goal);
    // Ends the guidance; without `force`, only if the player chose the goal in the goal list.
    void removeGoalAssistence(bool force);
    // A `Target`, or the number that a window has set.
    int guideTarget() const { return target; }
    // Chooses the target of the current goal anew and has the guide point at it.
    void goalFullStep();
    // For a window with an arrow of its own: the guide points nowhere until the next `goalFullStep`.
    void letWindowGuide(int windowTarget);
    // Has the guide point at the present target.
    void setAnimation();

    // All in the content's order.
    GoalData::List allGoals;
    GoalData::List activeGoals;
    GoalData::List finishedGoals; // reached, and waiting for the rest of their group
    GoalData::List guidedGoals;   // active ones to which arrows may guide
    GoalData::List currentGoal;   // the one to which arrows guide, or empty

private:
    int target = NoTarget;
};
