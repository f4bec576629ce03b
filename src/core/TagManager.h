#pragma once

#include <limits>
#include <string>
#include <vector>

class DBFighterInfo;

// Kinds of remote settings. Reading one is a call: the host app is asked anew each time, and an empty answer
// gives the built-in value. Where a number is needed, an answer that is no number counts as empty, and is
// logged once.

struct RemoteInt {
    const char* key;
    int fallback;
    int least = std::numeric_limits<int>::min(); // a smaller answer counts as empty
    int operator()() const;
};

// Texts come as they are. Those named ...EnableLevel are level gates: "3002,1" opens with mine item 3002 at
// level 1.
struct RemoteText {
    const char* key;
    const char* fallback;
    std::string operator()() const;
};

// On only for the answer 1.
struct RemoteSwitch {
    const char* key;
    bool operator()() const;
};

// The codes of the ad sources in the order in which they are asked. Test mode, an unknown system version and
// one that "osVersionForAds" mentions get the built-in order.
struct RemoteOrder {
    const char* key;
    const char* fallback;
    std::vector<int> operator()() const;
};

// Test mode always gets the built-in value.
struct RemoteIntUnlessTesting {
    const char* key;
    int fallback;
    int operator()() const;
};

// Everything that the maker can change from outside, and values that are settled for this title. Safe from
// any thread.
class TagManager {
public:
    // The host app's answer as it stands; empty when there is none.
    static std::string getRemoteConfigValue(const std::string& key);

    // -- ads

    static constexpr RemoteOrder getAdSearchOrder{"adSearchOrder2", "701"};
    static constexpr RemoteOrder getIntAdSearchOrder{"intAdSearchOrder", "90801"};
    // Systems that get the built-in search orders.
    static constexpr RemoteText getOSVersionForAds{"osVersionForAds", "0"};
    static constexpr RemoteInt getBannerAdType{"bannerAdType", 0};
    static constexpr RemoteInt getInterstitialAdType{"interstitialAdType", 0};
    static constexpr RemoteInt getRWFallbackAdType{"RWFallbackAdType", 3};
    static constexpr RemoteInt getIsInstallInfoShow{"isInstallInfoShow", 0};
    static constexpr RemoteInt getIsMissoutIntEnabled{"isMissoutIntEnabled", 1};
    static constexpr RemoteInt isFreeGemsBtnOff{"isFreeGemsBtnOff", 1};
    static constexpr RemoteText getFreeGemsEnableLevel{"FreeGemsEnableLevel", "3001,5"};

    // -- tracking permission and attribution

    static constexpr RemoteInt getAppTrackingTransparencyPopUpType{"AppTrackingTransparencyPopUpType", 0};
    static constexpr RemoteText getAppTrackingTransparencyPopUpLevels{"AppTrackingTransparencyPopUpLevels",
                                                                      "1,5"};
    static constexpr RemoteText getAppTrackingTransparencyPopUpText{
        "AppTrackingTransparencyPopUpText",
        "Because of privacy regulations we need to ask your permission for using your data to serve "
        "personalised "
        "ads. If you don't allow tracking we won't be able to serve more relevant ads to you.\nThank You."};
    static constexpr RemoteInt getIsTenjinEnabled{"isTenjinEnabled", 0};
    static constexpr RemoteInt getInitialCVThresholdForImpression{"initialCVThresholdForImpressionKey", 20};
    static constexpr RemoteInt getCVStepForImpression{"cvStepForImpressionKey", 5};
    static constexpr RemoteInt getConversionValueLifetime{"conversionValueLifetimeKey", 24}; // hours

    // -- reports, rating, notifications

