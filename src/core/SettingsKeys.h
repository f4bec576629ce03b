#pragma once

// Names of the stored settings that several features share. A key of one feature stands in that feature.
namespace SettingsKeys {

// The player's content variant, 1 to 4, drawn at the first start: 1 and 3 play content A, the others B.
inline constexpr char kUserDomainId[] = "userDomainIdKey";
// Only the developer switches read it.
inline constexpr char kProfileName[] = "profileName";

// Set when a rewarded video was watched to its end; whoever pays the reward clears it first.
inline constexpr char kIsAdWatchCompleted[] = "isAdWatchCompleted";
inline constexpr char kWatchAdRewardAmount[] = "watchAdRewardAmountKey";

// Running numbers of what is reported.
inline constexpr char kAdCounter[] = "adCounterKey";
inline constexpr char kIntAdCounter[] = "intAdCounterKey";
inline constexpr char kCrossPromoAdCounter[] = "crossPromoAdCounterKey";
inline constexpr char kEventId[] = "eventIdKey";
inline constexpr char kBattleId[] = "battleIdKey";
inline constexpr char kProductBuyId[] = "productBuyIdKey";
inline constexpr char kTowerCompleteId[] = "towerCompleteIdKey";
inline constexpr char kValorFrontBattleIdIncrement[] = "valorFrontBattleIdIncrementKey";
inline constexpr char kValorFrontBattleId[] = "valorFrontBattleIdKey";

// Seconds played in all sessions; epoch seconds of the first play, of this session's start and of the last
// moment in which the player was seen.
inline constexpr char kTotalSessionTime[] = "totalSessionTimeKey";
inline constexpr char kPlayStartTime[] = "playStartTimeKey";
inline constexpr char kSessionStartTime[] = "sessionStartTimeStamp";
inline constexpr char kLastSeen[] = "TagOfflineEarning";

// Set, with its time, when the main scene has stood for the first time.
inline constexpr char kHasPlayedBefore[] = "isUserComesForFirnstTime";
inline constexpr char kFirstPlayTime[] = "firstTimePlayTimeStamp";

// The 4-hour boost: epoch seconds of its first video, and its seconds from then on. Both 0 without one.
inline constexpr char kBoostStartTime[] = "BoostStartTime";
inline constexpr char kBoostTotalTime[] = "BoostTotalTime";

// True, the default, means that the phone may vibrate.
inline constexpr char kIsVibrationOn[] = "isVibrationOff";

// Cold starts so far, this one included.
inline constexpr char kNumberOfSessionPlayed[] = "numberOfSessionPlayed";
// The mine's first-scroll lesson runs only while this is 0.
inline constexpr char kTutorialProgress[] = "Tutorial_progress";
// Price of the next ball skin, 20 at first.
inline constexpr char kPurchasePrice[] = "purchasePrice";

} // namespace SettingsKeys
