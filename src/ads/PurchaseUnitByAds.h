#pragma once

#include <string>

// How far the player is with an item that is unlocked by videos. Whoever changes `watchedCount` or `claimed`
// must store them with `updateAndSetData`. No screen of this title uses this class.
class PurchaseUnitByAds {
public:
    static constexpr int neededCount = 50;

    // Reads the stored record, or starts from 0 without a readable one.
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
