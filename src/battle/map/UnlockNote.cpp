#include "battle/map/UnlockNote.h"

#include "engine/system/Settings.h"

void UnlockNote::write(int index) const {
    Settings::setInt(indexKey, index);
    Settings::setBool(flagKey, index > 0);
}

bool UnlockNote::take(int index) const {
    if (index < 1 || !Settings::getBool(flagKey) || Settings::getInt(indexKey) != index)
        return false;
    write(0);
    Settings::flush();
    return true;
}
