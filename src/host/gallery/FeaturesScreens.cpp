#include "data/RewardQueue.h"
#include "engine/system/Settings.h"
#include "features/RewardCollectPanel.h"
#include "host/gallery/Gallery.h"

namespace {

std::shared_ptr<Node> queuedRewards() {
    Settings::setText(RewardQueue::kSettingsKey, "1,500;3,20;2,150;-2,2866");
    return RewardCollectPanel::create();
}

} // namespace

std::vector<Gallery::Entry> Gallery::featuresScreens() {
    return {
        {"queued-rewards", queuedRewards},
    };
}
