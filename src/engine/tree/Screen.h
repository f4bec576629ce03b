#pragma once

#include "engine/tree/Geometry.h"
#include "engine/tree/Node.h"
#include "engine/tree/Weak.h"

#include <functional>
#include <memory>

class PhysicsWorld;
class Scene;

// The window, and the scenes that fill it.
namespace Screen {

// The window, and its part without cut-out and navigation bar. Readable at any time.
Size size();
Rect safeArea();

// A change of scene takes place after the frame's actions, wherever in the frame it was asked for. The first
// frame after the change counts as one nominal frame, however long the change took.
void run(std::shared_ptr<Scene> first);
void replace(std::shared_ptr<Scene> scene);
// The covered scene keeps its nodes and rests until `pop`.
void push(std::shared_ptr<Scene> scene);
void pop();
Scene* scene();

} // namespace Screen

// The root of what the window shows, on a background of the scene's colour.
class Scene : public Node {
public:
    static std::shared_ptr<Scene> create();
    bool init();

private:
    friend class Engine;
    friend class PhysicsWorld;

    mutable std::shared_ptr<PhysicsWorld> physics; // made at its first use
};

namespace MainThread {

// Runs `task` once on the main thread in the next frame, first in, first out. Any thread may call this, also
// before there is a scene. The task is dropped when `owner` is gone by then.
void post(Weak<Tracked> owner, std::function<void()> task);
// Without an owner, for work that belongs to the application as a whole.
void post(std::function<void()> task);
bool isCurrent();

} // namespace MainThread
