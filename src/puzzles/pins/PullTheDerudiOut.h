#pragma once

#include "minigames/MinigameRound.h"
#include "puzzles/PuzzleParts.h"
#include "ui/StorePanel.h"

#include <array>
#include <vector>

// The player frees a creature from a cave by pulling three pins, best in this order: ramp, stone, coins. The
// game has one layout and stores no level, and no card of the hub leads here.
class PullTheDerudiOut : public StorePanel {
public:
    static std::shared_ptr<PullTheDerudiOut> create() { return makeNode<PullTheDerudiOut>(); }
    bool init();

    bool onTouchBegan(const Touch& touch) override;

private:
    enum Key { kStoneKey, kCoinKey, kRampKey };

    void loadCave();
    void loadBgFrontLayer();
    void loadFishes();
    void loadThings();
    void loadKeys();

    void pull(Key key);
    void comicAnim();
    void spikeShatter();
    void derudiMove();
    void coinCollect();
    void startWin();

    MinigameRound round;
    Weak<Sprite> cave; // everything is laid out in its pixels
    Weak<Sprite> barricade, spikes, stone;
    std::vector<Weak<Sprite>> coins; // those that the creature has yet to get
    std::array<PuzzleParts::Pin, 3> keys;
    std::array<bool, 3> pulled{};
    PuzzleParts::Creature creature;
    bool hasWinStarted = false;
};
