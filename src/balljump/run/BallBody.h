#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

class JumpGameScene;
class Skeleton;
class Sprite;

// The player's ball. It tells its run what it touches, and shows the outcome with effects and sounds. It
// lives in the run's field.
class BallBody : public Node {
public:
    static constexpr float kScale = 1.2f, kRadius = 40;

    // `unit`: window units for one design point of the field.
    static std::shared_ptr<BallBody> create(JumpGameScene& run, float unit) {
        return makeNode<BallBody>(run, unit);
    }
    // Loads the pictures of the ball's effects, so that none is read during a run.
    static void preload();
    bool init(JumpGameScene& run, float unit);

    // Replaces the motion that the ball had.
    void addForce(Vec2 impulse);
    // True when the thing with this tag is used up.
    bool collitionResponse(int tag);
    // Called after a video, or when a power-up ends.
    void revive();

private:
    void loadPhysicsProperty(float unit);
    void pickUp(int tag);
    void powerUp(int tag);
    void recover();
    void crash();
    void death();

    JumpGameScene* scene = nullptr; // outlives its ball
    Weak<Skeleton> skeleton;        // null when its files are broken
    Weak<Sprite> shadow;
    Weak<Sprite> bubble;
};
