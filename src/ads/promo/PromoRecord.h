#pragma once

#include <string>

// A sibling game. The property list describes it in one text: up to seven fields, separated by commas, in the
// order of these members.
struct PromoRecord {
    std::string name;
    std::string packageId;
    std::string icon = "adicon-default-8.png";
    std::string storeAppId; // in the other platform's store
    std::string loadingImage = "adloding-default";
    int reportNumber = 0;
    int weight = 0; // its chance of being shown in the game's own ad
};
