#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <vector>

// A window onto something larger. What is added goes to the content node; the offset is that node's position,
// and (0, 0) shows the lower left end. Content smaller than the view is held at the top and the left. The
// view is placed by its lower left corner.
class ScrollView : public Node {
public:
    enum class Direction { Vertical, Horizontal };

    static std::shared_ptr<ScrollView> create(Size view, Direction direction = Direction::Vertical);
    bool init(Size view, Direction direction);

    Node& content() const { return *inner; }
    void setScrollSize(Size size);
    Size scrollSize() const;
    Size viewSize() const { return contentSize(); }

    // `setOffset` and `scrollTo` hold the offset inside the bounds.
    void setOffset(Vec2 offset);
    void scrollTo(Vec2 offset, float seconds);
    Vec2 offset() const;
    Vec2 minimumOffset() const;
    Vec2 maximumOffset() const;

    void setBounce(bool value) { bounce = value; }
    void setTouchEnabled(bool value) { touchEnabled = value; }
    // When false, a touch also reaches what lies below: a row that scrolls sideways can lie in a list that
    // scrolls up and down.
    void setSwallows(bool value);
    // Called when the content has come to rest after a scroll by finger; never for a scroll by the program.
    void setScrolled(std::function<void(ScrollView&)> value) { scrolled = std::move(value); }

    // These act on the content node's children.
    void addChild(const std::shared_ptr<Node>& child, int z = 0) override;
    void removeChild(Node* child, bool cleanup = true) override { inner->removeChild(child, cleanup); }
    void removeAllChildren(bool cleanup = true) override { inner->removeAllChildren(cleanup); }
    using Node::childNamed;
    Node* childNamed(std::string_view name) const override { return inner->childNamed(name); }

    void leftScene() override { fingers.clear(); } // the end of a touch will not reach the view
    void setAnchor(Vec2 anchor) override;          // has no effect
    bool clipArea(Rect& area) const override;

protected:
    virtual void offsetChanged() {}

private:
    void listen();
    void letGo(const Touch& touch);
    Vec2 heldInside(Vec2 offset) const;
    void moveTo(Vec2 offset);
    void glideTo(Vec2 offset, float seconds);
    void drag(Vec2 movement);
    void runOut(float seconds);
    void endRunOut();

    Weak<Node> inner;
    std::function<void(ScrollView&)> scrolled;
    Direction direction = Direction::Vertical;
    Vec2 speed;          // of the content, in units a second
    Vec2 draggedInFrame; // the finger's movement since the last frame
    bool bounce = true;
    bool touchEnabled = true;
    bool swallows = true;
    std::vector<int> fingers;  // that lie on the view; the content follows the newest one
    bool dragging = false;     // from a finger's first movement of the content until the content rests
    bool isSeenMoving = false; // the content's last movement was fast enough to be seen
};