    static constexpr RemoteInt getAnalyticsService{"AnalyticsService", 0};
    static constexpr RemoteInt getRDSEventSessionNumber{"rdsEventSessionNumber", 0};
    static constexpr RemoteText getAppRatingPopUpLevelList{"AppRatingLevelForNewUser", "1,15,30"};
    static constexpr RemoteText getAppRatingPopUpLevelListForVersionUpdated{
        "AppRatingLevelForVersionUpdatedUser", "1,15,30"};
    static constexpr RemoteText appRatingOnMineUnlock{"AppRatingOnMineUnlock", "3,5"};
    static constexpr RemoteInt getIsLocalNotificationEnabled{"isLocalNotificationEnabled", 0};
    static constexpr RemoteText getLocalNotificationEnableLevel{"localNotificationEnableLevel", "3003,1"};

    // -- buttons of the main screen, and the levels at which features open

    static constexpr RemoteInt lockHudButtons{"lockHudButtons", 0};
    static constexpr RemoteInt isSoundPanelEnabled{"isSoundPanelEnabled", 1};
    static constexpr RemoteInt isExitPanelEnabled{"isExitPanelEnabled", 1};
    static constexpr RemoteInt isMinigameButtonEnabled{"isMinigameButtonEnabled", 1};
    static constexpr RemoteText getMinigameEnableLevel{"minigameEnableLevel", "3003,1"};
    static constexpr RemoteText getTriHopEnableLevel{"trihopEnableLevel", "3003,1"};
    static constexpr RemoteInt isFightEnable{"IsFightEnable", 1};
    static constexpr RemoteText getFightEnableLevel{"FightEnableLevel", "3002,1"};
    static constexpr RemoteText getFight3EnableLevel{"Fight3EnableLevel", "3002,1"};
    static constexpr RemoteInt isPGBoardEnable{"IsPGBoardEnable", 1};
    static constexpr RemoteText getPGBoardEnableLevel{"PGBoardEnableLevel", "3003,1"};
    static constexpr RemoteInt isJigsawEnable{"isJigsawEnable", 1};
    static constexpr RemoteText getJigsawEnableLevel{"jigsawEnableLevel", "3003,3"};
    static constexpr RemoteText getDailyTaskEnable{"dailyTaskEnable", "3003,1"};
    static constexpr RemoteInt isBoostEnable{"IsBoostEnable", 1};
    static constexpr RemoteText getBoostEnableLevel{"BoostEnableLevel", "3004,1"};
    static constexpr RemoteInt isBoost100Enable{"IsBoost100Enable", 1};
    static constexpr RemoteText getBoost100EnableLevel{"Boost100EnableLevel", "3005,1"};
    static constexpr RemoteInt isAssistantEnable{"isAssistantEnable", 1};
    static constexpr RemoteText getAssistantEnableLevel{"AssistantEnableLevel", "3003,1"};
    static constexpr RemoteInt coinBuyEnableStatus{"coinBuyEnableStatus", 1};

    // -- boosts

    static constexpr RemoteInt getBoost100Value{"boost100value", 100};
    static constexpr RemoteInt getIsBoost100xCollectEnabled{"isBoost100xCollectEnabled", 1};
    static constexpr RemoteInt getIsBoost5xMineEnabled{"isBoost5xMineEnabled", 0};
    static constexpr RemoteInt getIsBoost5xStorageEnabled{"isBoost5xStorageEnabled", 0};
    static constexpr RemoteInt getIsBoost5xWarehouseEnabled{"isBoost5xWarehouseEnabled", 0};

    // -- mine, market, tutorial

