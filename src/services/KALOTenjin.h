#pragma once

#include <string>

// The host app's attribution SDK.
class KALOTenjin {
public:
    static void initTenjin(const std::string& key);
    // This platform's SDK takes no conversion value; one that does is called here.
    static void updateConversionValue(int /*value*/) {}
};
