#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/StoredCounter.h"
#include "puzzles/minematch/OreFlow.h"
#include "ui/StorePanel.h"

#include <vector>

class MineMatchProductionCell;
class MineMatchThreeElevator;
class MineMatchTopCell;
class ScrollView;
struct MineMatchLook;

// A toy mine with a match board on each open floor; each level opens one more, up to seven. All boards share
// the level's moves. Their ore scores only when elevator and cart have brought it to the warehouse. A win
// sets the caged creatures free. A touch on a gem swaps, any other scrolls.
class MineMatchThree : public StorePanel {
public:
    static constexpr StoredCounter kLevel{"Mine_Match_Three_Level_", 1, 1, MatchRules::kLevels};

    static std::shared_ptr<MineMatchThree> create() { return makeNode<MineMatchThree>(); }
    bool init();

    static int getMineMatchThreeLevel() { return kLevel.read(); }
    // Also counts a win for the hub.
    static void setMineMatchThreeLevel(int level);

private:
    const MatchRules::Level& level() const { return MatchRules::level(levelNumber); }

    void loadScrollView(const MineMatchLook& look);
    void loadFloors(Node& mine, const MineMatchLook& look);
    void playOn(MineMatchProductionCell& floor);

    void coinFlyAnimation(const Node& floor);
    void autoMode();
    void coinToCart();
    void coinToScore();
    void winCheck();
    void lossCheck();

    MinigameRound round;
    int levelNumber = 1, floorCount = 1;
    OreFlow ore;
    bool isGameOver = false;

    Weak<ScrollView> scrollView;
    Weak<MineMatchTopCell> topCell;
    Weak<MineMatchThreeElevator> elevator;
    std::vector<Weak<MineMatchProductionCell>> floors; // from the top down
};
