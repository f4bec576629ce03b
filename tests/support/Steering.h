#pragma once

#include "mine/ControlNode.h"
#include "mine/builder/Human.h"
#include "support/Bench.h"
#include "ui/Layout.h"

#include <gtest/gtest.h>

#include <cmath>

// A thumb on the joystick: it sees where the builder is and steers him, by touches alone.
namespace Steering {

inline Human& builder() {
    return *ControlNode::sharedManager()->builder;
}

// Where the thumb comes down: clear of the HUD's buttons, and equally far below the builder in every window.
inline Vec2 home() {
    constexpr float kBelowMiddle = 240;
    return Screen::size().center() - Vec2{0, kBelowMiddle * deviceScale()};
}

// Steers until `walker` stands on the position of `target`; the finger stays down, with the stick at rest.
inline void walkTo(Bench& game, const Node& target, const Node& walker = builder()) {
    constexpr float kNearEnough = 3, kSlowsDownWithin = 8, kFullStick = 200;
    constexpr int kMostFrames = 60 * 60;
    game.press(home());
    game.move(home() + Vec2{kFullStick, 0}); // far enough for a drag, even if the walk is short
    for (int frame = 0;; ++frame) {
        const Vec2 way = target.toWindow({}) - walker.toWindow({});
        const float distance = std::hypot(way.x, way.y);
        if (distance < kNearEnough)
            break;
        ASSERT_LT(frame, kMostFrames) << "the builder does not get there";
        game.move(home() + way * (kFullStick / std::max(distance, kSlowsDownWithin)));
        game.step();
    }
    game.move(home());
}

inline void stopOn(Bench& game, const Node& spot) {
    walkTo(game, spot);
    game.release();
}

} // namespace Steering
