#pragma once

#include "core/Folders.h"
#include "engine/system/Audio.h"

// The answer to a tap on a screen of gifts: daily tasks, jigsaw, wheel and chests.
inline void playRewardTap() {
    Audio::playEffect(Folders::kImagesMiniGamePuzzleGame + "tap-reward.mp3");
}
