#pragma once

#include <array>
#include <string>
#include <vector>

// The jigsaw is a chain of puzzles, each a picture of the creature that the player wins by solving it. These
// are the rules for what the settings keep of the jigsaw: which puzzle runs, and which of its pieces are
// open. Pieces count from the top left, row by row.
namespace JigsawProgress {

struct Puzzle {
    int productId;
    int rows, columns;

    // The settings name the puzzle by this number.
    constexpr int pieces() const { return rows * columns; }
};

inline constexpr std::array<Puzzle, 13> kPuzzles{{
    {2348, 3, 4}, // Marigold
    {2847, 4, 4}, // Lagoon
    {2861, 4, 6}, // Juniper
    {2870, 5, 5}, // Agate
    {2811, 5, 6}, // Bramble
    {2868, 5, 7}, // Granite
    {2830, 6, 6}, // Cirrus
    {2806, 6, 7}, // Sienna
    {2831, 6, 8}, // Basalt
    {2822, 7, 7}, // Cumulus
    {2841, 7, 8}, // Carnelian
    {2976, 7, 9}, // Meteorite
    {2823, 8, 8}, // Thunderhead
}};

inline constexpr char kPieceCountKey[] = "claimNumberKey";
// "0-1_1-0_2-0": each piece with 1 for claimed.
inline constexpr char kPieceListKey[] = "jigsawPieceClaimIndex";

// -- the chain

// Whether the mine has come far enough for the jigsaw to open.
bool checkEnableLevel();
bool isJigsawAllPuzzlesSolved();
// The current puzzle's place in `kPuzzles`; the last place when all puzzles are solved, or when the stored
// count fits none.
int getJigsawCurrentProductListIndex();
const Puzzle& currentPuzzle();
// Whether the last finished puzzle's prize is a creature of this kind and still waits in the queued rewards.
bool isPrizeInQueue(int productId);

// -- the pieces of the current puzzle

// Called when the jigsaw opens: replaces a list that does not fit the puzzle, and takes over the progress of
// old saves, in which one piece came each day.
void preparePieceList();
// In stored order; none once all puzzles are solved.
std::vector<int> coveredPieces();
// The first covered piece, and a random one; 0 when no piece is covered.
int getCurrentJigsawPieceClaimIndex();
int getRandomJigsawPieceClaimIndex();

// -- claims

inline constexpr int kPiecePrice = 20; // gems

enum class Payment { FreeClaim, Gems };

// Opens the piece, pays for it and counts it for the daily task; the caller must have checked that the player
// can pay. True when it was the last piece: the creature then waits in the queued rewards, and the next
// puzzle runs.
bool claim(int piece, Payment payment);
// Once all puzzles are solved, finishes the daily tasks that ask for pieces. Whoever restores the daily event
// must call this afterwards.
void finishTasksIfAllSolved();

} // namespace JigsawProgress
