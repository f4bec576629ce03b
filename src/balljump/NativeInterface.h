#pragma once

// The ball jump's sounds and its interstitial.
namespace NativeInterface {

enum class Sound { Music, FirstJump, SecondJump, ThirdJump, Land, Crash, Click, Start };

// The music loops, in place of whatever music plays.
void playSound(Sound sound);
void preloadEffects();

// Shows the interstitial at the end of a run, if one is loaded.
void showAllFullScreenAds();

} // namespace NativeInterface
