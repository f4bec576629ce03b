#pragma once

#include "core/LocalizationManager.h"

#include <string>

// An English text of the game, translated into the player's language.
inline std::string localized(const std::string& text) {
    return LocalizationManager::sharedManager()->getLocalizedString(text);
}
