#pragma once

#include "engine/tree/Application.h"
#include "engine/tree/Geometry.h"

#include <map>
#include <memory>
#include <string>

class Renderer;

// The window and the graphics context; passes on what the player does in it. Without a display there is only
// the context; the pictures come out the same.
class Window {
public:
    // Null, with a log line, when there is no way to draw.
    static std::unique_ptr<Window> open(const std::string& title, Size frame,
                                        const ContextAttributes& context);
    ~Window();

    bool isShown() const { return shown; }
    // False once the player has closed the window.
    bool passInput();
    void show(Renderer& renderer);
    // True when `show` waits for the screen's next refresh and the screen refreshes 60 times a second.
    bool keepsTime() const { return refreshes; }

private:
    struct Handles;

    Window() = default;
    Vec2 toFrame(float x, float y) const; // from fractions of the window, y down
    int fingerNumber(long long id);

    std::unique_ptr<Handles> handles;
    Size frame;
    bool shown = false;
    bool refreshes = false;
    std::map<long long, int> fingers; // the mouse counts as a finger
};
