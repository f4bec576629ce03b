/*
 * Passes the key to the host app's Java class for Tenjin.
 */
#include "services/KALOTenjin.h"

#include "core/JavaClasses.h"
#include "engine/system/HostMethod.h"

void KALOTenjin::initTenjin(const std::string& key) {
    HostMethod::call<JavaClasses::kTenjinManager, "initTenjin">(key);
}
