#pragma once

#include "data/GoalData.h"

// Which goals the goal list shows, and where their Go buttons lead.
namespace GoalListRules {

// One goal for each type, in the order of `active`: among those that the player's level has reached, the goal
// with the lowest level.
GoalData::List shownGoals(const GoalData::List& active, int playerLevel);

struct Go {
    enum Kind {
        Close, // the list, and guide the player to `guided`, if it is set
        Stay,
        WatchVideo,
        AskToBuy, // a missing creature; if the player agrees, `guided` leads to it
        AskToHatch,
    };
    Kind kind = Close;
    GoalData::Pointer guided{}; // the goal itself, or one that stands for what must be done first
};
Go choose(const GoalData::Pointer& goal);

} // namespace GoalListRules
