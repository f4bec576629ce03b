#pragma once

#include "data/Goal.h"
#include "support/MainScreen.h"

// For the windows that show the guide's arrow themselves.
namespace GuidedWindows {

// Replaces the guided goals by a single one, of this type and for this item of the mine.
inline void guide(int type, int itemId) {
    const auto goal = std::make_shared<GoalData>();
    goal->goalInfo = DBGoalInfo::create();
    goal->goalInfo->goalType = type;
    goal->goalInfo->goalKey = std::to_string(itemId);
    Goal::sharedManager()->guidedGoals = {goal};
}

inline std::vector<Node*> arrowsIn(const Bench& game, const Node* window) {
    std::vector<Node*> arrows = MainScreen::named(game, "arrowSprite");
    std::erase_if(arrows, [window](const Node* node) {
        while (node && node != window)
            node = node->parent();
        return !node;
    });
    return arrows;
}

} // namespace GuidedWindows
