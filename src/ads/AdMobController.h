#pragma once

#include "engine/tree/Weak.h"
#include "services/KALOFirebaseManager.h"

#include <string>

// The hub for the rewarded videos of all networks, not only AdMob's. Their callbacks arrive here on the main
// thread and go on to VideoAdsManager; before VideoAdsManager has started, they are dropped. The hub also
// informs the managers of videos and of interstitials when a fetch of the remote settings has ended. It lives
// for the whole run.
class AdMobController : public Tracked, public AdListener {
public:
    static AdMobController* sharedManager();

    void searchOrdersLoaded() override;
    void onRewardedVideoLoaded() override;
    void onRewardedVideoFailedToLoad() override;
    // Ignores both parameters, which come from the network: the game decides on the reward.
    void onRewardedVideoFinished(double amount, const std::string& rewardType) override;
    void onRewardedVideoClosed() override;
};
