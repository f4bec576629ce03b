#pragma once

#include "engine/system/HostMethod.h"

#include <string>

// A place for an ad in a Java class of the host app: the methods that load the ad, ask whether it is loaded,
// and show it. The Java side owns the ad; answers come back through AdCallbacks.cpp. If the class or a method
// is missing, there is no ad. Main thread.
struct AdSlot {
    // `loadMethod` takes the unit. Where it only stores the unit, `fetchMethod` then loads the ad; otherwise
    // `fetchMethod` is "".
    template <HostMethod::Name javaClass, HostMethod::Name loadMethod, HostMethod::Name fetchMethod,
              HostMethod::Name isLoadedMethod, HostMethod::Name showMethod, bool severalUnits = false>
    static constexpr AdSlot in() {
        const auto load = [](const std::string& unit) {
            HostMethod::call<javaClass, loadMethod>(unit);
            if constexpr (!fetchMethod.empty())
                HostMethod::call<javaClass, fetchMethod>();
        };
        if constexpr (severalUnits)
            return {load, HostMethod::call<javaClass, isLoadedMethod, bool>,
                    HostMethod::call<javaClass, showMethod>, true};
        else
            return {load,
                    [](const std::string&) { return HostMethod::call<javaClass, isLoadedMethod, bool>(); },
                    [](const std::string&) { HostMethod::call<javaClass, showMethod>(); }, false};
    }

    void (*load)(const std::string& unit);
    bool (*isLoaded)(const std::string& unit); // asks the host app anew each time
    void (*show)(const std::string& unit);
    bool keepsSeveralUnits; // one ad for each unit; otherwise `isLoaded` and `show` ignore `unit`
};
