#pragma once

#include "data/records/Record.h"

// The player's one row. The rest of the game reads its level, which follows the first campaign in this title
// and the experience in others. The coins and bucks here are only what the start and the levels have paid;
// the wallet is `Resources`.
class DBUserInfo : public Record<DBUserInfo> {
public:
    int uid = 0;
    std::string udid;
    int coins = 0;
    int bucks = 0;
    int experience = 0;
    int activeScreenId = 0;
    int level = 0;
    int lastVisited = 0; // epoch seconds

    static const Table<DBUserInfo>& table();

    // Puts the player into the application object and notes this visit. If the save has no player yet, writes
    // a new one and returns false.
    static bool loadUserInfo();

    // Writes the row, and brings the level up to date where it follows from the experience.
    bool updateDatabase();
    // Sets this level, higher or lower, and pays its reward at every call. A level beyond the content's
    // last level pays the last level's reward.
    void updateLevel(int newLevel);
    // At least 1, even after the last level.
    static int experienceNeededForNextLevel(int level);
};
