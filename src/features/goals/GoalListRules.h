#pragma once

#include "data/GoalData.h"

// Which goals the goal list shows, and where their Go buttons lead.
namespace GoalListRules {

// One goal for each type, in the order of `active`.
GoalData::List shownGoals(const GoalData::List& active, int playerLevel);

struct Go {
    enum Kind {
        Close, // and guide, if there is a goal
        Stay,
        WatchVideo,
        AskToBuy, // `guided` is for the creature that is lacking, and waits for the player's yes
        AskToHatch,
    };
    Kind kind = Close;
    GoalData::Pointer guided{}; // the goal itself, or a substitute for what must come first
};
Go choose(const GoalData::Pointer& goal);

} // namespace GoalListRules
