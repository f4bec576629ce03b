#pragma once

#include "data/News.h"
#include "engine/tree/Node.h"

class GoalAnimation;
class MenuItem;

// What the main screen shows of the goals: the guide while a goal is guided, and the button of the goal list
// with its marker. This node starts the goals and then follows their news. The HUD owns it for the whole run.
class GoalHud : public Node, public GoalListener {
public:
    // Adds a `GoalHud` to the application's `hud`, unless it has one. The goals start a moment later.
    static void addToHud();
    // Null before the first `addToHud`.
    static GoalHud* sharedManager();
    bool init();

    // -- the button

    // Shows or hides the button, as goals, settings and the mine's progress require. Does nothing before the
    // goals have started.
    void loadGoalListBtn();
    void loadGoalListBtnCallBack(MenuItem* sender);
    // The button's middle in the HUD, even while there is no button.
    static Vec2 getGoalListPosition();
    // The marker calls the player to the list; it is hidden while the guide has goals to show.
    void showQuestAnimation();
    void hideQuestAnimation();

    void goalListsRebuilt(bool show) override;
    void goalGroupPaid() override { showQuestAnimation(); }
    void guideWanted() override;
    void guidanceEnded() override;

private:
    void addButton();
    void moveButton();
    void loadQuestAnimation();

    bool hasStarted = false;
    Weak<GoalAnimation> guideOverlay;
    Weak<MenuItem> goalListButton;
    Weak<Node> questMarker;
};
