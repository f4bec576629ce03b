#pragma once

#include "data/GoalData.h"

// Which goals the goal list shows, and where their Go buttons lead.
namespace GoalListRules {

// For each type, the goal with the lowest level. Goals above the player's level are left out, except the
// first of `active`.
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
