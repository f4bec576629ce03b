#include "engine/nodes/ScrollView.h"

#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Screen.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kFriction = 3.5f;   // after t seconds the speed is exp(-kFriction * t) of what it was
constexpr float kPullBack = 12;     // like `kFriction`, for the way back to the edge
constexpr float kRestingSpeed = 20; // slower than this is standing still
constexpr float kRestingDistance = 0.5f;
constexpr float kSeenSpeed = 0.07f;     // in widths of the window a second; a slower list seems to stand
constexpr float kBeyondEdge = 0.4f;     // share of a finger's movement that counts beyond the edge
constexpr float kSpeedMemory = 0.0182f; // seconds over which a finger's speed is smoothed

bool isSeen(Vec2 way, float seconds) {
    return std::hypot(way.x, way.y) > kSeenSpeed * Screen::size().width * seconds;
}

} // namespace

std::shared_ptr<ScrollView> ScrollView::create(Size view, Direction direction) {
    return makeNode<ScrollView>(view, direction);
}

bool ScrollView::init(Size view, Direction value) {
    direction = value;
    setContentSize(view);
    auto content = Node::create();
    inner = content;
    Node::addChild(content, 0);
    setScrollSize(view);
    listen();
    return true;
}

void ScrollView::listen() {
    stopListening();
    fingers.clear();
    listenTouches({
        .began =
            [this](Touch& touch) {
                if (!touchEnabled || !covers(touch.location))
                    return false;
                // A touch on moving content is a drag at once.
                dragging |= isPending("scroll") || (fingers.empty() && isPending("run out"));
                touch.isDrag = dragging && isSeenMoving;
                fingers.push_back(touch.finger);
                cancel("scroll");
                speed = draggedInFrame = {};
                eachFrame("run out", [this](float seconds) { runOut(seconds); });
                return true;
            },
        .moved =
            [this](const Touch& touch) {
                if (!fingers.empty() && fingers.back() == touch.finger && (dragging || touch.isDrag))
                    drag(fromWindow(touch.location) - fromWindow(touch.previousLocation));
            },
        .ended = [this](const Touch& touch) { letGo(touch); },
        .cancelled = [this](const Touch& touch) { letGo(touch); },
        .swallows = swallows,
    });
}

void ScrollView::letGo(const Touch& touch) {
    std::erase(fingers, touch.finger);
}

void ScrollView::setSwallows(bool value) {
    swallows = value;
    listen();
}

void ScrollView::setScrollSize(Size size) {
    inner->setContentSize(size);
    moveTo(heldInside(offset()));
}

Size ScrollView::scrollSize() const {
    return inner->contentSize();
}

Vec2 ScrollView::offset() const {
    return inner->position();
}

Vec2 ScrollView::minimumOffset() const {
    Size view = viewSize(), size = scrollSize();
    return {std::min(0.f, view.width - size.width), view.height - size.height};
}

Vec2 ScrollView::maximumOffset() const {
    return {0, std::max(0.f, viewSize().height - scrollSize().height)};
}

Vec2 ScrollView::heldInside(Vec2 offset) const {
    Vec2 lowest = minimumOffset(), highest = maximumOffset();
    return {std::clamp(offset.x, lowest.x, highest.x), std::clamp(offset.y, lowest.y, highest.y)};
}

void ScrollView::moveTo(Vec2 offset) {
    inner->setPosition(offset);
    offsetChanged();
}

// For a movement that no finger makes.
void ScrollView::glideTo(Vec2 offset, float seconds) {
    isSeenMoving = isSeen(offset - this->offset(), seconds);
    moveTo(offset);
}

void ScrollView::setOffset(Vec2 offset) {
    cancel("scroll");
    endRunOut();
    moveTo(heldInside(offset));
}

void ScrollView::endRunOut() {
    if (!fingers.empty())
        return;
    cancel("run out");
    dragging = false;
}

void ScrollView::scrollTo(Vec2 target, float seconds) {
    if (seconds <= 0)
        return setOffset(target);
    endRunOut();
    Vec2 from = offset(), way = heldInside(target) - from;
    eachFrame("scroll", [this, from, way, seconds, passed = 0.f](float step) mutable {
        passed += step;
        glideTo(from + way * std::min(passed / seconds, 1.f), step);
        if (passed >= seconds)
            cancel("scroll");
    });
}

void ScrollView::drag(Vec2 movement) {
    if (direction == Direction::Vertical)
        movement.x = 0;
    if (direction == Direction::Horizontal)
        movement.y = 0;
    if (movement == Vec2{})
        return;
    dragging = true;
    draggedInFrame = draggedInFrame + movement;

    // Where the content would be if no edge had held it back.
    const Vec2 edge = heldInside(offset());
    Vec2 target = edge + (offset() - edge) * (1 / kBeyondEdge) + movement;
    Vec2 inside = heldInside(target);
    moveTo(bounce ? inside + (target - inside) * kBeyondEdge : inside);
}

void ScrollView::runOut(float seconds) {
    if (!fingers.empty()) {
        // The speed at which the finger lets go.
        const float kept = std::exp(-seconds / kSpeedMemory);
        if (seconds > 0)
            speed = speed * kept + draggedInFrame * ((1 - kept) / seconds);
        draggedInFrame = {};
        isSeenMoving = isSeen(speed, 1);
        return;
    }
    // During one long frame the finger may do most of a flick, or all of it.
    if (seconds > kSpeedMemory) {
        const Vec2 last = draggedInFrame * (1 / seconds);
        if (std::hypot(last.x, last.y) > std::hypot(speed.x, speed.y))
            speed = last;
    }
    draggedInFrame = {};

    Vec2 target = offset() + speed * seconds;
    Vec2 inside = heldInside(target);
    speed = speed * std::exp(-kFriction * seconds);
    if (!(target == inside)) {
        if (bounce) {
            speed = speed * std::exp(-kPullBack * seconds);
            target = inside + (target - inside) * std::exp(-kPullBack * seconds);
        } else {
            speed = {};
            target = inside;
        }
    }
    Vec2 rest = target - inside;
    bool resting =
        std::hypot(speed.x, speed.y) < kRestingSpeed && std::hypot(rest.x, rest.y) < kRestingDistance;
    glideTo(resting ? inside : target, seconds);
    if (!resting)
        return;

    cancel("run out");
    bool moved = dragging;
    dragging = false;
    if (auto running = scrolled; moved && running)
        running(*this);
}

void ScrollView::addChild(const std::shared_ptr<Node>& child, int z) {
    inner->addChild(child, z);
}

void ScrollView::setAnchor(Vec2) {}

bool ScrollView::clipArea(Rect& area) const {
    area = {0, 0, viewSize().width, viewSize().height};
    return true;
}
