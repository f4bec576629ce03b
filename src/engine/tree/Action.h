#pragma once

#include "engine/tree/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Node;
struct ActionRun;

// Something that a node does over time. It can run any number of times, each time from the start, but only on
// one node at a time.
class Action {
public:
    // What `advance` returns while there is more to do.
    static constexpr float kBusy = -1;

    virtual ~Action() = default;

    // Takes the start values; comes right before the first `advance`.
    virtual void start(Node& node) = 0;
    // Moves on by `seconds` and returns kBusy, or, once finished, the seconds that were left over: the next
    // step of a sequence begins with them.
    virtual float advance(Node& node, float seconds) = 0;
    // True for an action that looks at other nodes: it runs after they have moved in the frame.
    virtual bool comesLast() const { return false; }

protected:
    // True when the whole action has just been stopped, restarted or paused, or its node removed. Any step
    // can do that, so an action that runs several steps must ask this after each of them.
    static bool isInterrupted();

private:
    friend class Node;
    ActionRun* current = nullptr; // set while a node runs it
};

using ActionPtr = std::shared_ptr<Action>;

// Ready-made actions: node->run(act::sequence({act::delay(0.5f), act::call([this] { close(); })})).
// Positions are in the parent's coordinates, times in seconds.
namespace act {

ActionPtr delay(float seconds);
ActionPtr call(std::function<void()> function);
ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr together(std::vector<ActionPtr> parts);
ActionPtr repeat(int times, ActionPtr action);
ActionPtr forever(ActionPtr action);

ActionPtr show();
ActionPtr hide();
ActionPtr place(Vec2 position);
ActionPtr removeSelf();

ActionPtr moveTo(float seconds, Vec2 position);
ActionPtr moveBy(float seconds, Vec2 distance);
ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
// `count` hops of the given height, straight up and down.
ActionPtr jump(float seconds, float height, int count);
ActionPtr scaleTo(float seconds, float scale);
ActionPtr scaleTo(float seconds, float scaleX, float scaleY);
ActionPtr scaleBy(float seconds, float factor);
// From the current angle modulo 360 by the shorter way; a half turn goes clockwise.
ActionPtr rotateTo(float seconds, float degrees);
ActionPtr rotateBy(float seconds, float degrees);
ActionPtr tiltTo(float seconds, Vec2 degrees);
ActionPtr fadeTo(float seconds, int opacity);
ActionPtr fadeIn(float seconds);
ActionPtr fadeOut(float seconds);
ActionPtr tintTo(float seconds, Color color);

// For progress nodes.
ActionPtr progressTo(float seconds, float percentage);
ActionPtr progressFromTo(float seconds, float from, float to);
// For sprites: shows the pictures one after the other.
ActionPtr pictures(float secondsEach, std::vector<std::string> files);

// Endless: keeps `target` at `offset` from the middle of the window, as far as that shows nothing outside
// `bounds`. The bounds are in the node's own units, and are centred when they don't fill the window. Runs
// after the target has moved in the same frame.
ActionPtr follow(Node& target, Rect bounds, Vec2 offset = {});

// `easeOut` turns the time t into t^(1/rate); `easeBackIn` lets the action first go back a little.
ActionPtr easeOut(ActionPtr action, float rate);
ActionPtr easeBackIn(ActionPtr action);

} // namespace act
