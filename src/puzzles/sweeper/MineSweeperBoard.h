#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/StoredCounter.h"
#include "puzzles/sweeper/Minefield.h"
#include "ui/StorePanel.h"

#include <optional>
#include <vector>

class Block;
class Progress;

// Minesweeper: the chosen creature sits in a cage above a minefield. A tap opens a block, a longer press
// flags it. When all safe blocks are open, a key flies to the cage; opening a mine loses the game. The boards
// get harder with the level, in a cycle of `kBoardKinds`.
class MineSweeperBoard : public StorePanel {
public:
    static constexpr int kBoardKinds = 6;
    static constexpr StoredCounter kLevel{"MineSweeper_Level_", 0};

    static std::shared_ptr<MineSweeperBoard> create() { return makeNode<MineSweeperBoard>(); }
    bool init();

    static int getMineSweeperLevel() { return kLevel.read(); }
    // Also counts a win for the hub.
    static void setMineSweeperLevel(int level);
    // The best time on any kind of board, in seconds; 0 before the first win.
    static int getBestScore();
    static void setBestScore(int seconds);

    bool onTouchBegan(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;

private:
    struct Kind;
    static const Kind& kindOf(int level);

    void loadDerudi();
    void createBoard(const Kind& kind);
    void loadPlates(Node& board, int mines);
    void loadProgressBar();
    void loadInfoButton();

    void loadTutorial();
    void updateTutorialCount();
    void infoCallback();

    void toggleFlag(int index);
    void blockTapCallback(int index);
    void countSecond();
    void showRevealedBlocks();
    void showMineExplosion(const Block& block);
    void showKeyAnimation();
    void callGameOver(bool isWon);

    MinigameRound round;
    std::optional<Minefield> minefield;
    int timerSeconds = 0;
    int tutorialCount = 0;
    std::optional<int> touchedBlock;

    Weak<Node> field;
    std::vector<Weak<Block>> blocks; // in the minefield's order
    Weak<Sprite> cage, cageFront, progressIcon, tutorialHand;
    Weak<Progress> progressFill;
    Weak<Label> timeLabel;
    Weak<Menu> infoMenu;
};
