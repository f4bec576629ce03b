#pragma once

// The z of everything that is a child of the HUD. Of two children on one layer, the later one lies on top.
namespace HudLayers {

inline constexpr int kMine = 1;      // and the bar behind the bottom buttons
inline constexpr int kJoystick = 10; // and texts that float over the mine
inline constexpr int kButtons = 11;  // score bar, swipe hint, feature buttons and the games that they start
inline constexpr int kJigsawPopUp = 14;
inline constexpr int kPanel = 15;
inline constexpr int kAbovePanel = 16;
inline constexpr int kBoostOffer = 30; // the answer to a shortage of cash
inline constexpr int kOwnAd = 50;
inline constexpr int kOverlay = 100; // queued rewards, notices
inline constexpr int kAlert = 1000;
inline constexpr int kQuitDialog = 1100;
inline constexpr int kVideoNotice = 99'999;
inline constexpr int kFlight = 100'000; // resources on their way to a counter

} // namespace HudLayers
