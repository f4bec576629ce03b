#pragma once

// What a win leaves in the settings for the map, which plays the opening of the next battle once.
struct UnlockNote {
    const char *indexKey, *flagKey;

    // `index` is the battle's place on its map. The caller flushes the settings.
    void write(int index) const;
    // Removes the note if it names this battle, and tells whether it did.
    [[nodiscard]] bool take(int index) const;
};

inline constexpr UnlockNote kFirstCampaignUnlock{"newUnlockingBattleIndex", "newBattleUnlocked"};
// The second map would play it, but nothing writes it.
inline constexpr UnlockNote kSecondCampaignUnlock{"newUnlockingBattleIndex_Campaign2",
                                                  "newBattleUnlocked_Campaign2"};
