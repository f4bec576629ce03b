#pragma once

#include <functional>
#include <string>

// What the phone, or the window that stands in for it, tells about itself and does for the game. A host sets
// these functions before launch. Without `language`, the language is "en"; any other function that is left
// out does nothing.
namespace Device {

struct Host {
    std::string appVersion = "13.62";      // any text; its leading number counts
    std::function<std::string()> language; // "en", "fil"; asked at each use
    std::function<void()> vibrate;
    std::function<void(bool)> keepScreenOn;
    std::function<void(const std::string&)> openUrl;
    std::function<void()> quit;
};

void setHost(Host host);

std::string appVersion();
std::string language();
void vibrate();
void keepScreenOn(bool on);
void openUrl(const std::string& url);
// The frame loop stops after the current frame, then the process ends.
void quit();

} // namespace Device
