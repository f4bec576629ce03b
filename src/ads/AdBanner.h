#pragma once

// The banner that the host app lays over the game's edge during a battle or a ball jump. The setting
// "bannerAdType", read anew each time, names its network; by default there is none. Main thread.
namespace AdBanner {

// Nothing when it has not loaded yet.
void show();
// Removes what was shown, even if the setting has changed.
void remove();
// Design points to keep free at the bottom of the safe area; 0 when no network is to show one.
float height();
// Once, when the ads start.
void load();

} // namespace AdBanner
