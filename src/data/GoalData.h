#pragma once

#include "data/records/DBGoalInfo.h"
#include "data/records/DBMyGoal.h"

// One goal with the player's progress; `Goal` holds them all. Goals form groups: those that reach their
// target wait, and the last one pays the rewards of all.
class GoalData {
public:
    using Pointer = std::shared_ptr<GoalData>;
    using List = std::vector<Pointer>;

    // The save gets a row for the goal if it has none.
    static Pointer create(int goalId);
    // What must come before `goal`, for the guide to point at. It is in no list and has no row.
    static Pointer createSubstitute(const GoalData& goal, int type, const std::string& key);

    bool isReached() const { return myGoal->goalCurrentStep >= goalInfo->goalTarget; }
    // The pieces of its key; none, with one log line, when there are fewer than `needed`.
    std::vector<std::string> keyParts(std::size_t needed) const;
    // Writes a change of progress with all that follows from it. `refresh` goes to the wallets, `show` to the
    // lists of `Goal`, which are rebuilt when the goal has been reached.
    void updateGoal_Status(bool refresh, bool show);

    DBGoalInfo::Pointer goalInfo;
    DBMyGoal::Pointer myGoal; // null for a substitute

private:
    // The others of its group.
    std::vector<GoalData*> matesIn(const List& goals) const;
};
