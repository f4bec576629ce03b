#pragma once

#include "balljump/run/SpawnRules.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

// An unseen node at the right edge of a run that sends obstacles, coins, keys and power-ups down the road;
// they become children of its parent, which counts in design points. It also holds the state of the run.
class SpawnManager : public Node {
public:
    static std::shared_ptr<SpawnManager> create() { return makeNode<SpawnManager>(); }
    // That of the newest run, for as long as it lasts.
    static Weak<SpawnManager> sharedManager();
    // The pictures and shapes of all kinds, so that none is read during a run.
    static void preload();

    bool init();
    // Nothing comes of a kind whose picture is missing.
    void addObstacle(const SpawnKind& kind);

    float speed = SpawnRules::kNormalSpeed; // of the world against the clock; 0 after a crash
    bool gameOver = false;
    bool landed = false; // since the start or the last revive

private:
    void update(float seconds);
    Node* send(const std::string& name, float height, int tag, int z);

    SpawnRules rules;
    float groundOffset = 0; // from the spawner up to where heights count from
};
