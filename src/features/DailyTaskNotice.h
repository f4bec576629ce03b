#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class Label;
class Progress;
struct DailyTaskDBData;

// The bar that slides in at the top of the HUD when a task of the daily event has advanced: it shows the
// task, counts the latest step, slides out and removes itself. It takes no touches.
class DailyTaskNotice : public Node {
public:
    // From now on the event's news bring it up. Further calls change nothing.
    static void listen();
    // Shows the task's progress as it is now. Nothing for an unknown task, or without a HUD.
    static void notifyDailyTaskCompleted(int taskId);

    static std::shared_ptr<DailyTaskNotice> create(const DailyTaskDBData& task) {
        return makeNode<DailyTaskNotice>(task);
    }
    // False without the bar's picture.
    bool init(const DailyTaskDBData& task);

private:
    void loadGauge(Node& bar);
    void play(float barHeight);
    std::string countText(int steps) const;
    float percentage(int steps) const;

    int stepsDone = 0;
    int target = 0;
    Weak<Progress> gauge;
    Weak<Label> countLabel;
};
