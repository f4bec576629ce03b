#include "battle/rules/ResultRules.h"

#include "core/TagManager.h"

namespace {

constexpr int kNoBoard = 0, kBoardOften = 1, kBoardSeldom = 2, kChestsInResult = 3;

bool isEveryFourth(int level) {
    return level % 4 == 1;
}

} // namespace

ResultRules ResultRules::fromRemote() {
    return {
        .adsType = TagManager::fightWinLooseAdsType(),
        .rewardType = TagManager::getBattleRewardAmountType(),
        .isDoubleEnabled = TagManager::getBattleRewardDoubleButtonEnabled() == 1,
        .adStartLevel = TagManager::getAdStartBattleLevel(),
        .boardType = TagManager::getPGBoardInCampaignBattleType(),
        .homeInterval = TagManager::getBattleWinLoseToHomeInterval(),
        .hasCaptives = TagManager::getRescueMeEnable(),
    };
}

ResultRules ResultRules::ofWar() {
    ResultRules rules = fromRemote();
    rules.boardType = kNoBoard;
    rules.homeInterval = 0;
    rules.hasCaptives = false;
    return rules;
}

bool ResultRules::canShowCampaignBattleBoxReward(int levelBefore) const {
    const int level = levelBefore + 1;
    return boardType == kChestsInResult && adsType != kAdAtOnce && level >= adStartLevel &&
           isEveryFourth(level);
}

bool ResultRules::offersDouble(int levelBefore) const {
    // Chests take the reward's place, so there is nothing to double.
    return isDoubleEnabled && (levelBefore == 1 || levelBefore % 2 == 0) &&
           !canShowCampaignBattleBoxReward(levelBefore);
}

ResultRules::Offer ResultRules::offerAt(int levelAfter) const {
    if (levelAfter < adStartLevel || adsType == kAdAtOnce)
        return Offer::None;
    if (isOfferLevel(levelAfter))
        return Offer::ExtraGems;
    const bool hasBoard =
        boardType == kBoardOften || (boardType == kBoardSeldom && isEveryFourth(levelAfter));
    return hasBoard ? Offer::ChestBoard : Offer::None;
}

bool ResultRules::showsAdAfterUpdate(int levelAfter) const {
    return adsType == kAdAtOnce ? levelAfter > 0 : adsType == kAdInPlaceOfOffer && !isOfferLevel(levelAfter);
}

bool ResultRules::showsAdAfterCross(int levelAfter) const {
    return adsType == kAdAfterButton || (adsType == kAdInPlaceOfOffer && isOfferLevel(levelAfter));
}
