#pragma once

#include "core/Numbers.h"
#include "ui/StorePanel.h"

// What the scouts know of the second campaign's current battle: its first enemies and its loot. It stands
// between the map, which has prepared the opponents, and the team choice.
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
