#pragma once

#include "engine/draw/Texture.h"

class DrawList;

// Draws lists with the graphics context that is current; for hosts.
class Renderer {
public:
    Renderer();
    ~Renderer();

    // Draws into the renderer's own picture, so that the result is the same on every screen and driver.
    void draw(const DrawList& list, Size window);
    // Copies the last picture to the window.
    void present(int framePixelWidth, int framePixelHeight);
    // `draw` and `present` in one call. If the window has the list's size and a stencil, the list is drawn
    // directly on the window: on a phone, copying the picture would be a good part of a frame's work.
    void show(const DrawList& list, Size window, int framePixelWidth, int framePixelHeight);
    Bitmap read() const;

    int drawCalls() const;

private:
    struct Context;
    std::unique_ptr<Context> context;
};
