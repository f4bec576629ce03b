#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/fights/PowerBoard.h"
#include "minigames/fights/PowerLevels.h"
#include "minigames/fights/PowerTutorial.h"
#include "ui/StorePanel.h"

#include <memory>

// The power fight on a pyramid of pillars above the clouds. The boss stands on a cloud beside or above the
// pillar that holds his treasure, and may be beaten before the others. Beating all enemies wins.
class PillarMinigame : public StorePanel {
public:
    static std::shared_ptr<PillarMinigame> create() { return makeNode<PillarMinigame>(); }
    bool init();

    bool onTouchBegan(const Touch& touch) override { return board.touchBegan(touch); }
    void onTouchMoved(const Touch& touch) override { board.touchMoved(touch); }
    void onTouchEnded(const Touch& touch) override { board.touchEnded(touch); }
    void onTouchCancelled(const Touch& touch) override { board.touchCancelled(touch); }

    static constexpr StoredCounter kLevel{"Pillar_Minigame_Level_", 1};
    static constexpr TutorialCounter kTutorial{{"Pillar_Minigame_Tutorial", 1, 1},
                                               PowerTutorial::kLessonCount};

private:
    void loadContents(const PowerLevel& level);
    float loadCloudLayer();
    void loadEnemy(Sprite& pillar, const PowerLevel::Enemy& enemy, bool isBoss);
    void seatBoss(Sprite& pillar, PowerCreature& creature);
    void showTutorial();

    void placePlayer(PowerBoard::Choice choice);
    void startBattle(int index);
    void loadPlayerAttackAnimation(int index);
    void loadEnemyAttackAnimation(int index);
    void showPlayerDeathAnimation();
    void updatePlayerNode();

    MinigameRound round;
    PowerBoard board;
    Weak<Node> field;
    Weak<PowerTutorial> tutorial;
    int boss = 0; // his index in `board.enemies`
};
