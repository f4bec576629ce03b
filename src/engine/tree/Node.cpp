#include "engine/tree/Node.h"

#include "engine/physics/Body.h"
#include "engine/system/Log.h"
#include "engine/tree/EngineState.h"
#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>
#include <cmath>
#include <numbers>

std::shared_ptr<Node> Node::create() {
    return makeNode<Node>();
}

Node::Node() {
    ++engineState().nodeCount;
}

Node::~Node() {
    cancelTimers();
    stopActions();
    stopListening();
    setBody(nullptr);
    for (const auto& child : below)
        child->above = nullptr;
    --engineState().nodeCount;
}

// -- place and looks

void Node::setPosition(Vec2 position) {
    if (position == place)
        return;
    place = position;
    moved();
}

void Node::setScale(float scaleX, float scaleY) {
    factor = {scaleX, scaleY};
    moved();
}

void Node::setRotation(float degrees) {
    turn = degrees;
    moved();
}

void Node::setTilt(Vec2 degrees) {
    lean = degrees;
    moved();
}

void Node::setAnchor(Vec2 anchor) {
    pivot = anchor;
    moved();
}

void Node::setContentSize(Size size) {
    if (size == extent)
        return;
    extent = size;
    moved();
    changed();
}

void Node::setVisible(bool visible) {
    if (shown == visible)
        return;
    shown = visible;
    if (above)
        above->changed();
}

void Node::setCovered(bool value) {
    if (std::exchange(covered, value) != value && above)
        above->changed();
}

bool Node::isShown() const {
    return shown && !covered && (!above || above->isShown());
}

void Node::setOpacity(int opacity) {
    alpha = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255));
}

void Node::setColor(Color color) {
    tint = color;
}

void Node::shiftTo(Vec2 position) {
    shiftedX += position.x - place.x;
    shiftedY += position.y - place.y;
    setPosition(position);
}

void Node::moved() {
    transformStale = true;
    if (above)
        above->changed();
}

// -- measures

const Transform& Node::toParent() const {
    if (!transformStale)
        return transform;
    transformStale = false;
    constexpr float kRadians = std::numbers::pi_v<float> / 180;
    Vec2 size = factor;
    if (lean != Vec2{})
        size = {size.x * std::cos(lean.y * kRadians), size.y * std::cos(lean.x * kRadians)};
    const float sine = turn == 0 ? 0 : std::sin(turn * kRadians);
    const float cosine = turn == 0 ? 1 : std::cos(turn * kRadians);
    transform = {cosine * size.x, -sine * size.x, sine * size.y, cosine * size.y, 0, 0};
    const Vec2 offset = transform.apply(Vec2{extent.width * pivot.x, extent.height * pivot.y});
    transform.tx = place.x - offset.x;
    transform.ty = place.y - offset.y;
    return transform;
}

Transform Node::windowTransform() const {
    Transform result = toParent();
    for (const Node* node = above; node; node = node->above)
        result = node->toParent() * result;
    return result;
}

Rect Node::boundingBox() const {
    return toParent().apply(Rect{0, 0, extent.width, extent.height});
}

Vec2 Node::toWindow(Vec2 point) const {
    return windowTransform().apply(point);
}

Vec2 Node::fromWindow(Vec2 point) const {
    return windowTransform().inverse().apply(point);
}

bool Node::covers(Vec2 windowPoint) const {
    const Transform toWindow = windowTransform();
    return !toWindow.isFlat() &&
           Rect{0, 0, extent.width, extent.height}.contains(toWindow.inverse().apply(windowPoint));
}

// -- tree

void Node::addChild(const std::shared_ptr<Node>& node, int z) {
    const std::shared_ptr<Node> child = node; // `node` may lie in the list that changes here
    if (!child)
        return;
    for (const Node* outer = this; outer; outer = outer->above)
        ASSERT(outer != child.get(), "a node can't lie inside itself");
    if (child->above)
        child->above->takeChild(*child);
    child->above = this;
    child->covered = false;
    if (child->halted != halted)
        child->setHalted(halted);
    child->layer = z;
    child->arrival = nextArrival++;
    insertChild(child);
    changed();
    if (running && !child->running)
        child->enter();
    else if (!running && child->running)
        child->leave();
}

void Node::insertChild(const std::shared_ptr<Node>& child) {
    const auto isBefore = [](const std::shared_ptr<Node>& a, const std::shared_ptr<Node>& b) {
        return a->layer != b->layer ? a->layer < b->layer : a->arrival < b->arrival;
    };
    below.insert(std::upper_bound(below.begin(), below.end(), child, isBefore), child);
}

