#pragma once

#include "ads/promo/PromoRecord.h"

#include <string>
#include <vector>

// Lists the sibling games that this one promotes, from Replace/Plist/online-config.plist, and opens them. The
// manager lives for the whole run; main thread.
class AdsManager {
public:
    // The first use reads the lists and picks the sibling that the game's own ad shows first.
    static AdsManager* sharedManager();
    // Puts the manager back to its state at the start of the process.
    static void init();

    // The siblings in the quit dialog, in an order drawn once for the run. Neither this list nor
    // `rewardAdsList` contains this game itself.
    std::vector<PromoRecord> adsList;
    // The siblings that the game's own ad may show.
    std::vector<PromoRecord> rewardAdsList;
    // The place in `rewardAdsList` of the sibling that the game's own ad shows next; 0 when the list is
    // empty.
    int currentCrossPromoIndex = -1;

    // Both functions pick anew by the weights; only `setCurrentCrossPromoIndex` stores the pick.
    int getCurrentCrossPromoIndex() const;
    int setCurrentCrossPromoIndex();

    // Launches the sibling when it is installed, otherwise opens its page in the store.
    static void openURLAds(const std::string& packageId, const std::string& placement);

private:
    void parseData();
    void fetchStatistics() const;
};
