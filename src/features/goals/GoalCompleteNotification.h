#pragma once

#include "data/GoalData.h"
#include "ui/StorePanel.h"

#include <memory>

// A banner that slides in beside the goal button, shows a completed goal with its reward, slides out and
// removes itself. It takes no touches. Nothing in the game opens it.
class GoalCompleteNotification : public StorePanel {
public:
    static std::shared_ptr<GoalCompleteNotification> create(GoalData::Pointer goal) {
        return makeNode<GoalCompleteNotification>(std::move(goal));
    }
    // The latest banner; null once it has gone.
    static GoalCompleteNotification* sharedManager();
    // False without the banner's picture.
    bool init(GoalData::Pointer goal);

    // Slides out, and comes back with this goal.
    void loadNewNotification(GoalData::Pointer goal);

private:
    void loadNotification();
    void loadGoal();
    void removeAnimation();

    GoalData::Pointer goal;
};
