#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class TaskRow;
struct DailyTaskDBData;

// The bar that slides in at the top of the HUD when a task of the daily event has advanced: it shows the
// task, counts the latest step, slides out and removes itself. It takes no touches, and waits until a battle
// or minigame has closed.
class DailyTaskNotice : public Node {
public:
    // From now on a notice appears when a task advances. Further calls change nothing.
    static void listen();
    // Shows the task's latest progress, in the bar that the task has already or in a new one. Nothing for an
    // unknown task, or without a HUD.
    static void notifyDailyTaskCompleted(int taskId);

    static std::shared_ptr<DailyTaskNotice> create(const DailyTaskDBData& task) {
        return makeNode<DailyTaskNotice>(task);
    }
    // False without the bar's picture.
    bool init(const DailyTaskDBData& task);

private:
    void findPlaces(float barHeight);
    void slideIn();
    void countOn(int steps);
    std::shared_ptr<Action> showStep();
    std::shared_ptr<Action> leave() const;

    int taskId = 0;
    int stepsDone = 0;
    Vec2 shownPlace, hiddenPlace;
    Weak<TaskRow> row;
};
