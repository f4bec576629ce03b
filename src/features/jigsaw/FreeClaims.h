#pragma once

#include <string>

// The jigsaw's free claims, which the full view shows as keys: one comes back each hour, up to three. The
// settings hold how many are left and when the running hour began. Pop-up, full view and badge all ask here,
// and so agree.
namespace FreeClaims {

inline constexpr int kMost = 3;

inline constexpr char kClockKey[] = "claimCapabilityKey";      // 0 until the first claim
inline constexpr char kLeftKey[] = "jigsaw-freeclaimleft-key"; // -1 when none is left

// The claims that the player has, with those that have come back since the last `refill`.
int getJigsawFreeClaimNumber();
// Seconds until the next claim comes back, while there are fewer than `kMost`.
int secondsToNextClaim();
// Seconds until the player has a claim again; 0 while he has one.
int getJigsawFreeClaimRemainingTime();
// "1 claim in 59:59", "1 claim in 1:5", "1 claim in 59 s".
std::string timeFormatter(int seconds);

// Stores the claims that have come back.
void refill();
// Leaves the flush to the caller, so that the claim and the claimed piece are stored together.
void takeOne();
// A video's keys replace what was left.
void setKeys(int keys);

} // namespace FreeClaims
