#include "engine/tree/Action.h"

#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Log.h"
#include "engine/tree/Node.h"
#include "engine/tree/Screen.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

namespace {

// Rounding errors in sums of frame times stay below this.
constexpr double kTolerance = 1e-5;

// -- steps that last a given time

class Timed : public Action {
public:
    explicit Timed(float seconds) : length(seconds) {}

    void start(Node& node) override {
        passed = 0;
        begin(node);
    }
    float advance(Node& node, float seconds) override {
        passed += seconds;
        if (passed + kTolerance < length) {
            update(node, static_cast<float>(passed / length));
            return kBusy;
        }
        update(node, 1);
        return static_cast<float>(std::max(passed - length, 0.0));
    }

    virtual void begin(Node&) {}
    // `t` goes from 0 to 1; with back-in easing also a little below 0.
    virtual void update(Node&, float) {}

    const float length;

private:
    double passed = 0;
};

// Changes a value of the node to the target. The start is a fixed value, or what the node has at the
// beginning.
template <class T> class Change : public Timed {
public:
    using Get = T (*)(const Node&);
    using Set = void (*)(Node&, const T&);
    // Works out the end value from the start value.
    using Target = std::function<T(const T& from)>;

    Change(float seconds, Get getter, Set setter, Target where, std::optional<T> start = {})
        : Timed(seconds), get(getter), set(setter), target(std::move(where)), fixedStart(start) {}

    void begin(Node& node) override {
        from = fixedStart ? *fixedStart : get(node);
        to = target(from);
    }
    void update(Node& node, float t) override { set(node, t == 1 ? to : from + (to - from) * t); }

private:
    Get get;
    Set set;
    Target target;
    std::optional<T> fixedStart;
    T from{}, to{};
};

Vec2 scaleOf(const Node& node) {
    return {node.scaleX(), node.scaleY()};
}
void setScale(Node& node, const Vec2& scale) {
    node.setScale(scale.x, scale.y);
}
void setRotation(Node& node, const float& degrees) {
    node.setRotation(degrees);
}
Vec2 tiltOf(const Node& node) {
    return node.tilt();
}
void setTilt(Node& node, const Vec2& degrees) {
    node.setTilt(degrees);
}
float opacityOf(const Node& node) {
    return static_cast<float>(node.opacity());
}
void setOpacity(Node& node, const float& opacity) {
    node.setOpacity(static_cast<int>(std::lround(opacity)));
}
float percentageOf(const Node& node) {
    const auto* progress = dynamic_cast<const Progress*>(&node);
    return progress ? progress->percentage() : 0;
}
void setPercentage(Node& node, const float& percentage) {
    if (auto* progress = dynamic_cast<Progress*>(&node))
        progress->setPercentage(percentage);
}

// The shorter way from one angle to another; a half turn goes clockwise.
float turnBetween(float from, float to) {
    float turn = std::fmod(to - from, 360.0f);
    if (turn > 180.001f)
        turn -= 360;
    else if (turn < -179.999f)
        turn += 360;
    return turn;
}

class Tint : public Timed {
public:
    Tint(float seconds, Color color) : Timed(seconds), to(color) {}

    void begin(Node& node) override { from = node.color(); }
    void update(Node& node, float t) override {
        const auto mix = [t](std::uint8_t a, std::uint8_t b) {
            return static_cast<std::uint8_t>(std::clamp(std::lround(a + (b - a) * t), 0L, 255L));
        };
        node.setColor({mix(from.red, to.red), mix(from.green, to.green), mix(from.blue, to.blue)});
    }

private:
    Color from, to;
};

class Pictures : public Timed {
public:
    Pictures(float secondsEach, std::vector<std::string> list)
        : Timed(secondsEach * static_cast<float>(list.size())), files(std::move(list)) {}

    void begin(Node&) override { shown = -1; }
    void update(Node& node, float t) override {
        const int last = static_cast<int>(files.size()) - 1;
        const int now = std::min(static_cast<int>(t * static_cast<float>(files.size()) + 1e-4f), last);
        auto* sprite = dynamic_cast<Sprite*>(&node);
        if (sprite && now != shown)
            sprite->setPicture(files[now]);
        shown = now;
    }

private:
    std::vector<std::string> files;
    int shown = -1;
};

// Moves the node along a path. What `Shift` adds during the move is kept.
class Move : public Timed {
public:
    using Path = std::function<Vec2(Vec2 from, float t)>;

    Move(float seconds, Path way) : Timed(seconds), path(std::move(way)) {}

    void begin(Node& node) override {
        from = node.position();
        shiftedBefore = node.shifted();
    }
    void update(Node& node, float t) override {
        const auto [x, y] = node.shifted();
        const Vec2 shift{static_cast<float>(x - shiftedBefore.first),
                         static_cast<float>(y - shiftedBefore.second)};
        node.setPosition(path(from, t) + shift);
    }

private:
    Path path;
    Vec2 from;
    std::pair<double, double> shiftedBefore;
};

// Moves the node by a distance, on top of all other moves.
class Shift : public Timed {
public:
    using Offset = std::function<Vec2(float t)>;

