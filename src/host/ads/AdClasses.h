#pragma once

#include "engine/system/HostBridge.h"

#include <string>
#include <vector>

// The Java classes of the ad networks as the stand-in on Linux plays them: which methods they have, and
// through which callbacks they answer. A class is named by its path below appbridge/.
namespace AdClasses {

inline constexpr char kConsent[] = "ConsentManager";

struct Method {
    const char* name = nullptr; // null: the class has none
    const char* descriptor = "()V";
};

struct Callback {
    const char* name = nullptr; // null: the class reports nothing
    HostBridge::Arguments arguments = {};
};

// Keeps one ad, or one for each ad unit if `isLoaded` takes a unit's id.
struct Slot {
    enum class Kind { Video, Interstitial, Banner };

    const char* type;
    Kind kind;
    Method load, isLoaded = {}, show = {};
    Callback loaded = {}, failedToLoad = {}, failedToShow = {}, completed = {}, closed = {};
};

// Starts an SDK or prepares a slot, and needs no answer.
struct QuietMethod {
    const char* type;
    Method method;
};

const std::vector<Slot>& slots();
const std::vector<QuietMethod>& quietMethods();

// The class's name without its package.
std::string shortName(const std::string& type);
bool has(const std::string& shortName);

} // namespace AdClasses
