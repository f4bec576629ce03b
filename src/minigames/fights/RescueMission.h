#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/fights/PowerBoard.h"
#include "minigames/fights/PowerLevels.h"
#include "minigames/fights/PowerRules.h"
#include "minigames/fights/PowerTutorial.h"
#include "ui/StorePanel.h"

#include <memory>
#include <vector>

// The power fight in the dungeon: columns of guards, and behind them a creature in a cage. The scene scrolls
// on with each column that is reached, and never back. Opening the cage wins, even while guards stand.
class RescueMission : public StorePanel {
public:
    static std::shared_ptr<RescueMission> create() { return makeNode<RescueMission>(); }
    bool init();

    bool onTouchBegan(const Touch& touch) override { return board.touchBegan(touch); }
    void onTouchMoved(const Touch& touch) override { board.touchMoved(touch); }
    void onTouchEnded(const Touch& touch) override { board.touchEnded(touch); }
    void onTouchCancelled(const Touch& touch) override { board.touchCancelled(touch); }

    static constexpr StoredCounter kLevel{"Rescue_Minigame_Level_", 1};
    static constexpr TutorialCounter kTutorial{{"Rescue_Mission_Tutorial", 1, 1},
                                               PowerTutorial::kLessonCount};

private:
    void loadBG();
    void loadContents(const PowerLevel& level);
    Weak<PowerCreature> addEnemy(const PowerLevel::Enemy& enemy, const PowerCreature::Look& look, Vec2 place);
    void loadCage(const PowerLevel::Enemy& prisoner, Vec2 place);
    void showTutorial();

    void placePlayer(int index);
    void startBattle(int index);
    void loadPlayerAttackAnimation(int index);
    void showEnemyDeathAnimation(int index);
    void flyNumber(Label& won);
    void loadEnemyAttackAnimation(int index);
    void updatePlayerNode(int index);

    MinigameRound round;
    PowerBoard board;
    Weak<Node> field;
    Weak<PowerTutorial> tutorial;
    Weak<Node> scene;                    // on the field; all that scrolls
    std::vector<PowerRules::Slot> slots; // one for each enemy, with its place in the scene
    int caged = 0;                       // the prisoner's index among the board's enemies
    int columnReached = 0;
    Weak<Node> cageFront, speechBubble;
};
