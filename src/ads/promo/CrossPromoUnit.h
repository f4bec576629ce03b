#pragma once

#include "ads/promo/PromoRecord.h"

#include <memory>
#include <string>

class Skeleton;

// How a sibling game is presented: its record, completed from the table of the games whose films, logos and
// tunes are known. A package outside that table is presented as the default sibling, in every field.
struct CrossPromoUnit {
    static CrossPromoUnit create(const PromoRecord& record);

    // The looping logo; null when its files are missing.
    std::shared_ptr<Skeleton> getAnimationLogo() const;

    int videoId = 7655, logoVideoId = 7661;
    std::string packageId = "com.olvanesta.tidefossil";
    std::string iconName = PromoRecord().icon;
    std::string displayName = "Tide Fossil";
    std::string soundPath = "Replace/Sound/Ad/tide-fossil.mp3";
    int reportNumber = 0;
    bool isKnownTitle = false;
};
