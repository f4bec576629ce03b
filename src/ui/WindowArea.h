#pragma once

#include "engine/tree/Node.h"
#include "engine/tree/Screen.h"

// The whole window, cut-outs included, in the units of a field that `StorePanel::addField` has made.
inline Rect windowIn(const Node& field) {
    const float unit = field.scale();
    const Rect safeArea = Screen::safeArea();
    return {-safeArea.x / unit, -safeArea.y / unit, Screen::size().width / unit,
            Screen::size().height / unit};
}
