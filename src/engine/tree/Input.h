#pragma once

#include "engine/tree/Geometry.h"

class Node;

// One finger at one moment. A touch is offered to the topmost drawn node first: to children with z of 0 or
// more before their parent, to those below 0 after it. Hidden nodes are asked too. A finger outside a node's
// clip area reaches none of the node's children.
struct Touch {
    int finger = 0;
    Vec2 location;         // window units, y up; a tap ends where it began, even if the finger rolls
    Vec2 previousLocation; // at this finger's last event
    Node* node = nullptr;  // whose listener is called
    // The finger presses nothing: it went too far for a tap, even if it has come back, or it has stopped
    // something that moved. For the latter, a listener sets this in its `began`.
    bool isDrag = false;

    Vec2 movement() const { return location - previousLocation; }
};

struct KeyEvent {
    static constexpr int kBack = 6;

    int code = 0;
    bool stopped = false; // set by a listener: the listeners after it are not asked
};

// Players tap twice, and in a rhythm. Taps that follow each other at about the same place are one run, and a
// run belongs to what lay under the finger when the run began: once a window (`TouchListener::isWindow`) has
// come or gone, the rest of the run reaches nobody.
namespace TapRuns {

// For a button that means something else after a tap, or makes room for another button: the rest of the run
// does nothing.
void end();
// For a window that is played by tapping: while it calls this in each frame, taps reach it even if a window
// has just come or gone.
void carryOn();
// For a window that comes up by itself while the finger plays: nothing takes a new touch until the player has
// seen it.
void rest();

} // namespace TapRuns
