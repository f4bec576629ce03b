#pragma once

#include "minigames/MinigameRound.h"
#include "minigames/StoredCounter.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/match/MatchRules.h"
#include "ui/StorePanel.h"

class MovesRing;
class TargetBoard;

// The smithy: the chosen creature waits behind bars while the player sorts ores into lines of three. When the
// level's targets are collected before its moves run out, the bars go and the creature grows up.
class MatchThree : public StorePanel {
public:
    static constexpr StoredCounter kLevel{"Match_Three_Level_", 1, 1, MatchRules::kLevels};

    static std::shared_ptr<MatchThree> create() { return makeNode<MatchThree>(); }
    bool init();

    static int getMatchThreeLevel() { return kLevel.read(); }
    // Also counts a win for the hub.
    static void setMatchThreeLevel(int level);

private:
    // Returns the height of the board's upper edge.
    float loadBoard();
    // Returns the y at which the target board stands if there is room.
    float loadCage(float boardTop);
    void loadDerudi(int age);
    void loadScoreBoard(float height);
    void loadWaterLine();

    void collect(Ore ore);
    void winCheckByLevel();
    void spendMove();
    void dragEvolve();
    void gameWin();

    MinigameRound round;
    int levelNumber = 1;
    OreCounts collected;
    bool isGameOver = false;

    Weak<Node> field;
    Weak<Sprite> cageFront, speechBubble;
    Vec2 creatureFeet;
    PuzzleParts::Creature creature;
    Weak<TargetBoard> targetBoard;
    Weak<MovesRing> movesRing;
};
