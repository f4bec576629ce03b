#pragma once

#include "engine/system/Value.h"

#include <string>

// JSON texts and asset files as the containers that plists are read into. A text that is malformed or
// missing, or holds a list instead of a map or the reverse, gives an empty container. Safe from any thread.
class ValueMapFromJSON {
public:
    static ValueMap getValueMapFromJsonString(const std::string& text);
    static ValueMap getValueMapFromJsonFile(const std::string& path);
    static ValueList getValueVectorFromJsonFile(const std::string& path);
};
