#pragma once

#include "engine/tree/Node.h"

class DBDailyTaskInfo;
class Label;
class Progress;

// Icon, text, gauge and count of a daily task, for `DailyTaskPanel` and `DailyTaskNotice`.
class TaskRow : public Node {
public:
    // Places count from the ground's left edge. All lengths are in the ground's own units.
    struct Look {
        float icon, gauge; // places of their middles
        float text, textRoom;
        float textOutline;
    };

    static Weak<TaskRow> addTo(Node& ground, const Look& look, const DBDailyTaskInfo& task, int steps);
    bool init(const Look& look, const DBDailyTaskInfo& task, int steps);

    void setCount(int steps);
    void fillGauge(int steps, float seconds);

private:
    std::string countText(int steps) const;
    float percentage(int steps) const;

    int target = 0;
    Weak<Progress> gauge;
    Weak<Label> countLabel;
};
