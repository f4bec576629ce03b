#pragma once

// Rewards that wait to be revealed, oldest first, as a stored resource list: "3,20;-2,2866". A resource in it
// has been paid already and is only shown; a creature joins the player when it is collected.
namespace RewardQueue {

inline constexpr char kSettingsKey[] = "RewardDetailsGacha";
// In place of a resource id; the amount then is the creature's id.
inline constexpr int kCreature = -2;

void addRewardInGacha(int type, int amount);
bool holdsCreature(int productId);

} // namespace RewardQueue
