#pragma once

#include "engine/Value.h"

#include <string>

// JSON from outside as the engine's values, of the same kind as plists. What is malformed, missing, nested
// more than 100 levels deep or of the other kind reads as empty. Whole numbers beyond 32 bits are no use to
// the game: up to 4294967295 they turn negative, further ones are empty values. Safe from any thread.
class ValueMapFromJSON {
public:
    static ValueMap getValueMapFromJsonString(const std::string& text);
    static ValueMap getValueMapFromJsonFile(const std::string& path);
    static ValueList getValueVectorFromJsonFile(const std::string& path);
};
