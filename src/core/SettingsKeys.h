#pragma once

// Names of stored settings. Many others are defined in the files that use them.
namespace SettingsKeys {

// The player's content variant, 1 to 4, drawn at the first start: 1 and 3 play content A, the others B.
inline constexpr char kUserDomainId[] = "userDomainIdKey";
// Certain names turn on the switches for developers.
inline constexpr char kProfileName[] = "profileName";

// `kIsAdWatchCompleted` is true while the reward of an ad that was watched to its end is still to be paid.
// The amount belongs to the last rewarded video.
inline constexpr char kIsAdWatchCompleted[] = "isAdWatchCompleted";
inline constexpr char kWatchAdRewardAmount[] = "watchAdRewardAmountKey";

// Counters for reports. `kBattleId` and `kValorFrontBattleId` also restore the wins in a damaged save.
inline constexpr char kAdCounter[] = "adCounterKey";
inline constexpr char kIntAdCounter[] = "intAdCounterKey";
inline constexpr char kCrossPromoAdCounter[] = "crossPromoAdCounterKey";
inline constexpr char kEventId[] = "eventIdKey";
inline constexpr char kBattleId[] = "battleIdKey";
inline constexpr char kProductBuyId[] = "productBuyIdKey";
inline constexpr char kTowerCompleteId[] = "towerCompleteIdKey";
inline constexpr char kValorFrontBattleIdIncrement[] = "valorFrontBattleIdIncrementKey";
inline constexpr char kValorFrontBattleId[] = "valorFrontBattleIdKey";

// In this order: the seconds played in all sessions, and the epoch seconds of the first progress report, of
// this session's start and of the last moment in which the player was seen.
inline constexpr char kTotalSessionTime[] = "totalSessionTimeKey";
inline constexpr char kPlayStartTime[] = "playStartTimeKey";
inline constexpr char kSessionStartTime[] = "sessionStartTimeStamp";
inline constexpr char kLastSeen[] = "TagOfflineEarning";

// Set when the main scene opens for the first time.
inline constexpr char kHasPlayedBefore[] = "isUserComesForFirnstTime";
inline constexpr char kFirstPlayTime[] = "firstTimePlayTimeStamp";

// The 4-hour boost: the epoch seconds of its first video, and how many seconds it lasts from then on.
inline constexpr char kBoostStartTime[] = "BoostStartTime";
inline constexpr char kBoostTotalTime[] = "BoostTotalTime";

// True, the default, means that the phone may vibrate.
inline constexpr char kIsVibrationOn[] = "isVibrationOff";

// Cold starts so far, this one included.
inline constexpr char kNumberOfSessionPlayed[] = "numberOfSessionPlayed";
// The `ControlNode::TutorialStep` that the mine is at. Each launch sets it past the last step.
inline constexpr char kTutorialProgress[] = "Tutorial_progress";
// Price of the next ball skin, 20 at first.
inline constexpr char kPurchasePrice[] = "purchasePrice";

} // namespace SettingsKeys
