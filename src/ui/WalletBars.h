#pragma once

#include "engine/tree/Node.h"

#include <string>

class ResourceBar;

// The cash bar and the gem bar in the top right corner of a panel, and the rewards that fly to them. The bars
// do not change before `fly` or `update` is called, so a panel can pay a reward at once and show it later.
// Resources are named as in reward lists: coins stand for the mine's cash.
class WalletBars : public Node {
public:
    struct Look {
        float scale;
        Vec2 cashShift, gemsShift; // from the panel's top right corner to the bar's
    };
    static constexpr Look kUsual{1.1f, {-10, -24}, {-10, -74}};

    // The bars lie at z 10 of the panel, their flights at z 100.
    static Weak<WalletBars> addTo(Node& panel, const Look& look = kUsual);
    // For a panel that deals in gems alone: the gem bar takes the upper place, and the cash bar is hidden.
    static Weak<WalletBars> addGemsTo(Node& panel, Vec2 shift = kUsual.cashShift);
    bool init(Size panelSize, const Look& look);

    // Ten icons fly from this point of the window onto the bar's icon. Cash is shown at once, gems count up
    // when they arrive. Other resources have no bar, and nothing happens.
    void fly(int resourceId, Vec2 from);
    // Calls `fly` for each entry of a reward list.
    void fly(const std::string& rewards, Vec2 from);
    // Where in the window the icon of this resource's bar is, for flights that the panel starts itself.
    Vec2 landing(int resourceId) const;
    // Shows what is held now: cash at once, gems by counting.
    void update(int resourceId);
    // Calls `update` for gems after this time.
    void updateGemsIn(float seconds);
    bool isCounterDue() const { return countsDue > 0; }

    Weak<ResourceBar> cashBar, gemsBar;

private:
    int shownGems = 0;
    int countsDue = 0;
};
