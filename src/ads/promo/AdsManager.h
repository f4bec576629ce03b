#pragma once

#include "ads/promo/PromoRecord.h"

#include <string>
#include <vector>

// The sibling games that this one promotes, from Replace/Plist/online-config.plist, and the way to them. For
// the whole run; main thread.
class AdsManager {
public:
    // The first use reads the lists and picks the first own ad.
    static AdsManager* sharedManager();
    // As at the start of the process.
    static void init();

    // Neither list holds this title itself. The quit dialog's, in an order drawn once for the run:
    std::vector<PromoRecord> adsList;
    // Those of the own ad, by their keys as texts:
    std::vector<PromoRecord> rewardAdsList;
    // The place in that list of the sibling that the next own ad shows; outside the list only when it is
    // empty.
    int currentCrossPromoIndex = -1;

    // Both pick anew by the weights; the second one stores the pick.
    int getCurrentCrossPromoIndex() const;
    int setCurrentCrossPromoIndex();

    // Launches the sibling when it is installed, otherwise opens its page in the store.
    static void openURLAds(const std::string& packageId, const std::string& placement);

private:
    void parseData();
    void fetchStatistics() const;
};
