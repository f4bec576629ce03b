#pragma once

#include "minigames/MinigameRound.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/bridge/BridgeRules.h"
#include "ui/StorePanel.h"

#include <vector>

class PatternBrick;
class PatternBrickBtn;
class PatternBridge;

// The player drags planks and braces from their cards into the gap of a bridge. When all are used up, GO
// sends the creature across: it grows up on the far bank, or the bridge falls.
class BridgeCross : public StorePanel {
public:
    static std::shared_ptr<BridgeCross> create() { return makeNode<BridgeCross>(); }
    bool init();

    // Counts from 0, and keeps counting after the five layouts.
    static int getBridgeCrossLevel();

    void enteredScene() override;
    bool onTouchBegan(const Touch& touch) override;
    void onTouchMoved(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void onTouchCancelled(const Touch& touch) override;

private:
    void loadCloud();
    void loadBtnPattern();
    void loadPlayer();

    Vec2 dragPoint(const Touch& touch) const;
    void endDrag();
    void useBrick(BrickType type);
    void reArrangeBtn();
    void loadGoBtn();

    void checkGameOver(MenuItem& goButton);
    void walkTo(Vec2 place);
    void tipOver();
    void evolveAnimation();
    void gameWin();

    MinigameRound round;
    int crossLevel = 0;
    Weak<Node> gorge; // its origin is the middle of the safe area
    Weak<PatternBridge> bridge;
    Weak<Sprite> holder;
    std::vector<Weak<PatternBrickBtn>> buttons;
    Weak<PatternBrick> draggedBrick;
    PuzzleParts::Creature creature;
};
