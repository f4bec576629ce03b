#pragma once

#include "balljump/run/SpawnRules.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

struct RunState;

// An unseen node at the right edge of a run that sends obstacles, coins, keys and power-ups down the road;
// they become children of its parent, which counts in design points.
class SpawnManager : public Node {
public:
    static std::shared_ptr<SpawnManager> create(RunState& run) { return makeNode<SpawnManager>(run); }
    // That of the newest run, for as long as it lasts.
    static Weak<SpawnManager> sharedManager();
    // The pictures and shapes of all kinds, so that none is read during a run.
    static void preload();

    bool init(RunState& run);
    // Nothing comes of a kind whose picture is missing.
    void addObstacle(const SpawnKind& kind);

private:
    void update(float seconds);
    Node* send(const std::string& name, float height, int tag, int z);

    RunState* state = nullptr; // its scene's
    SpawnRules rules;
    float groundOffset = 0; // from the spawner up to where heights count from
};
