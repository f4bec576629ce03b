// The entry points of the shared library: the native methods of the host app's class appbridge.GameSurface.
// HOSTING.md tells when they are called. All calls come from the one thread that holds the graphics context.
// That thread becomes the game's main thread.

#include "engine/draw/Renderer.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/HostCallback.h"
#include "engine/system/HostMethod.h"
#include "engine/system/Log.h"
#include "engine/system/Settings.h"
#include "engine/tree/Application.h"
#include "engine/tree/Engine.h"

// These calls come from the main thread, so they are not posted to it.
#define SURFACE_CALL HOST_CALLBACK_ANY_THREAD

namespace {

constexpr char kHostClass[] = "appbridge/GameSurface";
constexpr double kLongestFrame = 3600; // a longer one is a mistake, and would keep the timers busy for ever

struct Surface {
    Size pixels;   // at present
    Size launched; // at the launch; the game keeps that size, and is stretched when the surface changes
    std::unique_ptr<Renderer> renderer; // null until the game has been launched
};

// Never destroyed: at the end of the process no context is current.
Surface& surface = *new Surface;

// The host counts pixels from the top left.
Vec2 inGame(double x, double y) {
    return {static_cast<float>(x / surface.pixels.width) * surface.launched.width,
            static_cast<float>(1 - y / surface.pixels.height) * surface.launched.height};
}

void passFinger(void (Engine::*touch)(int, Vec2), int finger, double x, double y) {
    if (surface.renderer)
        (Engine::shared().*touch)(finger, inGame(x, y));
}

} // namespace

// -- before the launch

SURFACE_CALL(GameSurface, prepare, (std::string)assetFolder, (std::string)writableFolder,
             (std::string)language, (std::string)appVersion) {
    Files::setAssetFolder(assetFolder);
    Files::setWritableFolder(writableFolder);
    Settings::reload();
    Device::setHost({
        .appVersion = appVersion,
        .language = [language] { return language; },
        .vibrate = [] { HostMethod::call<kHostClass, "vibrate">(); },
        .keepScreenOn = [](bool on) { HostMethod::call<kHostClass, "keepScreenOn">(on); },
        .openUrl = [](const std::string& url) { HostMethod::call<kHostClass, "openUrl">(url); },
        .quit = [] { HostMethod::call<kHostClass, "quit">(); },
    });
}

SURFACE_CALL(GameSurface, storeText, (std::string)key, (std::string)text) {
    Settings::setText(key, text);
}

// -- surface and frames

// `top` and `bottom` are the heights, in pixels, of the cut-out at the top and the strip at the bottom.
SURFACE_CALL(GameSurface, onSurface, (int)width, (int)height, (int)top, (int)bottom) {
    if (width <= 0 || top < 0 || bottom < 0 || height - top <= bottom)
        return Log::line("The host app's surface has no room");
    surface.pixels = {static_cast<float>(width), static_cast<float>(height)};
    if (!surface.renderer) {
        surface.launched = surface.pixels;
        const Rect safeArea{0, static_cast<float>(bottom), surface.pixels.width,
                            static_cast<float>(height - top - bottom)};
        Engine& engine = Engine::shared();
        engine.setFrameSize(surface.launched);
        engine.setSafeArea(safeArea);
        static Application& game = *createApplication(); // a launch that failed may be tried again
        if (!engine.launch(game))
            return Device::quit();
    }
    // Pictures and glyphs keep their pixels, so a new renderer draws all that the old one did.
    surface.renderer.reset();
    surface.renderer = std::make_unique<Renderer>();
}

SURFACE_CALL(GameSurface, drawFrame, (double)seconds) {
    if (!surface.renderer)
        return;
    const bool isTime = seconds > 0 && seconds < kLongestFrame;
    Engine& engine = Engine::shared();
    engine.step(engine.frameTime(isTime ? static_cast<float>(seconds) : 0));
    surface.renderer->show(engine.drawList(), surface.launched, static_cast<int>(surface.pixels.width),
                           static_cast<int>(surface.pixels.height));
}

SURFACE_CALL(GameSurface, onPaused) {
    if (surface.renderer && !Engine::shared().isStopped())
        Engine::shared().enterBackground();
}

SURFACE_CALL(GameSurface, onResumed) {
    if (surface.renderer && Engine::shared().isStopped())
        Engine::shared().enterForeground();
}

// -- input

SURFACE_CALL(GameSurface, onFingerDown, (int)finger, (double)x, (double)y) {
    passFinger(&Engine::touchBegan, finger, x, y);
}

SURFACE_CALL(GameSurface, onFingerMoved, (int)finger, (double)x, (double)y) {
    passFinger(&Engine::touchMoved, finger, x, y);
}

SURFACE_CALL(GameSurface, onFingerUp, (int)finger, (double)x, (double)y) {
    passFinger(&Engine::touchEnded, finger, x, y);
}

SURFACE_CALL(GameSurface, onFingerCancelled, (int)finger, (double)x, (double)y) {
    passFinger(&Engine::touchCancelled, finger, x, y);
}

SURFACE_CALL(GameSurface, onBackKey) {
    Engine::shared().keyReleased(KeyEvent::kBack);
}
