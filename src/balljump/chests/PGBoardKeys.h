#pragma once

#include <string>

// The player's keys for the chest board, three at most, and the free one that comes three minutes after the
// last key was used. All of it is stored, and every change is flushed.
class PGBoardKeys {
public:
    static constexpr int kMostKeys = 3, kFreeKeySeconds = 180;

    static int getUnlockedKeysAmount();
    // Stores `count` as it is, even above three.
    static void setUnlockedKeysAmount(int count);
    static void addUnlockedKeysAmount(int count);
    static bool isUnlockedKeysFulled();
    // Fills the keys up, for a board that opens as a gift.
    static void topUpKeys();

    // `useKey` and `refillKeys` also start the free key's time anew, in the same flush.
    static void useKey();
    static void refillKeys();

    static void restartFreeKeyTime();
    // Reads the clock and grants the free key if it is due. Returns the seconds that are left until it is
    // due, or 0 if the player has a key.
    static int grantFreeKey();
    // The seconds that `grantFreeKey` would return, without storing anything.
    static int getPGBoardFreeKeyRemainingTime();
    // "1 key in 02:05s"
    static std::string timeFormatter(int seconds);
};
