#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/fights/PowerBoard.h"
#include "minigames/fights/PowerLevels.h"
#include "minigames/fights/PowerTutorial.h"
#include "ui/StorePanel.h"

#include <memory>

// The power fight in the ravine: six enemies on ledges to the left and right, the boss on the highest.
// The player wins by beating all six.
class TapTower : public StorePanel {
public:
    static std::shared_ptr<TapTower> create() { return makeNode<TapTower>(); }
    bool init();

    bool onTouchBegan(const Touch& touch) override { return board.touchBegan(touch); }
    void onTouchMoved(const Touch& touch) override { board.touchMoved(touch); }
    void onTouchEnded(const Touch& touch) override { board.touchEnded(touch); }
    void onTouchCancelled(const Touch& touch) override { board.touchCancelled(touch); }

    static constexpr StoredCounter kLevel{"Tap_Tower_Minigame_Level_", 1};
    static constexpr TutorialCounter kTutorial{{"TapTower_Minigame_Tutorial", 1, 1}, 1};

private:
    void loadRavine();
    void loadPlayerTower(int power);
    void loadLedge(const PowerLevel::Enemy& enemy, bool isBoss);
    void loadTutorial();
    void updateTutorial();

    void startBattle(int index);
    void loadPlayerAttackAnimation(int index);
    void loadEnemyAttackAnimation(int index);
    void showDropAnimation(float side);
    void updatePlayerNode();

    MinigameRound round;
    PowerBoard board;
    Weak<Node> field;
    Weak<PowerTutorial> tutorial;
    int tutorialStep = 0;
    Vec2 towerPosition;
};
