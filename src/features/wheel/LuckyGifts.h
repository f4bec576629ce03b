#pragma once

#include "data/Resources.h"

#include <array>

// The rules of the lucky-gift wheel: its prizes, and what a spin costs. The settings keep when the last free
// spin ended and how many spins were bought since; the save knows nothing of the wheel.
namespace LuckyGifts {

struct Prize {
    int type; // coins stand for the mine's cash
    int amount;
    int weight;
};

// By slot.
inline constexpr std::array<Prize, 7> kPrizes{{
    {Resources::kGems, 3, 90},
    {Resources::kCoins, 1000, 80},
    {Resources::kCoins, 3000, 100},
    {Resources::kGems, 20, 10},
    {Resources::kCoins, 2000, 50},
    {Resources::kCoins, 5000, 70},
    {Resources::kGems, 8, 40},
}};

inline constexpr char kFreeSpinTimeKey[] = "LuckyGifts_Free_Spin_Start_Time";
inline constexpr char kPaidSpinsKey[] = "LuckyGifts_SpinByGems";

// Draws the slot at which a spin ends.
int getWeightedRandomPosition();

// Seconds; 0 when a free spin is due.
int getFreeSpinRemainingTime();
// Starts the hour until the next free spin, and makes paid spins cheap again.
void useFreeSpin();

// In gems: each paid spin makes the next one dearer.
int getSpinOpenByGemsAmount();
// False, with nothing taken, when the gems are short.
[[nodiscard]] bool buySpin();

} // namespace LuckyGifts
