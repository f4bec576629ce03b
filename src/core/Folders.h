#pragma once

#include <string>
#include <string_view>

// The folders of the app's assets. A constant is named after its folder's path: Replace/Sound/ is
// kReplaceSound. A file's path is folder + file name. Odd spellings come from the assets.
struct Folder {
    const char* path;

    operator std::string() const { return path; }
    friend std::string operator+(Folder folder, std::string_view file) {
        return folder.path + std::string(file);
    }
};

namespace Folders {

inline constexpr Folder kFonts{"fonts/"};

inline constexpr Folder kReplace{"Replace/"};
inline constexpr Folder kReplaceVideo{"Replace/Video/"};
inline constexpr Folder kReplaceVideoAds{"Replace/Video/Ads/"};
inline constexpr Folder kReplaceSkeletalAnimation{"Replace/SkeletalAnimation/"};
inline constexpr Folder kReplaceSkeletalAnimationAnimal{"Replace/SkeletalAnimation/Animal/"};
inline constexpr Folder kReplaceSkeletalAnimationAnimalFrontFace{
    "Replace/SkeletalAnimation/Animal/FrontFace/"};
inline constexpr Folder kReplaceSkeletalAnimationOther{"Replace/SkeletalAnimation/Other/"};
inline constexpr Folder kReplaceSkeletalAnimationSpine{"Replace/SkeletalAnimation/Spine/"};
inline constexpr Folder kReplaceSkeletalAnimationSpineOther{"Replace/SkeletalAnimation/SpineOther/"};
inline constexpr Folder kReplaceSkeletalAnimationPower{"Replace/SkeletalAnimation/Power/"};
inline constexpr Folder kReplaceSkeletalAnimationIdleGame{"Replace/SkeletalAnimation/IdleGame/"};
inline constexpr Folder kReplaceStore{"Replace/Store/"};
inline constexpr Folder kReplaceStoreMessege{"Replace/Store/Messege/"};
inline constexpr Folder kReplaceStoreDailyBonus{"Replace/Store/DailyBonus/"};
inline constexpr Folder kReplaceStoreEnemyInfo{"Replace/Store/EnemyInfo/"};
inline constexpr Folder kReplaceStoreButton{"Replace/Store/Button/"};
inline constexpr Folder kReplaceStoreQuitPanel{"Replace/Store/QuitPanel/"};
inline constexpr Folder kReplaceButton{"Replace/Button/"};
inline constexpr Folder kReplaceButtonAdsLoading{"Replace/Button/AdsLoading/"};
inline constexpr Folder kReplaceBreed{"Replace/Breed/"};
inline constexpr Folder kReplaceSound{"Replace/Sound/"};
inline constexpr Folder kReplaceSoundAd{"Replace/Sound/Ad/"};
inline constexpr Folder kReplaceSoundTapProduct{"Replace/Sound/tapProduct/"};
inline constexpr Folder kReplaceSoundBuyDerudiMarket{"Replace/Sound/buyDerudiMarket/"};
inline constexpr Folder kReplaceSoundMinigame{"Replace/Sound/Minigame/"};
inline constexpr Folder kReplaceSoundMinigameHopTrio{"Replace/Sound/Minigame/HopTrio/"};
inline constexpr Folder kReplaceSoundMinigameBridgeCross{"Replace/Sound/Minigame/BridgeCross/"};
inline constexpr Folder kReplaceSoundTagAB{"Replace/Sound/TagAB/"};
inline constexpr Folder kReplaceSoundFight{"Replace/Sound/Fight/"};
inline constexpr Folder kReplaceSoundFightPower{"Replace/Sound/Fight/Power/"};
inline constexpr Folder kReplaceSoundFight3{"Replace/Sound/Fight3/"};
inline constexpr Folder kReplaceAdmob{"Replace/Admob/"};
inline constexpr Folder kReplaceInAppPurchase{"Replace/InAppPurchase/"};
inline constexpr Folder kReplaceEggs{"Replace/Eggs/"};
inline constexpr Folder kReplaceFight{"Replace/Fight/"};
inline constexpr Folder kReplaceFightStage{"Replace/Fight/Stage/"};
inline constexpr Folder kReplaceFightStageLowResulation{"Replace/Fight/Stage/LowResulation/"};
inline constexpr Folder kReplaceFightStageTagAB{"Replace/Fight/Stage/TagAB/"};
inline constexpr Folder kReplaceFightStageTagABLowResulation{"Replace/Fight/Stage/TagAB/LowResulation/"};
inline constexpr Folder kReplaceFightMapDesign{"Replace/Fight/MapDesign/"};
inline constexpr Folder kReplaceFightMapDesignLowResulation{"Replace/Fight/MapDesign/LowResulation/"};
inline constexpr Folder kReplaceFightWinLoose{"Replace/Fight/WinLoose/"};
inline constexpr Folder kReplaceFightFightDerudi3{"Replace/Fight/FightDerudi3/"};
inline constexpr Folder kReplaceFightFightDerudi3Stage{"Replace/Fight/FightDerudi3/Stage/"};
inline constexpr Folder kReplaceFightFightDerudi3MapDesign{"Replace/Fight/FightDerudi3/MapDesign/"};
inline constexpr Folder kReplaceFightFightDerudi3MapDesignLowResulation{
    "Replace/Fight/FightDerudi3/MapDesign/LowResulation/"};
inline constexpr Folder kReplaceFightFightDerudi3WinLoose{"Replace/Fight/FightDerudi3/WinLoose/"};
inline constexpr Folder kReplaceFightChooseTeam{"Replace/Fight/ChooseTeam/"};
inline constexpr Folder kReplaceFightChooseTeamTagAB{"Replace/Fight/ChooseTeam/TagAB/"};
inline constexpr Folder kReplaceElement{"Replace/Element/"};
inline constexpr Folder kReplaceElementFlag{"Replace/Element/Flag/"};
inline constexpr Folder kReplaceElementIcon{"Replace/Element/Icon/"};
inline constexpr Folder kReplaceElementLevelBG{"Replace/Element/LevelBG/"};
inline constexpr Folder kReplaceElementProgressBar{"Replace/Element/ProgressBar/"};
inline constexpr Folder kReplaceElementSymbol{"Replace/Element/Symbol/"};
inline constexpr Folder kReplaceElementBackground{"Replace/Element/Background/"};
inline constexpr Folder kReplacePlist{"Replace/Plist/"};
inline constexpr Folder kReplaceHabitat{"Replace/Habitat/"};
inline constexpr Folder kReplaceGoal{"Replace/Goal/"};
inline constexpr Folder kReplaceGoalGoalBackground{"Replace/Goal/GoalBackground/"};

inline constexpr Folder kImages{"Images/"};
inline constexpr Folder kImagesAds{"Images/Ads/"};
inline constexpr Folder kImagesAdsCrossPromo{"Images/Ads/CrossPromo/"};
inline constexpr Folder kImagesShaders{"Images/Shaders/"};
inline constexpr Folder kImagesButton{"Images/Button/"};
inline constexpr Folder kImagesMiniGame{"Images/MiniGame/"};
inline constexpr Folder kImagesMiniGamePuzzleGame{"Images/MiniGame/PuzzleGame/"};
inline constexpr Folder kImagesMiniGameJigsaw{"Images/MiniGame/Jigsaw/"};
inline constexpr Folder kImagesMiniGameTowerMinigame{"Images/MiniGame/TowerMinigame/"};
inline constexpr Folder kImagesMiniGameTapTower{"Images/MiniGame/TapTower/"};
inline constexpr Folder kImagesMiniGamePullThePin{"Images/MiniGame/PullThePin/"};
inline constexpr Folder kImagesMiniGamePullDerudi{"Images/MiniGame/PullDerudi/"};
inline constexpr Folder kImagesMiniGamePillarMinigame{"Images/MiniGame/PillarMinigame/"};
inline constexpr Folder kImagesMiniGameBridgeCross{"Images/MiniGame/BridgeCross/"};
inline constexpr Folder kImagesMiniGameMatchThree{"Images/MiniGame/MatchThree/"};
inline constexpr Folder kImagesMiniGameMineMatchThree{"Images/MiniGame/MineMatchThree/"};
inline constexpr Folder kImagesMiniGamePullThePinLevels{"Images/MiniGame/PullThePinLevels/"};
inline constexpr Folder kImagesMiniGameRescueMission{"Images/MiniGame/RescueMission/"};
inline constexpr Folder kImagesMiniGameHopTrio{"Images/MiniGame/HopTrio/"};
inline constexpr Folder kImagesMiniGameHopTrioShop{"Images/MiniGame/HopTrio/Shop/"};
inline constexpr Folder kImagesMiniGameHopTrioRevive{"Images/MiniGame/HopTrio/revive/"};
inline constexpr Folder kImagesMiniGameLuckyGift{"Images/MiniGame/LuckyGift/"};
inline constexpr Folder kImagesMiniGameMineSweeper{"Images/MiniGame/MineSweeper/"};
inline constexpr Folder kImagesMiniGameLavaRescue{"Images/MiniGame/LavaRescue/"};
inline constexpr Folder kImagesMiniGameFloatingTower{"Images/MiniGame/FloatingTower/"};
inline constexpr Folder kImagesStore{"Images/Store/"};
inline constexpr Folder kImagesResourceBar{"Images/ResourceBar/"};
inline constexpr Folder kImagesIdleGame{"Images/IdleGame/"};
inline constexpr Folder kImagesIdleGameBackground{"Images/IdleGame/Background/"};
inline constexpr Folder kImagesIdleGameBackgroundLowResolution{"Images/IdleGame/Background/lowResolution/"};
inline constexpr Folder kImagesIdleGameBackgroundTagAB{"Images/IdleGame/Background/TagAB/"};
inline constexpr Folder kImagesIdleGameBackgroundTagABC{"Images/IdleGame/Background/TagABC/"};
inline constexpr Folder kImagesIdleGameElevator{"Images/IdleGame/Elevator/"};
inline constexpr Folder kImagesIdleGameElevatorTagAB{"Images/IdleGame/Elevator/TagAB/"};
inline constexpr Folder kImagesIdleGameElevatorTagABTagAB{"Images/IdleGame/Elevator/TagAB/TagAB/"};
inline constexpr Folder kImagesIdleGameProgressBars{"Images/IdleGame/progressBars/"};
inline constexpr Folder kImagesIdleGameLocked{"Images/IdleGame/Locked/"};
inline constexpr Folder kImagesIdleGameTagAB{"Images/IdleGame/TagAB/"};
inline constexpr Folder kImagesIdleGameTagABC{"Images/IdleGame/TagABC/"};
inline constexpr Folder kImagesIdleGameButton{"Images/IdleGame/Button/"};
inline constexpr Folder kImagesIdleGameHumanCircle{"Images/IdleGame/HumanCircle/"};
inline constexpr Folder kImagesIdleGameStore{"Images/IdleGame/Store/"};
inline constexpr Folder kImagesIdleGameStoreLevelUp{"Images/IdleGame/Store/LevelUp/"};
inline constexpr Folder kImagesIdleGameStoreBoost{"Images/IdleGame/Store/Boost/"};
inline constexpr Folder kImagesIdleGameStoreOfflineEarning{"Images/IdleGame/Store/OfflineEarning/"};
inline constexpr Folder kImagesIdleGameStoreJackpot{"Images/IdleGame/Store/Jackpot/"};
inline constexpr Folder kImagesIdleGameStoreBoost100{"Images/IdleGame/Store/Boost100/"};
inline constexpr Folder kImagesIdleGameStoreBoost5x{"Images/IdleGame/Store/Boost5x/"};
inline constexpr Folder kImagesIdleGameStoreSoundPanel{"Images/IdleGame/Store/SoundPanel/"};
inline constexpr Folder kImagesIdleGameStoreInstantCash{"Images/IdleGame/Store/InstantCash/"};
inline constexpr Folder kImagesIdleGameStorePlayerSelection{"Images/IdleGame/Store/PlayerSelection/"};
inline constexpr Folder kImagesIdleGameStoreBuyProduct{"Images/IdleGame/Store/BuyProduct/"};
inline constexpr Folder kImagesIdleGameStoreUnlockCell{"Images/IdleGame/Store/UnlockCell/"};
inline constexpr Folder kImagesIdleGameStoreAllLevelUp{"Images/IdleGame/Store/AllLevelUp/"};
inline constexpr Folder kImagesIdleGameStoreAllLevelUpStorage{"Images/IdleGame/Store/AllLevelUp/Storage/"};
inline constexpr Folder kImagesIdleGameStoreIdleLevelUp{"Images/IdleGame/Store/IdleLevelUp/"};
inline constexpr Folder kImagesIdleGameStoreElevatorAssistantPanel{
    "Images/IdleGame/Store/ElevatorAssistantPanel/"};
inline constexpr Folder kImagesInApp{"Images/InApp/"};
inline constexpr Folder kImagesIdleHabitat{"Images/IdleHabitat/"};
inline constexpr Folder kImagesFight{"Images/Fight/"};
inline constexpr Folder kImagesParticles{"Images/Particles/"};
inline constexpr Folder kImagesDailyTask{"Images/DailyTask/"};
inline constexpr Folder kImagesDailyTaskIcon{"Images/DailyTask/Icon/"};
inline constexpr Folder kImagesHuman{"Images/Human/"};
inline constexpr Folder kImagesJoystick{"Images/Joystick/"};
inline constexpr Folder kImagesJoystickHide{"Images/Joystick/Hide/"};

} // namespace Folders
