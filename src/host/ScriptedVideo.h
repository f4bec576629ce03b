#pragma once

// Stands in for rewarded videos, by two answers in the host file; without them none is ready:
//
//     answer RewardedVideo.isReady = true
//     answer RewardedVideo.isWatched = true    false: the player closes it early
//
// A video ends half a second after it was asked for. It covers nothing and pays nothing itself.
namespace ScriptedVideo {

// After `HostTable::install`.
void install();
// The same two answers, from a test.
void script(bool isReady, bool isWatched);

} // namespace ScriptedVideo
