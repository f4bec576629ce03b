#pragma once

// What a win leaves in the settings: which battle it has unlocked, for the map to show once.
struct UnlockNote {
    const char *indexKey, *flagKey;

    // `index` is the battle's place on its map. The caller must flush the settings.
    void write(int index) const;
    // Returns whether the note names this battle, and removes the note if it does.
    [[nodiscard]] bool take(int index) const;
};

inline constexpr UnlockNote kFirstCampaignUnlock{"newUnlockingBattleIndex", "newBattleUnlocked"};
// The second campaign's map would take this note, but no win writes it.
inline constexpr UnlockNote kSecondCampaignUnlock{"newUnlockingBattleIndex_Campaign2",
                                                  "newBattleUnlocked_Campaign2"};
