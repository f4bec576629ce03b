#pragma once

#include "engine/tree/Geometry.h"

#include <functional>
#include <memory>

class Body;
class DrawList;
class Node;

// The physics of one scene, owned by the scene. The same input gives the same result, whatever games have
// used the world before. The settings stay as the last game left them, so each game sets its own:
//
//     void enteredScene() override { PhysicsWorld::of(*this).stepByHand({0, -40 * scale()}); }
//     eachFrame("physics", [this](float seconds) { PhysicsWorld::of(*this).stepFrame(seconds, 12); });
//
// `stepFrame` takes longer steps in longer frames, and uneven steps make things in a heap kick each other
// away. For heaps use steps of one length, as `PuzzleParts::startWorld` does.
class PhysicsWorld {
public:
    // The world of the scene that holds the node, or of the running scene while no scene holds it.
    static PhysicsWorld& of(const Node& node);
    // A frame's time in the world, 1/20 second at most: after a longer frame, things would leap ahead.
    static float frameTime(float seconds);
    // For the launcher: every world draws its outlines, whatever the games set.
    static void forceDebugDrawing(bool value);
    // Keeps the physics library's greeting off standard output, where it looks like a fault. Only for
    // programs of our own, before they start a thread: under a host app that output is not ours to redirect.
    static void hideGreeting();

    PhysicsWorld();
    ~PhysicsWorld();

    // -- settings

    void setGravity(Vec2 value);
    // When true, the world steps after the actions of each frame, by the frame's time x speed.
    void setAutomaticStepping(bool value) { automatic = value; }
    void setSpeed(float value);
    // Draws the outlines of all shapes, in front of the scene.
    void setDebugDrawing(bool value) { outlined = value; }
    // Sets the world up for a game that calls `stepFrame`.
    void stepByHand(Vec2 gravity);

    // -- time

    // Steps by exactly this time, whatever the speed is, in parts of 1/60 second at most.
    void step(float seconds);
    // Each step is half a frame long: with 12 steps the world runs six times as fast as the clock.
    void stepFrame(float seconds, int steps);
    // Asks for the number of steps again after each step, as a contact may change it.
    void stepFrame(float seconds, const std::function<int()>& steps);

    // -- for the engine

    void finishFrame(float seconds);
    void draw(DrawList& list);

    // -- figures for tests and the benchmark program

    int bodyCount() const;
    long stepCount() const { return stepsDone; }

private:
    friend class Body;
    struct Member;
    struct Space;

    void add(Body& body);
    void remove(const Body& body);
    void dropEmptySpace();

    std::unique_ptr<Space> space; // only while there are bodies
    Vec2 pull;
    float speed = 1;
    bool automatic = false, outlined = false;
    long stepsDone = 0;
};
