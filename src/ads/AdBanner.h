#pragma once

// The banner that the host app lays over the game's edge during a battle or a ball jump. Each call reads anew
// from "bannerAdType" whose it is; by default there is none. A banner that has not loaded yet is neither
// shown nor removed. Main thread.
namespace AdBanner {

void show();
void remove();
// Design points to keep free at the bottom of the safe area; 0 when no network is to show one.
float height();
// Once, when the ads start.
void load();

} // namespace AdBanner
