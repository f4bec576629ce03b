#include "ads/networks/AdSlot.h"

#include "engine/system/HostBridge.h"

void AdSlot::load(const std::string& unit) const {
    HostBridge::call(javaClass, loadMethod, "(Ljava/lang/String;)V", {unit});
    if (fetchMethod)
        HostBridge::call(javaClass, fetchMethod, "()V");
}

bool AdSlot::isLoaded(const std::string& unit) const {
    return keepsSeveralUnits
               ? HostBridge::callBool(javaClass, isLoadedMethod, "(Ljava/lang/String;)Z", {unit})
               : HostBridge::callBool(javaClass, isLoadedMethod, "()Z");
}

void AdSlot::show(const std::string& unit) const {
    if (keepsSeveralUnits)
        HostBridge::call(javaClass, showMethod, "(Ljava/lang/String;)V", {unit});
    else
        HostBridge::call(javaClass, showMethod, "()V");
}