std::shared_ptr<Node> Node::takeChild(const Node& child) {
    // Most often the child is one of the last that were added.
    for (auto it = below.end(); it != below.begin();) {
        if ((--it)->get() == &child) {
            std::shared_ptr<Node> taken = std::move(*it);
            below.erase(it);
            taken->above = nullptr;
            changed();
            return taken;
        }
    }
    return nullptr;
}

void Node::setZ(int z) {
    if (z == layer)
        return;
    Node* const parent = above;
    if (!parent) {
        layer = z;
        return;
    }
    const std::shared_ptr<Node> self = parent->takeChild(*this);
    layer = z;
    above = parent;
    parent->insertChild(self);
}

Node* Node::childNamed(std::string_view name) const {
    const auto found =
        std::find_if(below.begin(), below.end(), [&](const auto& c) { return c->title == name; });
    return found == below.end() ? nullptr : found->get();
}

bool Node::hasChild(const Node* node) const {
    return node && std::any_of(below.begin(), below.end(), [&](const auto& c) { return c.get() == node; });
}

void Node::removeFromParentAndCleanup(bool cleanup) {
    if (above)
        above->removeChild(this, cleanup);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (!hasChild(child))
        return;
    std::shared_ptr<Node> gone = takeChild(*child);
    if (gone->running)
        gone->leave();
    if (cleanup)
        gone->cleanUp();
    engineState().removed.push_back({std::move(gone), cleanup});
}

void Node::removeAllChildren(bool cleanup) {
    while (!below.empty())
        Node::removeChild(below.back().get(), cleanup);
}

void Node::enter() {
    running = true;
    enteredIn = engineState().frame;
    if (solid)
        solid->enterWorld();
    endTapRuns();
    enteredScene();
    // A copy, as the hook of a child may add and remove others.
    const auto children = below;
    for (const auto& child : children)
        if (running && child->above == this && !child->running)
            child->enter();
}

void Node::leave() {
    running = false;
    if (solid)
        solid->leaveWorld();
    endTapRuns();
    leftScene();
    const auto children = below;
    for (const auto& child : children)
        if (!running && child->above == this && child->running)
            child->leave();
}

void Node::endTapRuns() const {
    if (std::ranges::any_of(listeners, [](const auto& listener) { return listener->touch.isWindow; }))
        TapRuns::end();
}

void Node::cleanUp() {
    cancelTimers();
    stopActions();
    stopListening();
    for (const auto& child : below)
        child->cleanUp();
}

// -- physics

Body* Node::setBody(std::shared_ptr<Body> body) {
    if (solid) {
        solid->leaveWorld();
        solid->owner = nullptr;
    }
    solid = std::move(body);
    if (!solid)
        return nullptr;
    ASSERT(!solid->owner, "a body belongs to one node");
    solid->owner = this;
    if (running)
        solid->enterWorld();
    return solid.get();
}

// -- drawing

void Node::draw(DrawList&, const Transform&) {}

bool Node::drawnArea(Rect& area) const {
    area = {0, 0, extent.width, extent.height};
    return true;
}

bool Node::clipArea(Rect&) const {
    return false;
}

void Node::changed() {
    for (Node* node = this; node && node->reachState != Reach::Stale; node = node->above)
        node->reachState = Reach::Stale;
}

void Node::findReach() const {
    if (reachState != Reach::Stale)
        return;
    reachState = Reach::Known;
    if (clipArea(reach))
        return;
    if (!drawnArea(reach))
        reachState = Reach::Endless;
    for (const auto& child : below) {
        if (reachState == Reach::Endless)
            return;
        if (!child->shown || child->covered)
            continue;
        child->findReach();
        if (child->reachState == Reach::Endless)
            reachState = Reach::Endless;
        else
            reach = reach.united(child->toParent().apply(child->reach));
    }
}

void Node::visit(DrawList& list, const Transform& parentToWindow) {
    if (!shown || covered)
        return;
    const Transform toWindow = parentToWindow * toParent();
    findReach();
    if (reachState == Reach::Known && !toWindow.apply(reach).intersects(list.visibleArea()))
        return;

    Rect clip;
    const bool clips = clipArea(clip);
    if (clips)
        list.pushClip(toWindow, clip);
    auto child = below.begin();
    for (; child != below.end() && (*child)->layer < 0; ++child)
        (*child)->visit(list, toWindow);
    draw(list, toWindow);
    for (; child != below.end(); ++child)
        (*child)->visit(list, toWindow);
    if (clips)
        list.popClip();
}
