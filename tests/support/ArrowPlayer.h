#pragma once

#include "data/Goal.h"
#include "engine/nodes/Menu.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/hud/IdleScoreBar.h"
#include "support/Steering.h"
#include "support/WholeGame.h"
#include "ui/BouncingArrow.h"
#include "ui/Layout.h"

#include <algorithm>

// A stranger who knows nothing of goals, prices or the mine. He walks along path arrows, stops on a spot that
// an arrow bounces above, taps where any other arrow points, and taps away a window that has no arrow. He
// sees only what is on the screen and not covered.
class ArrowPlayer {
public:
    explicit ArrowPlayer(WholeGame& game) : game(game) {}

    // Plays on from the main screen of any save, until the guide has no goal left and he is back in the mine.
    // False when he has not got there within some minutes.
    bool followGuide() {
        game.run(kGoalsStartSeconds);
        for (int look = 0; look < kMostLooks; ++look) {
            if (Goal::sharedManager()->currentGoal.empty() && !topWindow())
                return letGo(), true;
            play();
        }
        return letGo(), false;
    }

    // Looks once, and for a few frames acts on what he sees. Returns whether he saw an arrow or a window.
    bool play() {
        Node* const window = topWindow();
        const Node* const arrow = firstArrow(window);
        const BuilderCircle* const spot = arrow && !window ? spotBelow(*arrow) : nullptr;
        const Node* const path = window ? nullptr : lastOfPath();
        if (spot != stoppedOn)
            stoppedOn = nullptr;

        if (spot)
            stopOn(*spot);
        else if (path)
            steer(path->toWindow(kAheadOfPathArrow));
        else if (isSteering)
            letGo();
        else if (arrow)
            tapAndWatch(tipOf(*arrow) + directionOf(*arrow) * (kReach * deviceScale()));
        else if (window)
            dismiss(*window);
        else
            wait();
        return arrow || path || window;
    }

    void letGo() {
        if (std::exchange(isSteering, false))
            game.release();
        game.step();
    }

    int alertsSeen = 0;

private:
    static constexpr float kReach = 70;               // from an arrow's tip to what it points at
    static constexpr Vec2 kAheadOfPathArrow{-40, 25}; // in the arrow's own units
    static constexpr float kGoalsStartSeconds = 0.2f;
    static constexpr int kMostLooks = 3000;
    static constexpr float kFullStick = 200, kNearEnough = 20;
    static constexpr int kFramesOfLook = 3, kFramesOfWait = 10, kWaitsOnSpot = 50;

    static Vec2 tipOf(const Node& arrow) { return arrow.parent()->toWindow(arrow.position()); }
    static Vec2 directionOf(const Node& arrow) {
        if (arrow.anchor().y == 0)
            return {0, -1};
        return {(arrow.anchor().x == 1) == (arrow.windowTransform().a > 0) ? 1.f : -1.f, 0};
    }
    static bool liesIn(const Node* node, const Node* holder) {
        return node && (node == holder || liesIn(node->parent(), holder));
    }

    Node* topWindow() const {
        Node* top = nullptr;
        for (const auto& child : game.app.hud->children())
            if (child.get() != ControlNode::sharedManager() && child->isShown() &&
                (dynamic_cast<StorePanel*>(child.get()) || dynamic_cast<AlertView*>(child.get())))
                top = child.get();
        return top;
    }

    bool isSeen(const Node& node, const Node* window) const {
        const Vec2 middle = Bench::middle(node);
        if (window || !liesIn(&node, ControlNode::sharedManager()))
            return !window || liesIn(&node, window);
        if (middle.y < 0 || middle.y > Screen::safeArea().top() - IdleScoreBar::height())
            return false;
        for (const auto& child : game.app.hud->children())
            if (dynamic_cast<Menu*>(child.get()) && child->isVisible() &&
                child->children().at(0)->covers(middle))
                return false;
        return true;
    }

    const Node* firstArrow(const Node* window) const {
        for (const Node* node : game.all<BouncingArrow>())
            if (isSeen(*node, window))
                return node;
        return nullptr;
    }

    const Node* lastOfPath() const {
        const Node* last = nullptr;
        for (const Node* node : game.all<Sprite>())
            if (node->name() == "pathArrow" && isSeen(*node, nullptr))
                last = node;
        return last;
    }

    const BuilderCircle* spotBelow(const Node& arrow) const {
        if (directionOf(arrow).y == 0 || !liesIn(&arrow, ControlNode::sharedManager()))
            return nullptr;
        for (const BuilderCircle* spot : game.all<BuilderCircle>())
            if (BuilderCircle::isUnder(spot, arrow))
                return spot;
        return nullptr;
    }

    void stopOn(const BuilderCircle& spot) {
        const Vec2 way = spot.toWindow({}) - Steering::builder().toWindow({});
        if (std::hypot(way.x, way.y) > kNearEnough * deviceScale())
            return steer(spot.toWindow({}));
        if (stoppedOn && --patience > 0)
            return wait();
        stoppedOn = &spot;
        patience = kWaitsOnSpot;
        isSteering
            ? letGo()
            : tapAndWatch(Steering::builder().toWindow({0, Steering::builder().contentSize().height / 2}));
    }

    void steer(Vec2 to) {
        if (!std::exchange(isSteering, true))
            game.press(game.look(Steering::home()));
        const Vec2 way = to - Steering::builder().toWindow({});
        game.move(Steering::home() + way * (kFullStick / std::max(std::hypot(way.x, way.y), 1.f)));
        frames(kFramesOfLook);
    }

    void dismiss(Node& window) {
        alertsSeen += dynamic_cast<AlertView*>(&window) != nullptr;
        tapAndWatch({1, Screen::size().height / 2});
    }

    void tapAndWatch(Vec2 place) {
        game.tap(game.look(place));
        frames(2 * kFramesOfWait);
    }
    void wait() { frames(kFramesOfWait); }
    void frames(int count) {
        while (count-- > 0)
            game.step();
    }

    WholeGame& game;
    bool isSteering = false;
    const BuilderCircle* stoppedOn = nullptr; // only compared, as it may be gone
    int patience = 0;
};
