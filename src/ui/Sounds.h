#pragma once

#include "core/Folders.h"
#include "engine/system/Audio.h"

// The sound of a tap in the panels that give rewards: daily tasks, jigsaw, wheel and chests.
inline void playRewardTap() {
    Audio::playEffect(Folders::kImagesMiniGamePuzzleGame + "tap-reward.mp3");
}