    Shift(float seconds, Offset way) : Timed(seconds), offset(std::move(way)) {}

    void begin(Node& node) override { from = last = node.position(); }
    void update(Node& node, float t) override {
        from = from + (node.position() - last);
        last = from + offset(t);
        node.shiftTo(last);
    }

private:
    Offset offset;
    Vec2 from, last;
};

class Eased : public Timed {
public:
    Eased(std::shared_ptr<Timed> action, std::function<float(float)> way)
        : Timed(action->length), inner(std::move(action)), curve(std::move(way)) {}

    void begin(Node& node) override { inner->begin(node); }
    void update(Node& node, float t) override { inner->update(node, t == 1 ? 1 : curve(t)); }

private:
    std::shared_ptr<Timed> inner;
    std::function<float(float)> curve;
};

ActionPtr eased(const ActionPtr& action, std::function<float(float)> curve) {
    auto inner = std::dynamic_pointer_cast<Timed>(action);
    ASSERT(inner, "only a single step can be eased");
    return std::make_shared<Eased>(std::move(inner), std::move(curve));
}

// -- steps without length

class Instant : public Action {
public:
    explicit Instant(std::function<void(Node&)> function) : call(std::move(function)) {}

    void start(Node&) override {}
    float advance(Node& node, float seconds) override {
        if (call)
            call(node);
        return seconds;
    }

private:
    std::function<void(Node&)> call;
};

// -- steps made of others

class Sequence : public Action {
public:
    explicit Sequence(std::vector<ActionPtr> list) : steps(std::move(list)) {}

    void start(Node&) override {
        index = 0;
        begun = false;
    }
    float advance(Node& node, float seconds) override {
        while (index < steps.size()) {
            if (!std::exchange(begun, true))
                steps[index]->start(node);
            const float left = steps[index]->advance(node, seconds);
            if (left < 0)
                return kBusy;
            ++index;
            begun = false;
            seconds = left;
            if (isInterrupted())
                return kBusy;
        }
        return seconds;
    }

private:
    std::vector<ActionPtr> steps;
    std::size_t index = 0;
    bool begun = false;
};

class Together : public Action {
public:
    explicit Together(std::vector<ActionPtr> list) : parts(std::move(list)), isDone(parts.size()) {}

    void start(Node& node) override {
        for (std::size_t i = 0; i < parts.size(); ++i) {
            parts[i]->start(node);
            isDone[i] = false;
        }
    }
    float advance(Node& node, float seconds) override {
        float left = seconds;
        bool busy = false;
        for (std::size_t i = 0; i < parts.size(); ++i) {
            if (isDone[i])
                continue;
            const float partLeft = parts[i]->advance(node, seconds);
            isDone[i] = partLeft >= 0;
            busy |= !isDone[i];
            if (isDone[i])
                left = std::min(left, partLeft);
            if (isInterrupted())
                return kBusy;
        }
        return busy ? kBusy : left;
    }

private:
    std::vector<ActionPtr> parts;
    std::vector<char> isDone;
};

class Repeat : public Action {
public:
    // Repeats for ever if `number` is empty.
    Repeat(std::optional<int> number, ActionPtr action) : times(number), inner(std::move(action)) {}

    void start(Node&) override {
        done = 0;
        begun = false;
    }
    float advance(Node& node, float seconds) override {
        while (!times || done < *times) {
            const bool isNewRound = !std::exchange(begun, true);
            if (isNewRound)
                inner->start(node);
            const float left = inner->advance(node, seconds);
            if (left < 0)
                return kBusy;
            ++done;
            begun = false;
            // In an endless repeat, a round that takes no time runs only once a frame: otherwise the frame
            // would never end.
            if (isInterrupted() || (!times && isNewRound && left == seconds))
                return kBusy;
            seconds = left;
        }
        return seconds;
    }

private:
    std::optional<int> times;
    ActionPtr inner;
    int done = 0;
    bool begun = false;
};

// -- camera

class Follow : public Action {
public:
    Follow(Node& node, Rect area, Vec2 distance) : target(&node), bounds(area), offset(distance) {}

    void start(Node&) override {}
    float advance(Node& node, float seconds) override {
        if (!target)
            return seconds;
        const Size window = Screen::size();
        const Vec2 at = target->position();
        node.setPosition(along(window.width, offset.x, at.x, node.scaleX(), bounds.x, bounds.width),
                         along(window.height, offset.y, at.y, node.scaleY(), bounds.y, bounds.height));
        return kBusy;
    }
    bool comesLast() const override { return true; }

private:
    static float along(float window, float offset, float target, float scale, float start, float length) {
        if (length * scale <= window)
            return window / 2 - (start + length / 2) * scale;
        return std::clamp(window / 2 + offset - target * scale, window - (start + length) * scale,
                          -start * scale);
    }

    Weak<Node> target;
    Rect bounds;
    Vec2 offset;
};

} // namespace

