#pragma once

#include "core/Numbers.h"

#include <vector>

// Rewards that wait to be revealed, oldest first, as a stored resource list: "3,20;-2,2866". A resource in it
// has been paid already and is only shown; a creature joins the player when it is collected.
namespace RewardQueue {

inline constexpr char kSettingsKey[] = "RewardDetailsGacha";
// In place of a resource id; the amount then is the creature's id.
inline constexpr int kCreature = -2;

// `Later` is for changes that must reach the file together: the caller must flush the settings after them.
enum class Flush { Now, Later };

void addRewardInGacha(int type, int amount, Flush flush = Flush::Now);
// Removes the first such entry, and also every entry that is no pair of numbers.
void removeRewardFromGacha(int type, int amount, Flush flush = Flush::Now);
bool isEmpty();
bool holdsCreature(int productId);

// What can be revealed: the pairs of numbers, without creatures that the content lacks. Each entry that is
// left out gets one log line.
std::vector<ResourceEntry> rewards();
// Keeps only what `rewards` returns.
void dropDamagedEntries();

// -- the jigsaw's creatures

// Whether the queue holds the creature of the last finished puzzle. Once collected, this creature waits on
// its card in the jigsaw until the player places it.
void setCollectProductFromJigsaw(bool isQueued, Flush flush = Flush::Now);
bool isCollectProductFromJigsaw();

// The my_product key of the creature `productId` while it waits on its card in the jigsaw, otherwise
// `kNoCreature`.
inline constexpr int kNoCreature = -1;
void setJigsawCollectedProductActiveId(int productId, int myProductId, Flush flush = Flush::Now);
int getJigsawCollectedProductActiveId(int productId);

} // namespace RewardQueue
