#pragma once

#include "engine/tree/Node.h"

// What the main screen shows of the goals. The HUD owns it for the whole run.
class GoalHud : public Node {
public:
    // Puts it on the application's `hud`, unless it is there already. The goals start a moment later.
    static void addToHud();
    // Null until then.
    static GoalHud* sharedManager();
};
