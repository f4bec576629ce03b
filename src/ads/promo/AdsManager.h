#pragma once

#include "ads/promo/PromoRecord.h"

#include <string>
#include <vector>

// The sibling games that this one promotes, from Replace/Plist/online-config.plist, and the way to them. The
// manager lives for the whole run; main thread.
class AdsManager {
public:
    // The first use reads the lists and picks the first own ad.
    static AdsManager* sharedManager();
    // Puts the manager back to its state at the start of the process.
    static void init();

    // The siblings in the quit dialog, in an order drawn once for the run. Neither this list nor
    // `rewardAdsList` holds this title.
    std::vector<PromoRecord> adsList;
    // The siblings that the own ad may show, sorted by their keys as texts.
    std::vector<PromoRecord> rewardAdsList;
    // The place in `rewardAdsList` of the game that the next own ad shows; 0 when the list is empty.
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
