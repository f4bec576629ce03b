#pragma once

#include "engine/nodes/Label.h"

#include <algorithm>

// Characters, not bytes, for texts that get a smaller font from some length on. In UTF-8 every character has
// exactly one byte that is no continuation byte.
inline std::size_t characterCount(const std::string& text) {
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

// Shrinks a label until it is no wider than `room`; a text that fits has its full size. The label must have
// no box.
inline void fitText(Label& label, float room) {
    const float width = label.contentSize().width;
    label.setScale(room > 0 && width > room ? room / width : 1);
}

// Wraps a label at the room's width. Shrinks it until its lines fit the room's height, but not below 40%.
inline void fitLines(Label& label, Size room) {
    constexpr float kStep = 0.05f, kSmallest = 0.4f;
    for (float scale = 1; scale > kSmallest; scale -= kStep) {
        label.setBox(room * (1 / scale));
        label.setScale(scale);
        if (label.textArea().height * scale <= room.height)
            return;
    }
}
