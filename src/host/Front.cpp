#include "host/Front.h"

#include "engine/tree/Engine.h"
#include "host/HostTable.h"
#include "host/ads/AdPicture.h"
#include "host/ads/HostAds.h"

#include <optional>
#include <utility>

namespace {

bool isWindowHidden = false;
bool isGameAway = false;
std::optional<int> fingerOnCross;

void follow() {
    const bool isAway = isWindowHidden || HostAds::page();
    if (std::exchange(isGameAway, isAway) != isAway)
        isAway ? Engine::shared().enterBackground() : Engine::shared().enterForeground();
}

} // namespace

void Front::beforeFrame(double seconds) {
    HostTable::advance(seconds);
    follow();
}

void Front::afterFrame() {
    HostAds::raisePage();
    follow();
}

void Front::setHidden(bool isHidden) {
    isWindowHidden = isHidden;
    follow();
}

// All touches go to the engine. It ignores them while the game is in the background, and ignores a finger
// that it has not seen come down.

void Front::touchBegan(int finger, Vec2 location) {
    if (HostAds::page() && AdPicture::crossArea().contains(location))
        fingerOnCross = finger;
    Engine::shared().touchBegan(finger, location);
}

void Front::touchMoved(int finger, Vec2 location) {
    Engine::shared().touchMoved(finger, location);
}

void Front::touchEnded(int finger, Vec2 location) {
    if (fingerOnCross == finger) {
        fingerOnCross.reset();
        if (AdPicture::crossArea().contains(location))
            HostAds::closePage();
    }
    Engine::shared().touchEnded(finger, location);
}

void Front::back() {
    if (HostAds::page())
        HostAds::closePage();
    else
        Engine::shared().keyReleased(KeyEvent::kBack);
}
