/*
 * Reads and writes one number in the settings; a value out of bounds is read as the fallback but
 * stays stored until the next write.
 */
#include "minigames/StoredCounter.h"

#include "engine/system/Settings.h"
#include "minigames/hub/PlayerSelection.h"

int StoredCounter::read() const {
    const int value = Settings::getInt(key, fallback);
    return value < lowest || value > highest ? fallback : value;
}

void StoredCounter::write(int value) const {
    Settings::setInt(key, value);
    Settings::flush();
}

void StoredCounter::writeWin(int value) const {
    Settings::setInt(key, value);
    PlayerSelection::updateMinigameProgress();
}
