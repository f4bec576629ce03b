#pragma once

#include "core/Numbers.h"
#include "ui/StorePanel.h"

#include <map>
#include <memory>
#include <vector>

// Unwraps the rewards of the `RewardQueue`: a gift opens, cards with resources fly out, and a creature at the
// queue's end shows its face. Only then do "OK" and the cross appear; both collect the rewards.
// What is queued while the panel is open waits for the next panel.
class RewardCollectPanel : public StorePanel {
public:
    // Null for a queue that holds only damaged entries, which is then emptied.
    static std::shared_ptr<RewardCollectPanel> create() { return makeNode<RewardCollectPanel>(); }
    bool init();

private:
    void loadInAppImage();
    void showCard(int index);
    void startRewardAnimation(Node& card, int index);
    void setVisibleScoreBar(const ResourceEntry& reward);
    void loadProductFront();
    void loadOkButton();
    void crossCallBack(MenuItem* sender) override;
    void collectReward();

    std::vector<ResourceEntry> rewardList;
    int cardCount = 0; // the resources before the first creature, five at most
    Weak<Node> field;
    std::map<int, Weak<ResourceBar>> bars; // by resource
};
