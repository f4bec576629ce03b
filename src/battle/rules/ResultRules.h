#pragma once

// Decides which buttons, offers and ads follow a battle, and whether the map opens after it. In the first
// campaign, buttons, offers and ads depend on the player's level, which a win raises by one: `levelBefore` is
// the level before the win, `levelAfter` the one after it. The fields are the remote settings, read once for
// each result.
struct ResultRules {
    enum class Offer { None, ExtraGems, ChestBoard };

    // Values of `adsType`: when the interstitial comes. With `kAdAtOnce` there are no offers.
    static constexpr int kAdAtOnce = 1, kAdInPlaceOfOffer = 2, kAdAfterButton = 3;

    static ResultRules fromRemote();
    // The second campaign has no chests and no captives. A win leads back to its map, a defeat never does.
    static ResultRules ofWar();

    // Cash is a multiple of the mine's income, whatever amount the battle lists.
    bool paysByIncome() const { return rewardType == 1 || rewardType == 2; }
    bool hasVariantLook() const { return rewardType == 2 || rewardType == 3; }
    // Whether the double button stands above Collect, and not beside it.
    bool stacksButtons() const { return hasVariantLook() && isDoubleEnabled; }

    bool canShowCampaignBattleBoxReward(int levelBefore) const;
    bool offersDouble(int levelBefore) const;

    // On an offer level no interstitial follows Collect.
    static bool isOfferLevel(int levelAfter) { return levelAfter % 2 == 0; }
    Offer offerAt(int levelAfter) const;
    bool showsAdAfterUpdate(int levelAfter) const;
    bool showsAdAfterCross(int levelAfter) const;

    // If the map does not open, the player is back in the mine.
    bool opensMapAfterWin(int battleId) const { return homeInterval == 0 || battleId % homeInterval != 0; }
    bool opensMapAfterDefeat() const { return homeInterval == 1; }

    int adsType = kAdAfterButton;
    int rewardType = 3;
    bool isDoubleEnabled = true;
    int adStartLevel = 3;
    int boardType = 2; // 1: the chest board opens often; 2: seldom; 3: chests in the result itself
    int homeInterval = 2;
    bool hasCaptives = false;
};
