#pragma once

#include "engine/tree/Node.h"

#include <memory>
#include <vector>

class Sprite;

// Children show only inside a rectangle, given in the node's own coordinates.
class ClipNode : public Node {
public:
    static std::shared_ptr<ClipNode> create(const Rect& area);
    bool init(const Rect& area);
    bool clipArea(Rect& area) const override;

private:
    Rect inside;
};

// Children show only where the stencil picture is not transparent, but can be touched anywhere in the
// picture's rectangle.
class StencilNode : public Node {
public:
    static std::shared_ptr<StencilNode> create(const std::shared_ptr<Sprite>& stencil);
    bool init(const std::shared_ptr<Sprite>& stencil);
    void visit(DrawList& list, const Transform& parentToWindow) override;
    bool clipArea(Rect& area) const override;

private:
    std::shared_ptr<Sprite> shape;
};

// Straight lines with round ends.
class DrawNode : public Node {
public:
    static std::shared_ptr<DrawNode> create();
    void addSegment(Vec2 from, Vec2 to, float radius, ColorAlpha color);
    void clear();

    void draw(DrawList& list, const Transform& toWindow) override;
    bool drawnArea(Rect& area) const override;

private:
    struct Segment {
        Vec2 from, to;
        float radius;
        ColorAlpha color;
    };
    std::vector<Segment> segments;
};
