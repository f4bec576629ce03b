#pragma once

#include "services/KALOFirebaseManager.h"

#include <string>

// An analytics event that carries nothing but its name.
inline void sendPlainEvent(const std::string& name) {
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent(name);
}
