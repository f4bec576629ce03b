#pragma once

#include "ui/StorePanel.h"

#include <memory>

// Shows the offline earnings beside the larger amount that a video or gems have made of them. It pays
// nothing.
class OfflineEarningReward : public StorePanel {
public:
    static std::shared_ptr<OfflineEarningReward> create(const BigNumber& amount, int multiplier) {
        return makeNode<OfflineEarningReward>(amount, multiplier);
    }
    bool init(const BigNumber& amount, int multiplier);

private:
    void loadCollectInfo();
};
