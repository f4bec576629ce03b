#pragma once

#include "engine/tree/Geometry.h"
#include "engine/tree/Weak.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class Action;
class Body;
class DrawList;
class Scene;
struct ActionRun;
struct KeyEvent;
struct NodeListener;
struct NodeTimer;
struct Touch;

// What a timer calls: a function that may take the seconds since its last call.
class TimerCall {
public:
    template <class F>
    requires std::is_invocable_v<F&, float> || std::is_invocable_v<F&> TimerCall(F function) {
        if constexpr (std::is_invocable_v<F&, float>)
            run = std::move(function);
        else
            run = [function = std::move(function)](float) mutable { function(); };
    }
    void operator()(float seconds) const { run(seconds); }

private:
    std::function<void(float)> run;
};

// Follows each finger from the moment in which `began` claims it by returning true. `swallows` keeps a
// claimed finger from all listeners below. Functions that are left out do nothing; without `began` nothing is
// claimed. `isWindow`: once the node has come or gone, the rest of a run of taps reaches nobody, since it was
// meant for something else; see Input.h.
struct TouchListener {
    std::function<bool(Touch&)> began = {};
    std::function<void(const Touch&)> moved = {};
    std::function<void(const Touch&)> ended = {};
    std::function<void(const Touch&)> cancelled = {};
    bool swallows = true;
    bool isWindow = false;
};

// A place in the tree of everything that is seen: position, size, looks, children. Its parent owns it;
// whoever else refers to it holds a Weak<T>. Timers, actions and listeners belong to the node, rest while it
// is outside the running scene, and end with it. A node that nobody holds any more is destroyed only
// between two frames, so a callback may remove its own panel and go on using the panel's fields.
//
// Origin lower left, y up, rotation in degrees clockwise. A child's position counts from the lower left
// corner of its parent's content rectangle.
class Node : public Tracked {
public:
    static std::shared_ptr<Node> create();
    Node();
    ~Node() override;
    // `makeNode` calls the `init` of the very class that it makes; that `init` may take arguments.
    bool init() { return true; }

    // -- place and looks