namespace act {

ActionPtr delay(float seconds) {
    return std::make_shared<Timed>(seconds);
}

ActionPtr call(std::function<void()> function) {
    return std::make_shared<Instant>([function = std::move(function)](Node&) { function(); });
}

ActionPtr sequence(std::vector<ActionPtr> steps) {
    return std::make_shared<Sequence>(std::move(steps));
}
ActionPtr together(std::vector<ActionPtr> parts) {
    return std::make_shared<Together>(std::move(parts));
}
ActionPtr repeat(int times, ActionPtr action) {
    return std::make_shared<Repeat>(times, std::move(action));
}
ActionPtr forever(ActionPtr action) {
    return std::make_shared<Repeat>(std::nullopt, std::move(action));
}

ActionPtr show() {
    return std::make_shared<Instant>([](Node& node) { node.setVisible(true); });
}
ActionPtr hide() {
    return std::make_shared<Instant>([](Node& node) { node.setVisible(false); });
}
ActionPtr place(Vec2 position) {
    return std::make_shared<Instant>([position](Node& node) { node.setPosition(position); });
}
ActionPtr removeSelf() {
    return std::make_shared<Instant>([](Node& node) { node.removeFromParent(); });
}

ActionPtr moveTo(float seconds, Vec2 position) {
    return std::make_shared<Move>(
        seconds, [position](Vec2 from, float t) { return t == 1 ? position : from + (position - from) * t; });
}

ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end) {
    return std::make_shared<Move>(seconds, [=](Vec2 from, float t) {
        const float u = 1 - t;
        return from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) +
               end * (t * t * t);
    });
}

ActionPtr moveBy(float seconds, Vec2 distance) {
    return std::make_shared<Shift>(seconds, [distance](float t) { return distance * t; });
}

ActionPtr jump(float seconds, float height, int count) {
    return std::make_shared<Shift>(seconds, [height, count](float t) {
        const float f = t == 1 ? 0 : std::fmod(t * static_cast<float>(count), 1.0f);
        return Vec2{0, 4 * height * f * (1 - f)};
    });
}

ActionPtr scaleTo(float seconds, float scale) {
    return scaleTo(seconds, scale, scale);
}
ActionPtr scaleTo(float seconds, float scaleX, float scaleY) {
    return std::make_shared<Change<Vec2>>(seconds, scaleOf, setScale, [=](const Vec2&) {
        return Vec2{scaleX, scaleY};
    });
}
ActionPtr scaleBy(float seconds, float factor) {
    return std::make_shared<Change<Vec2>>(seconds, scaleOf, setScale,
                                          [=](const Vec2& from) { return from * factor; });
}

ActionPtr rotateTo(float seconds, float degrees) {
    return std::make_shared<Change<float>>(
        seconds, [](const Node& node) { return std::fmod(node.rotation(), 360.0f); }, setRotation,
        [=](const float& from) { return from + turnBetween(from, degrees); });
}
ActionPtr rotateBy(float seconds, float degrees) {
    // Endless spinning starts again from near 0 now and then, as large floats are coarse.
    return std::make_shared<Change<float>>(
        seconds, [](const Node& node) { return std::fmod(node.rotation(), 36000.0f); }, setRotation,
        [=](const float& from) { return from + degrees; });
}
ActionPtr tiltTo(float seconds, Vec2 degrees) {
    return std::make_shared<Change<Vec2>>(seconds, tiltOf, setTilt, [=](const Vec2& from) {
        return from + Vec2{turnBetween(from.x, degrees.x), turnBetween(from.y, degrees.y)};
    });
}

ActionPtr fadeTo(float seconds, int opacity) {
    return std::make_shared<Change<float>>(seconds, opacityOf, setOpacity,
                                           [=](const float&) { return static_cast<float>(opacity); });
}
ActionPtr fadeIn(float seconds) {
    return fadeTo(seconds, 255);
}
ActionPtr fadeOut(float seconds) {
    return fadeTo(seconds, 0);
}
ActionPtr tintTo(float seconds, Color color) {
    return std::make_shared<Tint>(seconds, color);
}

ActionPtr progressTo(float seconds, float percentage) {
    return std::make_shared<Change<float>>(seconds, percentageOf, setPercentage,
                                           [=](const float&) { return percentage; });
}
ActionPtr progressFromTo(float seconds, float from, float to) {
    return std::make_shared<Change<float>>(
        seconds, percentageOf, setPercentage, [=](const float&) { return to; }, from);
}

ActionPtr pictures(float secondsEach, std::vector<std::string> files) {
    return std::make_shared<Pictures>(secondsEach, std::move(files));
}

ActionPtr follow(Node& target, Rect bounds, Vec2 offset) {
    return std::make_shared<Follow>(target, bounds, offset);
}

ActionPtr easeOut(ActionPtr action, float rate) {
    return eased(action, [rate](float t) { return std::pow(t, 1 / rate); });
}
ActionPtr easeBackIn(ActionPtr action) {
    return eased(action, [](float t) { return t * t * (2.70158f * t - 1.70158f); });
}

} // namespace act
