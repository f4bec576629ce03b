#pragma once

#include "engine/system/Value.h"

#include <string>

// JSON texts and asset files as the containers that plists are read into. What is malformed, missing or of
// the other kind is empty. Safe from any thread.
class ValueMapFromJSON {
public:
    static ValueMap getValueMapFromJsonString(const std::string& text);
    static ValueMap getValueMapFromJsonFile(const std::string& path);
    static ValueList getValueVectorFromJsonFile(const std::string& path);
};
