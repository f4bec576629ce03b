#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/fights/PowerBoard.h"
#include "minigames/fights/PowerLevels.h"
#include "minigames/fights/PowerTutorial.h"
#include "ui/StorePanel.h"

#include <memory>
#include <vector>

// The power fight that the hub's PLAY button starts: two towers on a meadow. Each cell of the enemy's tower
// holds one creature or a pair. A cleared cell stays until the next move, which removes it from the enemy's
// tower and adds a cell to the player's tower. Clearing all cells wins.
class TowerMinigame : public StorePanel {
public:
    static std::shared_ptr<TowerMinigame> create() { return makeNode<TowerMinigame>(); }
    bool init();

    bool onTouchBegan(const Touch& touch) override { return board.touchBegan(touch); }
    void onTouchMoved(const Touch& touch) override { board.touchMoved(touch); }
    void onTouchEnded(const Touch& touch) override { board.touchEnded(touch); }
    void onTouchCancelled(const Touch& touch) override { board.touchCancelled(touch); }

    static constexpr StoredCounter kLevel{"Tower_Minigame_Level_", 1};
    static constexpr TutorialCounter kTutorial{{"Tower_Minigame_Tutorial", 1, 1},
                                               PowerTutorial::kLessonCount};

private:
    void loadPlayerTower();
    void loadEnemyTower(const PowerLevel& level);
    void loadEnemyCell(const PowerLevel::Enemy& enemy, bool hasCoins);
    Weak<PowerCreature> loadEnemy(Node& cell, int productId, int power, float x);
    void loadTutorial();
    Weak<Sprite> addPiece(const char* file, Size size, Vec2 place);
    Vec2 home() const;

    void choose(int index);
    void removeEnemyCell(int index);
    void addPlayerCell();
    void startBattle(int index);
    void fightTwin(int index);
    void fightMainEnemy(int index, float wait);
    ActionPtr charge(int index, float x);
    void loadEnemyAttackAnimation(PowerCreature& attacker);
    void updatePlayerNode();
    void loadGameOverPanel(bool isWon);

    MinigameRound round;
    PowerBoard board;
    Weak<Node> field;
    Weak<PowerTutorial> tutorial;
    std::vector<Weak<PowerCreature>> twins; // one for each enemy; null without a twin
    float cellScale = 1;
    float cellHeight = 0; // in the field's units
    Weak<Sprite> playerBaseCell, playerRoof, enemyRoof;
    int playerCellCount = 1;
    int clearedCell = -1; // the latest; it stays, empty, until the next move
    Vec2 standPosition;
};
