#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

#include <memory>

// In return for a video, gives the warehouse, the storage or a shaft three minutes of fivefold strength.
// The panel only starts the boost: what is boosted also ends it, since the panel is closed by then.
class BoostPanel5x : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    // `target` is a place in the application's `idleItemList`.
    static std::shared_ptr<BoostPanel5x> create(int target) { return makeNode<BoostPanel5x>(target); }
    bool init(int target);

    void provideContentForConditionalAd(const std::string& text) override;

private:
    int boostType = 0;
};
