#pragma once

#include "engine/tree/Geometry.h"

#include <string>

struct ContextAttributes {
    int red = 8, green = 8, blue = 8, alpha = 8, depth = 24, stencil = 8;
};

// The calls of the engine into the game. There is one instance, made by the host's start-up code and never
// destroyed while the process runs.
class Application {
public:
    Application();
    virtual ~Application();

    virtual ContextAttributes contextAttributes() { return {}; }
    // Before the first frame; shows the first scene. False: the game can't start.
    virtual bool launched() = 0;
    virtual void enteredBackground() = 0;
    virtual void enteredForeground() = 0;

    static Application* instance();
};

// Makes the game's one instance; defined by the game, called once by the host's start-up code.
Application* createApplication();

// The window's view as the game sets it up at launch.
namespace View {

bool isOpen();
void open(const std::string& name);
Size frameSize();
// The frame's size in the units of the scenes. If its proportions are not those of `frameSize`, the scenes
// are stretched.
void setDesignSize(Size size);
void setFrameInterval(float seconds);

} // namespace View

// The game stops the frame loop in the background. That time is not made up for afterwards.
namespace FrameLoop {

void stop();
void start();

} // namespace FrameLoop
