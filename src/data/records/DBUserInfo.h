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

    // Puts the player into the application object and notes this visit. False for a new save, whose first
    // player has then been written.
    static bool loadUserInfo();

    // Writes the row; where the level follows from the experience, it is brought up to date.
    bool updateDatabase();
    // Sets exactly this level and pays the reward of the highest known level up to it, at every call.
    void updateLevel(int newLevel);
    // At least 1, even after the last level.
    static int experienceNeededForNextLevel(int level);
};
