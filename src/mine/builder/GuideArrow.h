#pragma once

#include "engine/tree/Node.h"

#include <memory>

class BuilderCircle;

// Holds a pointer of the guide at something in the mine. It stands in the mine's column, in front of the
// builder, who would otherwise hide it just as he arrives. It goes when that thing does; whoever made it may
// remove it earlier.
class GuideArrow : public Node {
public:
    // In the units of the circle, from its middle.
    struct Bounce {
        Vec2 tip;
        float scale, swing;
    };

    // It stands on `tip` of the thing and has the thing's units; `pointer` points at the arrow's own origin.
    static Weak<GuideArrow> addFor(Node& thing, Vec2 tip, const std::shared_ptr<Node>& pointer);
    // Lets `arrow` bounce above the circle. One that is bouncing there already is left alone.
    static void keepOn(Weak<GuideArrow>& arrow, BuilderCircle& circle, const Bounce& bounce);
    // Safe for null.
    static bool isUp(const GuideArrow* arrow) { return arrow && arrow->parent(); }

    bool init(Node& thing, Vec2 tip, const std::shared_ptr<Node>& pointer);

private:
    void follow();

    Weak<Node> thing;
    Vec2 tip;
};