    static constexpr RemoteInt getMaxLevelForCell{"MaxLevelForCell", 250};
    // At least 2, since the guide asks every new player for level 2.
    static constexpr RemoteInt getMaxLevelForWarhouseStorage{"MaxLevelForWarhouseStorage", 350, 2};
    static constexpr RemoteInt getElevatorDerudiMaxLevel{"ElevatorDerudiMaxLevel", 20};
    static constexpr RemoteInt getBreedStartLevel{"BreedStartLevel", 10};
    static constexpr RemoteInt getBreedCellInterval{"BreedCellInterval", 2};
    static constexpr RemoteInt getBuyMineGemsMultplier{"BuyMineGemsMultplier", 10};
    static constexpr RemoteInt getMineUnlockRewardGems{"MineUnlockRewardGems", 10};
    static constexpr RemoteInt getIsDerudiAdBuyEnabled{"isDerudiAdBuyEnabled", 0};
    static constexpr RemoteInt getShortageTypeMineUnlock{"shortageTypeMineUnlock", 0};
    static constexpr RemoteInt getNotEnoughResourcePanelType{"notEnoughResourcePanelType", 2};
    static constexpr RemoteInt getIsSecondCellUnlockTutorialEnabled{"isSecondCellUnlockTutorialEnabled", 1};
    static constexpr RemoteInt getTutorialType{"tutorialType", 0};
    static constexpr RemoteInt isTutorialFast{"isTutorialFast", 0};
    static constexpr RemoteInt isUnlockPanelOpen{"isUnlockPanelOpen", 1};
    static constexpr RemoteInt isJoystickVisible{"isJoystickVisible", 2};
    static constexpr RemoteInt getProductPositionType{"productPositionType", 0};
    static constexpr RemoteInt isProductLoadingDelayEnabled{"isProductLoadingDelayEnabled", 1};
    static constexpr RemoteInt isProductProgressBarEnabled{"isProductProgressBarEnabled", 0};

    // -- looks of the mine

    static constexpr RemoteInt isNewVisual{"isNewVisual", 1};
    static constexpr RemoteInt getIsImageSetType{"isImageSetType", 2};
    static constexpr RemoteInt getIsWizardNewPlacement{"isWizardNewPlacement", 1};
    static constexpr RemoteInt getIsCastleTouchEnabled{"isCastleTouchEnabled", 1};
    static constexpr RemoteInt getIsResourceClaimEnabled{"IsResourceClaimEnabled", 1};
    static constexpr RemoteInt getIsNewCoinAnimationSequence{"isNewCoinAnimationSequence", 1};
    static constexpr RemoteInt getBucksFlyAnimationEnable{"BucksFlyAnimationEnable", 1};
    static constexpr RemoteInt isMineBgChangeEnabled{"isMineBgChangeEnabled", 1};
    static constexpr RemoteInt isTowerWarehouseImageChangeEnabled{"isTowerWarehouseImageChangeEnabled", 1};
    static constexpr RemoteInt isWarehouseTransporterChangeEnabled{"isWarehouseTransporterChangeEnabled", 1};
    static constexpr RemoteInt isEvolveVisualEnabled{"isEvolveVisualEnabled", 1};
    static constexpr RemoteInt isConfettiAfterBreedEnabled{"isConfettiAfterBreedEnabled", 1};
    static constexpr RemoteInt getCartPreview{"cartPreview", 1};

    // -- team battles

    static constexpr RemoteInt getNewChooseTeamType{"newChooseTeamType", 1};
    static constexpr RemoteInt getFightBGType{"fightBGType", 1};
    static constexpr RemoteInt getBossBattleAnimationEnabled{"bossBattleAnimationEnabled", 1};
    static constexpr RemoteInt getBattleWinLoseToHomeInterval{"battleWinLoseToHomeInterval", 2};
    static constexpr RemoteInt getBattleRewardAmountType{"battleRewardAmountType", 3};
    static constexpr RemoteInt getBattleRewardDoubleButtonEnabled{"battleRewardDoubleButtonEnabled", 1};
    static constexpr RemoteInt getBattleRewardAmountMultiplier{"battleRewardAmountMultiplier", 50};
    static constexpr RemoteInt getBattleLevelMultiplier{"BattleLevelMultiplier", 1};
    static constexpr RemoteInt getAdStartBattleLevel{"AdStartBattleLevel", 3};
    static constexpr RemoteInt getPGBoardInCampaignBattleType{"PGBoardInCampaignBattleType", 2};
    static constexpr RemoteSwitch getRescueMeEnable{"rescueMe"};
    static constexpr RemoteIntUnlessTesting fightWinLooseAdsType{"fightWinLooseAdsType", 3};

