#pragma once

#include "engine/draw/DrawList.h"
#include "engine/tree/Geometry.h"
#include "engine/tree/Input.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Action;
class Application;
class Node;
class Scene;

// Runs the frames, for hosts, tests and the engine's own parts; game code uses only `kNominalFrame`. The
// order of a frame: posted tasks, timers in the order in which they were set, actions, automatic physics, the
// pending scene change, actions that look at other nodes, drawing, destruction of what was removed.
class Engine {
public:
    static constexpr float kNominalFrame = 0.016666668f;

    static Engine& shared();

    // -- host

    void setFrameSize(Size pixels);
    // In frame pixels from the lower left.
    void setSafeArea(Rect area);
    bool launch(Application& application);
    void enterBackground();
    void enterForeground();
    bool isStopped() const;
    // Seconds between frames, as the game has asked for.
    float frameInterval() const;

    // The game time of a frame that comes `seconds` after the last one. In the first frame after a finger has
    // lifted or the back key was released, it is 0.1 at most: the rest went into loading what the tap has
    // opened, and nobody has seen that yet. Other frames count in full, or players with slow phones would
    // earn less.
    float frameTime(float seconds);
    // Runs one frame of `seconds`. It draws nothing itself: `drawList` then has what is to be drawn.
    void step(float seconds);
    const DrawList& drawList() const;
    // Ends all scenes, tasks and nodes without another frame: at exit, and between tests.
    void clear();

    // Window units, y up.
    void touchBegan(int finger, Vec2 location);
    void touchMoved(int finger, Vec2 location);
    void touchEnded(int finger, Vec2 location);
    void touchCancelled(int finger, Vec2 location);
    void keyReleased(int code);

    // -- for tests and the benchmark program

    // False where a touch that begins now does nothing; see TapRuns.
    bool takesTouch(Vec2 location);

    int nodeCount() const;
    int timerCount() const;
    int actionCount() const;

private:
    Engine() = default;
    ~Engine() = delete; // lives as long as the process
};
