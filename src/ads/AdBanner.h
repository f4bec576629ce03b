#pragma once

// The banner that the host app lays over the game's edge during a ball jump or a battle of the first
// campaign. The setting "bannerAdType", read anew each time, names its network; by default there is none.
// Main thread.
namespace AdBanner {

// Does nothing if the banner has not loaded yet.
void show();
// Removes what was shown, even if the setting has changed.
void remove();
// Design points to keep free at the bottom of the safe area; 0 when the setting names no network.
float height();
// Called once, when the ads start.
void load();

} // namespace AdBanner
