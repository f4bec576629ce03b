#pragma once

#include "engine/nodes/Sprite.h"

#include <array>
#include <string>

// A plate with three slots that shows how many keys the player holds. Its owner scales and places it, and
// keeps the count.
class KeyRow : public Sprite {
public:
    static constexpr int kSlots = 3;
    static constexpr float kFlightSeconds = 0.75f;

    // With the key of the chest board.
    static std::shared_ptr<KeyRow> create(int keys);
    static std::shared_ptr<KeyRow> create(int keys, const std::string& keyFile);
    bool init(int keys, const std::string& keyFile);

    // Fills the slots from the left.
    void setKeys(int keys);
    // A key flies from this slot, counted from 0, to `target`, rests there for a moment and disappears. The
    // flying key is a child of the row's parent, and `target` is in that parent's coordinates, so the row may
    // be hidden or moved right after the call. The slot keeps its own key until `setKeys`.
    void sendKey(int slot, Vec2 target);

private:
    Vec2 slotPosition(int slot) const;

    std::string keyPicture;
    float slotWidth = 0;
    std::array<Weak<Sprite>, kSlots> keySprites;
};
