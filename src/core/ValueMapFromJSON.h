#pragma once

#include "engine/system/Value.h"

#include <string>

// Reads JSON texts and asset files into the same containers as plists. Whatever does not hold the wanted map
// or list gives an empty one. Safe from any thread.
class ValueMapFromJSON {
public:
    static ValueMap getValueMapFromJsonString(const std::string& text);
    static ValueMap getValueMapFromJsonFile(const std::string& path);
    static ValueList getValueVectorFromJsonFile(const std::string& path);
};
