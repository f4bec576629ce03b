#pragma once

#include "balljump/chests/Prizes.h"
#include "engine/nodes/Menu.h"
#include "ui/Layout.h"

#include <optional>

// A slot with a chest or a box: it pulses, opens, and then shows its prize. It takes taps even when its
// pictures are missing. Its panel decides what a tap does, and when each step comes.
class ChestSlot : public MenuItem {
public:
    struct Look {
        Folder folder;
        const char *slot, *emptiedSlot, *closed, *open;
        Size size;
        float pulse[2]; // the two scales of a beat
        float prizeScale;
        TextSpot prizeAmount;
    };

    // Adds a slot at `position`, in a menu of its own. Slots with a later `place` begin to pulse later.
    static Weak<ChestSlot> addTo(const Layout& layout, Node& parent, Vec2 position, const Look& look,
                                 int place);
    bool init(const Look& look, int place);

    // The slot stays hidden for `seconds`, then its chest turns round once.
    void appearAfter(float seconds);

    bool isClosed() const { return !prize; }
    // From now on the slot is not closed any more, though nothing shows yet.
    void assign(const Prize& value) { prize = value; }
    void openLid();
    const Prize& showPrize();

private:
    const Look* look = nullptr; // a constant of its panel
    Weak<Sprite> chest;
    std::optional<Prize> prize;
};
