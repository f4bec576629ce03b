#include "host/Window.h"

#include "engine/draw/Renderer.h"
#include "engine/system/Log.h"
#include "host/Front.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>

namespace {

constexpr long long kMouse = -1;

} // namespace

struct Window::Handles {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
};

static bool startVideo() {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // Ctrl-C ends the game at once
    bool hasDisplay =
        std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY") || std::getenv("SDL_VIDEODRIVER");
    if (hasDisplay && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0)
        return true;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

std::unique_ptr<Window> Window::open(const std::string& title, Size frame, const ContextAttributes& context) {
    auto failed = [] {
        Log::line(std::string("Can't draw: ") + SDL_GetError());
        return nullptr;
    };
    if (!startVideo())
        return failed();

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_RED_SIZE, context.red);
    SDL_GL_SetAttribute(SDL_GL_GREEN_SIZE, context.green);
    SDL_GL_SetAttribute(SDL_GL_BLUE_SIZE, context.blue);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, context.alpha);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, context.depth);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, context.stencil);

    std::unique_ptr<Window> window(new Window);
    window->handles = std::make_unique<Handles>();
    window->frame = frame;
    window->shown = std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen";

    // A phone's picture is often higher than a computer's screen. It is drawn at full size all the same, and
    // scaled down to a window that fits.
    float scale = 1;
    if (SDL_Rect screen; window->shown && SDL_GetDisplayUsableBounds(0, &screen) == 0)
        scale = std::min({1.0f, screen.w / frame.width, screen.h / frame.height});
    window->handles->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                               std::max(1, static_cast<int>(frame.width * scale)),
                                               std::max(1, static_cast<int>(frame.height * scale)),
                                               SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window->handles->window)
        return failed();
    window->handles->context = SDL_GL_CreateContext(window->handles->window);
    if (!window->handles->context)
        return failed();

    SDL_DisplayMode mode;
    bool waits = window->shown && SDL_GL_SetSwapInterval(1) == 0;
    window->refreshes = waits && SDL_GetWindowDisplayMode(window->handles->window, &mode) == 0 &&
                        mode.refresh_rate >= 59 && mode.refresh_rate <= 61;
    if (!window->refreshes)
        SDL_GL_SetSwapInterval(0);
    return window;
}

Window::~Window() {
    if (handles->context)
        SDL_GL_DeleteContext(handles->context);
    if (handles->window)
        SDL_DestroyWindow(handles->window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Vec2 Window::toFrame(float x, float y) const {
    return {x * frame.width, (1 - y) * frame.height};
}

int Window::fingerNumber(long long id) {
    auto known = fingers.find(id);
    if (known != fingers.end())
        return known->second;
    int number = 0;
    while (std::ranges::any_of(fingers, [&](auto& finger) { return finger.second == number; }))
        ++number;
    return fingers[id] = number;
}

bool Window::passInput() {
    bool isOpen = true;
    int width = 1, height = 1;
    SDL_GetWindowSize(handles->window, &width, &height);
    auto mouse = [&](int x, int y) {
        return toFrame(static_cast<float>(x) / width, static_cast<float>(y) / height);
    };
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
        case SDL_QUIT:
            isOpen = false;
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) {
                SDL_CaptureMouse(SDL_TRUE); // a drag may leave the window
                Front::touchBegan(fingerNumber(kMouse), mouse(event.button.x, event.button.y));
            }
            break;
        case SDL_MOUSEMOTION:
            if (fingers.contains(kMouse))
                Front::touchMoved(fingerNumber(kMouse), mouse(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT && fingers.contains(kMouse)) {
                SDL_CaptureMouse(SDL_FALSE);
                Front::touchEnded(fingerNumber(kMouse), mouse(event.button.x, event.button.y));
                fingers.erase(kMouse);
            }
            break;
        case SDL_FINGERDOWN:
            Front::touchBegan(fingerNumber(event.tfinger.fingerId),
                              toFrame(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERMOTION:
            Front::touchMoved(fingerNumber(event.tfinger.fingerId),
                              toFrame(event.tfinger.x, event.tfinger.y));
            break;
        case SDL_FINGERUP:
            Front::touchEnded(fingerNumber(event.tfinger.fingerId),
                              toFrame(event.tfinger.x, event.tfinger.y));
            fingers.erase(event.tfinger.fingerId);
            break;
        case SDL_KEYUP:
            if (event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK)
                Front::back();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
                Front::setHidden(true);
            else if (event.window.event == SDL_WINDOWEVENT_RESTORED)
                Front::setHidden(false);
            break;
        }
    }
    return isOpen;
}

void Window::show(Renderer& renderer) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(handles->window, &width, &height);
    renderer.present(width, height);
    SDL_GL_SwapWindow(handles->window);
}
