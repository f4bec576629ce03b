#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <vector>

// A row of small arrows that leads over the ground from one point to another. It keeps its arrows and moves
// them, so its owner may call `lead` in every frame. The row must stay at its parent's origin.
class PathArrows : public Node {
public:
    // `unit`: the parent's units for one design point. The arrows are 50 design points wide and at least
    // 60 apart.
    static std::shared_ptr<PathArrows> create(float unit) { return makeNode<PathArrows>(unit); }
    bool init(float unit);

    // `from` and `to` are in the parent's coordinates. The first arrow lies on `from`; a way shorter than 30
    // design points has no arrows.
    void lead(Vec2 from, Vec2 to);
    void clear() { lead({}, {}); }
    // From now on all arrows flash orange together.
    void blink();

    void setColor(Color color) override;

private:
    void addArrow();

    float unit = 1;
    std::vector<Weak<Node>> arrows; // from the start of the way; those that are not needed are hidden
};
