#pragma once

#include "ui/StorePanel.h"

#include <memory>

// The "Settings" window: effects, music and vibration, each stored the moment it changes.
class SoundPanel : public StorePanel {
public:
    static std::shared_ptr<SoundPanel> create();
    bool init();

    // Gives the stored settings to the audio engine.
    static void setSoundVolume();
};
