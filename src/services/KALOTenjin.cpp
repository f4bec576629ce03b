#include "services/KALOTenjin.h"

#include "core/JavaClasses.h"
#include "engine/system/HostBridge.h"

void KALOTenjin::initTenjin(const std::string& key) {
    HostBridge::call(JavaClasses::kTenjinManager, "initTenjin", "(Ljava/lang/String;)V", {key});
}
