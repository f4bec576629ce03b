#pragma once

#include "minigames/MinigameRound.h"
#include "puzzles/PuzzleParts.h"
#include "ui/StorePanel.h"

#include <array>

// The special pin game: a glass chute with coins and a bomb above a cart. To win, let out the bomb, then pull
// the gate, and leave the key of the lower coins alone. The landscape changes with each win.
class PullThePin : public StorePanel {
public:
    // What the hub's card opens: the next pin level or, after every fifth, this game. False when nothing
    // opened.
    static bool loadPullThePinLevel();

    static std::shared_ptr<PullThePin> create() { return makeNode<PullThePin>(); }
    bool init();

    // This level is only a count of the wins.
    static int getPullThePinLevel();
    static void setPullThePinLevel(int value);

    bool onTouchBegan(const Touch& touch) override;

private:
    enum Key { kGate, kUpperCash, kLowerCash, kBomb };

    void loadSprites();
    void loadPhysicsBodies();

    void pull(Key key);
    void explosion();
    void showBoom();
    void loadBombEx();
    void loseIn(float seconds);
    void gameWin();

    MinigameRound round;
    Weak<Node> ground; // holds cart, creature and chute
    Weak<Node> chute;  // its origin is the middle of the picture
    std::array<PuzzleParts::Pin, 4> keys;
    std::array<bool, 4> pulled{};
    Weak<Sprite> bomb;
};
