#pragma once

// The state of a run of the ball jump, and what a tap or a touched thing changes in it. The run's scene owns
// the state and shows the numbers, the ball shows its own part, and the end panel pays.
struct RunState {
    static constexpr int kJumps = 3;

    enum class Ball {
        Plain,
        Blinking, // nothing hurts it
        Shielded, // the next obstacle breaks the shield
        Boosted,  // nothing hurts it, and the world is faster
        Crashed,
    };

    // Scores a point unless the ball has crashed. True when the ball jumps.
    bool tap();
    // The ball has met the thing with this tag. False when the contact needs neither a sound nor an effect.
    bool touch(int tag);
    // Called after a video, when the shield breaks, and when a power-up ends.
    void revive();
    // Ends the blinking, but not a power-up that was caught during it.
    void endBlink();

    bool hasCrashed() const { return ball == Ball::Crashed; }
    // The seconds that pass in the run's world in one second of the clock.
    float speed() const;

    int score = 0;
    int coins = 0; // each is paid as a gem
    int jumps = 0; // since the ball was on the ground or revived
    Ball ball = Ball::Plain;
    bool landed = false; // since the start or the last revive
};
