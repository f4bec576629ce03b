#pragma once

#include "engine/tree/Node.h"

#include <memory>

class BuilderCircle;

// An arrow of the guide that points at something in the mine. It stands in the mine's column, in front of the
// builder, who would otherwise hide it just as he arrives. The arrow is removed when the thing that it points
// at is gone; whoever made the arrow may remove it earlier.
class GuideArrow : public Node {
public:
    // In the units of the circle; `tip` counts from its middle.
    struct Bounce {
        Vec2 tip;
        float scale, swing;
    };

    // Puts `pointer`, whose tip must lie at (0, 0), on the point `tip` of `thing`, in the thing's scale.
    static Weak<GuideArrow> addFor(Node& thing, Vec2 tip, const std::shared_ptr<Node>& pointer);
    // Lets `arrow` bounce above the circle. An arrow that is bouncing there already is left alone.
    static void keepOn(Weak<GuideArrow>& arrow, BuilderCircle& circle, const Bounce& bounce);
    // Safe for null.
    static bool isUp(const GuideArrow* arrow) { return arrow && arrow->parent(); }

    bool init(Node& thing, Vec2 tip, const std::shared_ptr<Node>& pointer);

private:
    void follow();

    Weak<Node> thing;
    Vec2 tip;
};
