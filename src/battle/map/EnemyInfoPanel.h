#pragma once

#include "core/Numbers.h"
#include "ui/StorePanel.h"

// A preview of the second campaign's current battle: its first enemies and its loot. The map opens this panel
// after preparing the opponents, and the panel leads to the team choice.
class EnemyInfoPanel : public StorePanel {
public:
    static std::shared_ptr<EnemyInfoPanel> create() { return makeNode<EnemyInfoPanel>(); }
    bool init();

    // Back to the map.
    void crossCallBack(MenuItem* sender) override;

private:
    void loadEnemies();
    void loadLoots(const std::string& rewards);
    void loadStartButton();
    void startButtonCallback();
    static std::shared_ptr<Node> getEnemyInfoNode(const ProductData& enemy);
    static std::shared_ptr<Node> rewardResource(const ResourceEntry& reward);

    Weak<Node> field;
};
