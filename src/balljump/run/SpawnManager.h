#pragma once

#include "balljump/run/SpawnRules.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

struct RunState;

// Sends obstacles, coins, keys and power-ups down the road of a run. It is an unseen node at the right edge;
// whatever it sends becomes a child of the spawner's parent, whose units are design points.
class SpawnManager : public Node {
public:
    static std::shared_ptr<SpawnManager> create(RunState& run) { return makeNode<SpawnManager>(run); }
    // The spawner of the newest run; null once that run is gone.
    static Weak<SpawnManager> sharedManager();
    // Loads the pictures and shapes of all kinds, so that none is read during a run.
    static void preload();

    bool init(RunState& run);
    // Sends nothing when the kind's picture is missing.
    void addObstacle(const SpawnKind& kind);

private:
    void update(float seconds);
    Node* send(const std::string& name, float height, int tag, int z);

    RunState* state = nullptr; // owned by the run's scene
    SpawnRules rules;
    float groundOffset = 0; // how far above the spawner a kind with `height` 0 appears
};
