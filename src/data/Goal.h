#pragma once

#include "data/GoalData.h"

// The goals that lead the player through the game: their lists, their progress and which one is being guided.
// The game reports what the player did with `checkGoalCompletion`; what screens show of goals hangs on the
// news of `GoalListener`. The lists are empty, and reports find nothing, until `findAllGoal` has been called.
class Goal {
public:
    // What a goal asks for, and its key where that is not "0". The content may hold further types.
    enum Type {
        BattleStarted = 504,   // the battle's id
        BattleWon = 511,       // the battle's id
        ShaftUnlocked = 2001,  // the shaft's item id
        CreatureBought = 2002, // the shaft's item id
        ShaftLevelUp = 2003,   // the shaft's item id
        SurfaceLevelUp = 2004, // item id of storage or warehouse; the amount is the new level
        AllLevelUpOpened = 2005,
        MinerDelivered = 2006, // the shaft's item id
        LoadUnloaded = 2007,   // item id of the storage for the elevator, of the warehouse for the cart
        BuilderCollected = 2009,
        BuilderDelivered = 2010,

        // Nothing in this title reports these.
        CreaturePair = 8,  // two creatures' ids, in either order
        PlayerLevel = 101, // one report completes all of them up to the player's level
        BattleFought = 512,
        CreaturesAtLevel = 1016, // "count,level"
        VideoWatched = 2008,
    };

    // For the whole run.
    static Goal* sharedManager();
    // Forgets what has been read of the save: all lists are empty again.
    static void unload();

    // -- lists and progress

    // Fills `allGoals`, once.
    void loadAllGoals();
    // Sorts the goals into the other lists and ends the guidance; with `show` the listeners begin it anew.
    void findAllGoal(bool show);
    // Advances the first active goal of that type and key. A goal that is reached rebuilds the lists, so walk
    // a copy of them, or `allGoals`.
    void checkGoalCompletion(int type, const std::string& key, int amount, bool refresh, bool show);
    static bool isGoalFightType(const GoalData& goal);
    static bool isGoalIdleType(const GoalData& goal);

    // -- guidance

    // Whether the player is still new enough to be guided.
    static bool willGoalTutorialShow();
    void loadGoalAssistence(GoalData::Pointer goal);
    // Without `force` a goal that asks to stay guided does so.
    void removeGoalAssistence(bool force);
    // Ask the guide to choose its target while `guideTarget` is 0, and to point at it anew. The game has no
    // guide yet, so they do nothing.
    void goalFullStep() {}
    void setAnimation() {}

    // All in the content's order.
    GoalData::List allGoals;
    GoalData::List activeGoals;
    GoalData::List finishedGoals; // reached, and waiting for the rest of their group
    GoalData::List guidedGoals;   // active ones that may be guided; panels follow the first
    GoalData::List currentGoal;   // the one being guided, or empty
    int guideTarget = 0;          // where the guide points, 0 while it has not chosen
};
