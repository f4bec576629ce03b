#pragma once

#include "engine/tree/Geometry.h"

class Node;

// One finger at one moment. A finger goes to the topmost drawn node first: children with z of 0 or more
// before their parent, those below 0 after it. Hidden nodes are asked too; nodes outside an ancestor's clip
// area are not.
struct Touch {
    int finger = 0;
    Vec2 location;         // window units, y up
    Vec2 previousLocation; // at this finger's last event
    Node* node = nullptr;  // whose listener is called

    Vec2 movement() const { return location - previousLocation; }
};

struct KeyEvent {
    static constexpr int kBack = 6;

    int code = 0;
    bool stopped = false; // set by a listener: those after it are not asked
};
