#pragma once

#include "engine/nodes/Label.h"

// Shrinks a label without a box until it is no wider than `room`; a text that fits has its full size.
inline void fitText(Label& label, float room) {
    const float width = label.contentSize().width;
    label.setScale(room > 0 && width > room ? room / width : 1);
}
