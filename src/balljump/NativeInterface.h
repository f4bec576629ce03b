#pragma once

// The ball jump's sounds and its interstitial.
namespace NativeInterface {

enum class Sound { Music, FirstJump, SecondJump, ThirdJump, Land, Crash, Click, Start };

// `Music` loops and replaces any other music. All other sounds play once.
void playSound(Sound sound);
void preloadEffects();

// Shows the interstitial at the end of a run, if one is loaded.
void showAllFullScreenAds();

} // namespace NativeInterface
