#pragma once

#include <string>

// A sibling game as the property list names it: one text of up to seven fields between commas, in this order.
struct PromoRecord {
    std::string name;
    std::string packageId;
    std::string icon = "adicon-default-8.png";
    std::string storeAppId; // in the other platform's store
    std::string loadingImage = "adloding-default";
    int reportNumber = 0;
    int weight = 0; // its chance of being the own ad
};
