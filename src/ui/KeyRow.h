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
    // A key sets off from this slot, counted from 0, and flies to `target`, rests there a moment and is gone.
    // It belongs to the row's parent, at z 10, in whose coordinates `target` counts; so the row may be hidden
    // or moved right after the call. The slot keeps its key until `setKeys`.
    void sendKey(int slot, Vec2 target);

private:
    Vec2 slotPosition(int slot) const;

    std::string keyPicture;
    float slotWidth = 0;
    std::array<Weak<Sprite>, kSlots> keySprites;
};