    Vec2 position() const { return place; }
    void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition({x, y}); }
    void setX(float x) { setPosition({x, place.y}); }
    void setY(float y) { setPosition({place.x, y}); }

    float scale() const { return factor.x; }
    float scaleX() const { return factor.x; }
    float scaleY() const { return factor.y; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float scaleX, float scaleY);

    float rotation() const { return turn; }
    void setRotation(float degrees);
    // Turned about its horizontal (x) and vertical (y) axis, like a card: the height is drawn times cos x,
    // the width times cos y.
    Vec2 tilt() const { return lean; }
    void setTilt(Vec2 degrees);

    // The point of the content rectangle, as a fraction, that lies on the position and about which the node
    // scales and turns. Children keep their places in the rectangle.
    Vec2 anchor() const { return pivot; }
    virtual void setAnchor(Vec2 anchor);

    Size contentSize() const { return extent; }
    virtual void setContentSize(Size size);
    Size scaledSize() const { return {extent.width * factor.x, extent.height * factor.y}; }

    bool isVisible() const { return shown; }
    virtual void setVisible(bool visible);
    // For a parent that knows that something lies over the node. A covered node is not drawn, and no new
    // touch reaches it or its children. Its time goes on, and `isVisible` does not change.
    bool isCovered() const { return covered; }
    void setCovered(bool value);
    // Whether the node and all its parents are visible and not covered.
    bool isShown() const;
    // 0 to 255; not passed to children.
    int opacity() const { return alpha; }
    virtual void setOpacity(int opacity);
    Color color() const { return tint; }
    virtual void setColor(Color color);
    ColorAlpha colorAlpha() const { return {tint, alpha}; }

    int tag() const { return number; }
    void setTag(int tag) { number = tag; }
    const std::string& name() const { return title; }
    void setName(std::string name) { title = std::move(name); }

    // -- tree

    // Takes the child from its old parent, if any; the child's actions and timers go on. Siblings are drawn
    // by z, equal z by time of adding; below 0 they lie behind the parent's own picture.
    virtual void addChild(const std::shared_ptr<Node>& child, int z = 0);
    template <class T> Weak<T> add(const std::shared_ptr<T>& child, int z = 0) {
        if (child)
            addChild(child, z);
        return child;
    }
    int z() const { return layer; }
    void setZ(int z);

    Node* parent() const { return above; }
    const std::vector<std::shared_ptr<Node>>& children() const { return below; } // in drawing order
    // The first match among the direct children, in drawing order; null when there is none.
    virtual Node* childNamed(std::string_view name) const;
    template <class T> T* childNamed(std::string_view name) const {
        return dynamic_cast<T*>(childNamed(name));
    }
    // Safe for null and for nodes that are gone.
    bool hasChild(const Node* node) const;

    // `cleanup` ends the actions, timers and listeners of the whole subtree. Without it they pause until the
    // node is added again; until then somebody must hold the node. A second removal does nothing. Panels
    // override this function to refuse the removal or to tidy up; `removeChild` does not call it.
    virtual void removeFromParentAndCleanup(bool cleanup);
    void removeFromParent() { removeFromParentAndCleanup(true); }
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);

    // -- measures

    // The content rectangle after scale, rotation and anchor, in the parent's coordinates; width and height
    // are never negative.
    Rect boundingBox() const;
    Vec2 toWindow(Vec2 point) const;
    Vec2 fromWindow(Vec2 point) const;
    // Whether the point of the window lies on the content rectangle, edges included. False when the node is
    // scaled to nothing.
    bool covers(Vec2 windowPoint) const;
    // From this node's coordinates into those of `other`.
    Vec2 toNode(const Node& other, Vec2 point) const { return other.fromWindow(toWindow(point)); }
    const Transform& toParent() const;
    Transform windowTransform() const;

    // -- time

    // A timer is known by its node and name. The first call comes after one whole interval; 0 seconds is the
    // next frame. While a timer of that name is pending, `once` changes nothing and `every` replaces it.
    // After a long frame, `every` makes a call for each interval that has passed.
    void once(std::string_view name, float seconds, TimerCall call);
    void every(std::string_view name, float seconds, TimerCall call);
    void eachFrame(std::string_view name, TimerCall call);
    // For what follows real time, such as a countdown: also due in the first frame after a return from the
    // background.
    void eachSecond(std::string_view name, TimerCall call);
    void cancel(std::string_view name);
    void cancelTimers();
    bool isPending(std::string_view name) const;

    // Starts the action with the next frame, beside those that run already. If the same action is running, it
    // starts anew.
    void run(std::shared_ptr<Action> action, int tag = -1);
    void stopTagged(int tag);
    void stopActions();
    bool isActing(int tag) const;
    int actionCount() const;

    // Pauses only the timers and actions that the node has now; those that are started later run.
    virtual void pause();
    virtual void resume();
    // While the node is halted, time stands still for it and all nodes inside it, even for timers and actions
    // that are set later. Only `eachSecond` goes on.
    void setHalted(bool value);

    // True from entering the running scene until leaving it.
    bool isRunning() const { return running; }

    // -- input

    // Topmost node first; see Input.h for the order. Several listeners of one node get the finger in the
    // order in which they were added.
    void listenTouches(TouchListener listener);
    void stopListening();
    // Hears of each released key that no listener before it has stopped; see `KeyEvent`.
    void listenKeys(std::function<void(KeyEvent&)> released);
    bool hasListeners() const;

    // -- physics; see engine/physics/

    // Replaces the old body; null leaves none. Returns the new one, so that it can be set up.
    Body* setBody(std::shared_ptr<Body> body);
    Body* body() const { return solid.get(); }
    // `began` is called during a step of the physics, when any two reported bodies of the scene begin to
    // touch. If it returns false, they pass through each other until they have parted. `began` may add and
    // remove nodes; a body that was removed is not reported any more.
    void listenContacts(std::function<bool(Node&, Node&)> began);

    // -- for the engine and for new kinds of nodes

    // Draws the node's own picture; children are drawn by `visit`.
    virtual void draw(DrawList& list, const Transform& toWindow);
    virtual void visit(DrawList& list, const Transform& parentToWindow);
    // Where `draw` can show something, in the node's coordinates. False when that is not known: the node is
    // then never skipped.
    virtual bool drawnArea(Rect& area) const;
    // The part of the node outside which nothing is drawn and no child takes touches. False when there is
    // none.
    virtual bool clipArea(Rect& area) const;
    virtual void enteredScene() {}
    virtual void leftScene() {}
    // To be called when the result of `drawnArea` or `clipArea` changes: parents remember where their
    // children can be seen.
    void changed();
    // Moves the node and, with it, every `moveTo` that is under way.
    void shiftTo(Vec2 position);
    // The sum of all shifts that `shiftTo` has made.
    std::pair<double, double> shifted() const { return {shiftedX, shiftedY}; }

private:
    friend class Action;
    friend struct EngineState;

    void enter();
    void leave();
    void cleanUp();
    void endTapRuns() const;
    void insertChild(const std::shared_ptr<Node>& child);
    std::shared_ptr<Node> takeChild(const Node& child);
    void moved();
    void findReach() const;
    void setTimer(std::shared_ptr<NodeTimer> timer);
    void endTimer(NodeTimer& timer);
    void endRun(ActionRun& run);

    Vec2 place, factor{1, 1}, lean, pivot;
    float turn = 0;
    Size extent;
    Color tint;
    std::uint8_t alpha = 255;
    bool shown = true;
    bool covered = false;
    bool running = false;
    bool halted = false;
    int layer = 0;
    int number = -1;
    std::string title;
    double shiftedX = 0, shiftedY = 0;

    Node* above = nullptr;
    std::vector<std::shared_ptr<Node>> below;
    int arrival = 0;     // place among the siblings by time of adding
    int nextArrival = 0; // for the next child
    int enteredIn = 0;   // frame in which the node entered the running scene

    std::vector<std::shared_ptr<NodeTimer>> timers;
    std::vector<std::shared_ptr<ActionRun>> actions;
    std::vector<std::shared_ptr<NodeListener>> listeners;
    std::shared_ptr<Body> solid;

    mutable bool transformStale = true;
    mutable Transform transform;
    // Where the node and its children can show something, in the node's coordinates. While a node's area is
    // stale, its parent's is stale too, except where the parent leaves the node out: a hidden node, for
    // instance.
    enum class Reach : std::uint8_t { Stale, Known, Endless };
    mutable Reach reachState = Reach::Stale;
    mutable Rect reach;
};