    // -- goals and jigsaw

    static constexpr RemoteInt getIdleButtonInGameNode{"IdleButtonInGameNode", 1};
    static constexpr RemoteInt isGoalSpeakerEnable{"isGoalSpeakerEnable", 1};
    static constexpr RemoteInt isGoalListEnable{"isGoalListEnable", 0};
    static constexpr RemoteInt isQuestArrowEnable{"isQuestArrowEnable", 0};
    static constexpr RemoteInt getJigsawClaimType{"jigsawClaimType", 1};
    static constexpr RemoteInt getJigsawKeysAmountType{"jigsawKeysAmountType", 2};

    // -- minigames and chest board

    static constexpr RemoteInt loadMinigameAtStart{"loadMinigameAtStart", 0};
    static constexpr RemoteText getMingamesUnlockLevel{
        "MingamesUnlockLevel", "3002,1;3002,1;3002,1;3002,1;3002,1;3002,1;3002,1;3002,1;3002,1"};
    static constexpr RemoteInt isMinigameUnlockWithAdEnabled{"isMinigameUnlockWithAdEnabled", 0};
    static constexpr RemoteInt minigameHomeInterval{"minigameHomeInterval", 4};
    static constexpr RemoteInt getMinigameAdInterval{"minigameAdInterval", 1};
    static constexpr RemoteInt isPGBoardGemsFlyEnabled{"isPGBoardGemsFlyEnabled", 1};

    // -- settled values

    static constexpr float levelFactorForLevel(int level) { return 1 + 0.3f * static_cast<float>(level); }
    static constexpr int maxFighterInTeam(int fightMode) { return fightMode == 1096 ? 5 : 6; }
    static constexpr int getAdultAgeLevelOf(const DBFighterInfo* /*fighter*/) { return 10; }
    static constexpr int getLegendaryAgeLevelOf(const DBFighterInfo* /*fighter*/) { return 25; }
    static constexpr int getSecondEvolveLevelCapacity() { return 25; }
    static constexpr const char* getSecondEvolvePrice() { return "4,80"; }
    static constexpr int getAdsRewardAmountType() { return 2; }
    static constexpr int maxNuserySlot() { return 3; }

    // -- without effect: nothing reads these, though the maker's console may send some of them

    static constexpr RemoteInt getAppOpenAdShowLevel{"appOpenAdShowLevel", 0};
    static constexpr RemoteInt getIsBoost5xEnabled{"isBoost5xEnabled", 1};
    static constexpr RemoteInt getSecondProductBuyLevel{"SecondProductBuyLevel", 5};
    static constexpr RemoteText getBuyVarientList_1{
        "BuyVarientList_1",
        "3004,3005,3006,3007,3008,3009,3010,3011,3012,3013,3014,3015,3016,3017,3018,3019,3020"};
    static constexpr RemoteText getBuyVarientList_2{"BuyVarientList_2", "3006,3007"};
    static constexpr RemoteInt getShortageTypeCoinBuy{"shortageTypeCoinBuy", 1};
    static constexpr RemoteInt isMine2DerudiBuyTutorialEnabled{"isMine2DerudiBuyTutorialEnabled", 1};
    static constexpr RemoteInt showStorageWarehouseLevelUpAfterTutorial{
        "showStorageWarehouseLevelUpAfterTutorial", 1};
    static constexpr RemoteInt isHumanEnable{"isHumanEnable", 1};
    static constexpr RemoteInt getProductLandCalcType{"productLandCalcType", 0};
    static constexpr RemoteInt isEvolveLabelEnabled{"isEvolveLabelEnabled", 1};
    static constexpr int rarityFactorMultiplier() { return 100; }
    static constexpr int getFightDerudiType(int /*fightMode*/) { return 0; }
    static constexpr int getAdsEnableForInstant() { return 1; }
    static constexpr int getShortageType() { return 0; }
    static constexpr bool isStartBattleFromIDHMap() { return false; }
};
