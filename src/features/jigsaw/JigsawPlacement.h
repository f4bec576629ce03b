#pragma once

#include <vector>

// What becomes of the jigsaw's creatures: each is created without a shaft, and waits on its card until the
// player sends it into the mine. `card` is a place in `JigsawProgress::kPuzzles`.
namespace JigsawPlacement {

// -- cards

enum class CardState { Running, Locked, Completed, ReadyToPlace };

CardState cardState(int card);
// The card to which the row of cards is scrolled when the jigsaw opens. Until all puzzles are solved, it is
// the first card whose creature waits, or else the current puzzle's; from then on it is the last card.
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
    const char* refusal = nullptr; // what the player is told when no shaft has room
};

// The topmost shaft that has level 1 and no worker, or level 5 or higher and a single worker.
Choice chooseShaft(const std::vector<Shaft>& shafts);

// Sends the waiting creature at this place of `activeProductList` into the mine, raised to its shaft's level.
[[nodiscard]] Choice place(int creatureIndex);

} // namespace JigsawPlacement
