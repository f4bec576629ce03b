#pragma once

#include "data/records/DBGoalInfo.h"
#include "data/records/DBMyGoal.h"

// One goal with the player's progress; `Goal` holds all goals. Goals form groups: a goal that reaches its
// target waits for the rest of its group, and the last one pays the rewards of all.
class GoalData {
public:
    using Pointer = std::shared_ptr<GoalData>;
    using List = std::vector<Pointer>;

    // The save gets a row for the goal if it has none.
    static Pointer create(int goalId);
    // A goal that stands for what the player must do before `goal`, so that the guide can point there. It has
    // no row in the save, and no list but `currentGoal` ever holds it.
    static Pointer createSubstitute(const GoalData& goal, int type, const std::string& key);

    bool isReached() const { return myGoal->goalCurrentStep >= goalInfo->goalTarget; }
    // The pieces of the goal's key; none, with one log line, when there are fewer than `needed`.
    std::vector<std::string> keyParts(std::size_t needed) const;
    // Writes a change of progress with all that follows from it. `refresh` is passed on to the wallets,
    // `show` to `Goal::findAllGoal` if the lists of goals have to be rebuilt.
    void updateGoal_Status(bool refresh, bool show);

    DBGoalInfo::Pointer goalInfo;
    DBMyGoal::Pointer myGoal; // null for a substitute

private:
    // The other goals of this goal's group.
    std::vector<GoalData*> matesIn(const List& goals) const;
};
