#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/fights/PowerBoard.h"
#include "minigames/fights/PowerLevels.h"
#include "minigames/fights/PowerTutorial.h"
#include "ui/StorePanel.h"

#include <memory>

// The power fight on islands that bob in the evening sky. Seven of the ten carry an enemy, and the topmost
// always carries the strongest; beating all seven wins. The player's creature can only be dragged, not sent
// by a tap, and stays on the island that it has won.
class FloatingTower : public StorePanel {
public:
    static std::shared_ptr<FloatingTower> create() { return makeNode<FloatingTower>(); }
    bool init();

    bool onTouchBegan(const Touch& touch) override { return board.touchBegan(touch); }
    void onTouchMoved(const Touch& touch) override { board.touchMoved(touch); }
    void onTouchEnded(const Touch& touch) override { board.touchEnded(touch); }
    void onTouchCancelled(const Touch& touch) override { board.touchCancelled(touch); }

    static constexpr StoredCounter kLevel{"Float_Tower_Minigame_Level_", 1};

private:
    Weak<Sprite> addIsland(Vec2 fromMiddle, int z);
    void loadEnemyTower(const PowerLevel& level);
    void loadEnemy(Sprite& island, const PowerLevel::Enemy& enemy, bool isBoss);

    void startBattle(int index);
    void loadPlayerAttackAnimation(int index);
    void loadEnemyAttackAnimation(int index);
    void updatePlayerNode();

    MinigameRound round;
    PowerBoard board;
    Weak<Node> field;
    Weak<PowerTutorial> tutorial;
    Vec2 playerIsland;
};
