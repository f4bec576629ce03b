#pragma once

#include <string>

// A place for one ad in a Java class of the host app, as a row: the methods that fill it, ask it and show it.
// The Java side owns the ad; answers come back through AdCallbacks.cpp. A class or method that is missing has
// no ad. Main thread.
struct AdSlot {
    const char* javaClass;
    const char* loadMethod;  // takes the unit
    const char* fetchMethod; // follows it where that one only names the unit; else null
    const char* isLoadedMethod;
    const char* showMethod;
    bool keepsSeveralUnits = false; // query and show name the unit too

    void load(const std::string& unit) const;
    // Asks the host app anew each time.
    bool isLoaded(const std::string& unit = {}) const;
    void show(const std::string& unit) const;
};
