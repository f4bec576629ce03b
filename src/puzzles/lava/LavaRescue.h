#pragma once

#include "minigames/MinigameRound.h"
#include "puzzles/Outcome.h"
#include "ui/StorePanel.h"

#include <vector>

// A heap of coins rests on pairs of iron flaps above the lava. Each flap swings down once, and the coins roll
// where it lets them: to the creature, who stands between two walls, or into the lava. Where they land
// decides the round; if no coin has come down some time after the last flap has swung, the round is lost.
class LavaRescue : public StorePanel {
public:
    // The tag of a lever, which carries one flap.
    enum Lever { kLeft, kRight, kSwung };

    static std::shared_ptr<LavaRescue> create() { return makeNode<LavaRescue>(); }
    bool init();

    static int getLavaRescueLevel();
    // Also counts a win for the hub.
    static void setLavaRescueLevel(int level);

    bool onTouchBegan(const Touch& touch) override;

private:
    void loadLava();
    void loadPuzzle(Vec2 hinge);

    void touchLever(Sprite& lever);
    Outcome outcome() const;
    void winLossCheck();
    void gameWin();

    MinigameRound round;
    Weak<Node> shaft; // its origin is the middle of the lava
    std::vector<Weak<Sprite>> levers, golds;
};
