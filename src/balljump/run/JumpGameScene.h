#pragma once

#include "balljump/run/RunState.h"
#include "ui/StorePanel.h"

class BallBody;
class KeyRow;
class SpawnManager;

// One run of the ball jump. The ball stays on an unseen ground while things come down the road. Each tap
// scores; the first three taps since the ball last landed also make it jump. The run steps the main scene's
// world by hand, 12 times as fast as the clock, or 36 times with a boost. There is no cross: only a crash
// ends the run.
class JumpGameScene : public StorePanel {
public:
    // In design points and the world's time.
    static constexpr float kGravity = -30, kJumpVelocity = 96.6f;

    // Starts a run on the HUD. `JumpTitleScene::prepareGame` must have run before.
    static Weak<JumpGameScene> createPhysicsWorld();
    // The newest run; null once it has ended.
    static Weak<JumpGameScene> sharedManager();

    bool init();
    bool onTouchBegan(const Touch& touch) override;
    void enteredScene() override;

    // After a crash: `revive` continues the run, `end` opens the end panel in its place.
    void revive();
    void end();

    // -- for the ball

    void loadUnlockedKeys();
    // Offers the revive after a moment, or ends the run.
    void scheduleGameOver();

    Weak<BallBody> ball;
    Weak<SpawnManager> spawner;
    RunState state;

private:
    void loadCounters();
    void addWall(int tag, Size size, Vec2 middle);
    void update(float seconds);
    bool onContactBegin(Node& first, Node& second);
    void gameOverCall();

    Weak<Node> field;
    Weak<Label> scoreLabel, coinLabel;
    Weak<KeyRow> keyRow;
};
