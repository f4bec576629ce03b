#pragma once

#include <vector>

// What becomes of the jigsaw's creatures. The queued rewards create them without a shaft; each then waits on
// its card until the player sends it into the mine. `card` is a place in `JigsawProgress::kPuzzles`.
namespace JigsawPlacement {

// -- cards

enum class CardState { Running, Locked, Completed, ReadyToPlace };

CardState cardState(int card);
// The card at which the row opens: the first whose creature waits, otherwise the current puzzle's. Once all
// puzzles are solved, it is always the last card.
int getJigsawUnclaimedIndex();
// All puzzles are solved, and no creature waits: the jigsaw has nothing more to give.
bool isJigsawAllProductsClaimed();
// The place in the application's `activeProductList` of the creature that waits on this card, or -1.
int waitingCreatureIndex(int card);

// -- shafts

struct Shaft {
    int level;
    bool hasFirstWorker;
    int workers;
};

struct Choice {
    int shaft = -1;                // place in the list
    const char* refusal = nullptr; // what the player is told when there is none
};

// The topmost shaft that is empty at level 1, or that has a single worker at level 5 or higher.
Choice chooseShaft(const std::vector<Shaft>& shafts);

// Sends the waiting creature at this place of `activeProductList` into the mine, raised to its shaft's level.
[[nodiscard]] Choice place(int creatureIndex);

} // namespace JigsawPlacement
