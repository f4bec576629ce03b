#include "features/goals/GoalHud.h"

#include "core/GameApplication.h"
#include "engine/tree/MakeNode.h"
#include "ui/HudLayers.h"

namespace {

Weak<GoalHud> current;

} // namespace

void GoalHud::addToHud() {
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (hud && !hud->hasChild(current))
        current = hud->add(makeNode<GoalHud>(), HudLayers::kPanel);
}

GoalHud* GoalHud::sharedManager() {
    return current;
}
