#pragma once

#include <string>

// How far the player is with an item that is unlocked by videos. Its owner raises `watchedCount`, sets
// `claimed` and writes the record back. No screen of this title uses it.
class PurchaseUnitByAds {
public:
    static constexpr int neededCount = 50;

    // The stored record; one that is missing or can't be read starts from nothing.
    static PurchaseUnitByAds create(const std::string& id);

    // "watched;needed;claimed", or "0" for none. The setter flushes the settings.
    static std::string getUDInfoForPurchaseUnitByAds(const std::string& id);
    static void setUDInfoForPurchaseUnitByAds(const std::string& id, const std::string& data);

    // True at exactly the needed count, not beyond it.
    bool isWatchCompleted() const { return watchedCount == neededCount; }
    bool isClaimCompleted() const { return claimed != 0; }
    void updateAndSetData() const;

    std::string unitId = "0";
    int watchedCount = 0;
    int claimed = 0;
};
