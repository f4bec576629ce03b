#pragma once

#include "minigames/MinigameRound.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/pins/PinRules.h"
#include "ui/StorePanel.h"

#include <vector>

struct PinLevel;

// The treasury tower: the player pulls pins so that gold and creature come together. `PinLevel` has the five
// layouts, `PinRules` the results. The hub opens the tower through `PullThePin::loadPullThePinLevel`.
class PullThePinLevels : public StorePanel {
public:
    static std::shared_ptr<PullThePinLevels> create() { return makeNode<PullThePinLevels>(); }
    bool init();

    // The stored counter, which also tells when the special game is due, and the level that follows from it.
    static int getPullThePinLevelsRawLevel();
    static int getPullThePinLevelsLevel();
    // For a win, which is also counted for the hub.
    static void setPullThePinLevelsLevel(int value);
    // Moves the counter on without a win.
    static void updatePullThePinLevelsLevel();
    static int getTutorialCount();
    static void updateTutorialCount();

    bool onTouchBegan(const Touch& touch) override;

private:
    const PinLevel& layout() const;
    void loadTowerByLevel();
    void loadKeys();
    void loadDerudi();
    void loadGold();
    void loadTutorial();
    void loadDanger();
    void loadPhysicsBodiesByLevel();

    void pull(int index);
    void wiggle(int index);
    void winLossCheck();
    void gameWin();

    MinigameRound round;
    int level = 1;
    Weak<Node> field;
    Weak<Node> tower; // its origin is the middle of the picture
    std::vector<PuzzleParts::Pin> pins;
    std::vector<Weak<Sprite>> gold;
    PinRules::Pulled pulled{};
    Weak<Label> tutorialLine;
};
