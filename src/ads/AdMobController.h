#pragma once

#include "engine/tree/Weak.h"
#include "services/KALOFirebaseManager.h"

#include <string>

// The hub for the rewarded videos of all networks, not only AdMob's. Their callbacks arrive here on the main
// thread and go on to VideoAdsManager, or are dropped while that has not started. The hub also tells the
// managers of videos and of interstitials when their search orders have come. It lives for the whole run.
class AdMobController : public Tracked, public AdListener {
public:
    static AdMobController* sharedManager();

    void searchOrdersLoaded() override;
    void onRewardedVideoLoaded() override;
    void onRewardedVideoFailedToLoad() override;
    // The network's own amount and type count for nothing.
    void onRewardedVideoFinished(double amount, const std::string& rewardType) override;
    void onRewardedVideoClosed() override;
};
