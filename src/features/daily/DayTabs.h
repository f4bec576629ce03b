#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <vector>

class MenuItem;
struct DailyDBData;

// The days of the event as lanterns on a string, centred on the node; the running day's lantern is lit. Laid
// out in design points.
class DayTabs : public Node {
public:
    using Tapped = std::function<void(int dayId)>;

    static std::shared_ptr<DayTabs> create(Tapped tapped) { return makeNode<DayTabs>(std::move(tapped)); }
    bool init(Tapped tapped);

    void setMenuDayBtnSelected(int dayId);
    // Lights the running day's lantern, and the string up to the next one.
    void setMenuDayProgress();

private:
    struct Tab {
        int dayId;
        Weak<MenuItem> item;
        Weak<Node> selectionLine{}, litString{};
    };

    std::shared_ptr<MenuItem> createTab(const DailyDBData& day, bool isLast);

    std::vector<Tab> tabs;
    int selectedDayId = -1, litDayId = -1;
};
