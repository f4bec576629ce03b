#pragma once

#include "features/walk/GameScene.h"
#include "features/walk/GameView.h"
#include "features/walk/Walker.h"
#include "support/Steering.h"

// Plays the walk mode by touches.
namespace WalkPlayer {

inline GameView& world() {
    return *GameScene::sharedManager()->world;
}

// Walks to the spot, lets go there, and waits a frame.
inline void stopOn(Bench& game, const Node& spot) {
    Steering::walkTo(game, spot, *world().player);
    game.release();
    game.step();
}

// Two fingers side by side, from one distance to another.
inline void pinch(Bench& game, float from, float to) {
    const Vec2 first = Steering::home();
    game.press(first, 0);
    game.press(first + Vec2{from, 0}, 1);
    game.move(first + Vec2{to, 0}, 1);
    game.release(1);
    game.release(0);
    game.step();
}

} // namespace WalkPlayer
