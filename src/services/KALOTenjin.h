#pragma once

#include <string>

// The host app's attribution SDK.
class KALOTenjin {
public:
    static void initTenjin(const std::string& key);
    // This platform's SDK takes no conversion value. An SDK that takes one is to be called here.
    static void updateConversionValue(int /*value*/) {}
};
