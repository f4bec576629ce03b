#pragma once

#include "core/GameApplication.h"

#include <string>

// The title's word for a creature, ready to take the "s" of a plural.
inline std::string creaturePluralStem() {
    const std::string& noun = GameApplication::sharedApplication()->creatureNoun;
    return noun == "Fish" ? noun + "e" : noun;
}

inline std::string creaturePlural() {
    return creaturePluralStem() + "s";
}
