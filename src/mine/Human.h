#pragma once

#include "engine/Node.h"
#include "mine/BuilderLoad.h"

#include <array>
#include <memory>

class Label;
class Skeleton;
class Sprite;

// The builder, the player's own figure. He empties coin boxes and carries the coins to the castle. The mine
// view owns and moves him; his position is that of his feet.
class Human : public Node {
public:
    enum class State { None, Standing, Walking, Collecting };

    static std::shared_ptr<Human> create(int rigId);
    bool init(int rigId);

    // Cheap enough for every frame: only a change of state starts an animation.
    void setHumanAnimation(State next);
    // Mirrors him, but not the number on his load.
    void setFacingRight(bool right);

    // Takes all of that shaft's box after a short moment; the position counts in `ControlNode::cells`.
    void startCollectCoin(int shaftPosition);
    // Sends his load flying to the cash counter; it is paid when it arrives.
    void giveResourceOnce();

private:
    State state = State::None;
    BuilderLoad load;
};
