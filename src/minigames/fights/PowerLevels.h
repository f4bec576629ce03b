#pragma once

#include "minigames/StoredCounter.h"

#include <vector>

struct PowerLevel {
    struct Enemy {
        int power;
        int productId;
        int secondPower = 0; // of the twin in the same cell, who is fought first; 0: no twin
    };

    int power; // the player's at the start
    std::vector<Enemy> enemies;
};

// The levels of the power fights, by a game's stored level, which may be any number. `isAquatic` chooses the
// creatures of the titles that play under water.
namespace PowerLevels {

inline constexpr int kTowerCount = 35, kLadderCount = 9;

PowerLevel tower(int stored);
PowerLevel tapTower(int stored, bool isAquatic);
PowerLevel floatingTower(int stored);
// For the pillars and the rescue. The enemies' powers rise; the last enemy is the boss or sits in the cage.
PowerLevel ladder(int stored, bool isAquatic);

// What a win stores.
int nextFromOne(int stored);  // after 9999 comes 1
int nextFromZero(int stored); // after 9999 comes 0
int nextWithoutEnd(int stored);

} // namespace PowerLevels

// Counts the wins in a game while its tutorial runs.
struct TutorialCounter {
    StoredCounter stored; // counts from 1
    int lessonCount;

    // The first lesson is 0.
    int lesson() const;
    bool isRunning() const { return lesson() < lessonCount; }
    void advance() const;
};
