#pragma once

#include "balljump/run/RunTag.h"

// One kind of thing that comes down the road. Its picture and its body have the same name.
struct SpawnKind {
    const char* name;
    float gap;    // seconds until the next thing, at the normal speed
    float height; // of its middle when it appears, counted from the middle of the obstacle "small"
    int tag = RunTag::kObstacle;
};

// Decides when the next thing of a run comes, and which one.
class SpawnRules {
public:
    static constexpr float kNormalSpeed = 12;

    // Pictures and bodies of the obstacles are made from title/obstacles.csv, which repeats the heights.
    static constexpr SpawnKind kKinds[] = {
        {"small", 0.7f, 0},
        {"medsmall", 0.5f, 25},
        {"medium", 1.2f, 75},
        {"large", 1.2f, 150},
        {"234", 2.1f, 250},
        {"121", 1.75f, 125},
        {"122222", 2.6f, 225},
        {"23", 1.75f, 137.5f},
        {"322", 1.75f, 150},
        {"2223", 2.5f, 250},
        {"34", 1.75f, 200},
        {"22", 1.75f, 50},
        {"33", 1.75f, 187.5f},
        {"ring", 1.25f, 187.5f},
        {"menuCoin", 0.5f, 0, RunTag::kCoin}, // twice as likely as the others
        {"menuCoin", 0.5f, 0, RunTag::kCoin},
        {"shield", 1.75f, 50, RunTag::kShield},
        {"boost", 1.75f, 50, RunTag::kBoost},
        {"menuKey", 0.5f, 0, RunTag::kKey},
    };
    static constexpr int kRing = 13, kShield = 16, kBoost = 17, kKey = 18;

    // Called in each frame. Returns the thing that is due, or null. If the score is a positive multiple of 75
    // at that moment, the thing is a key, and the score rises by one so that no second key follows.
    const SpawnKind* advance(float seconds, float speed, int& score);

    // Seconds until the next thing, at the normal speed. They carry over from run to run.
    static inline float gapCountdown = 0;

private:
    static constexpr float kFirstCooldown = 10, kCooldown = 7.5f;
    static constexpr int kScoreForKey = 75;

    float cooldown = kFirstCooldown; // until a power-up may come
    bool forceKey = false;
};
