#pragma once

#include "data/records/Record.h"

// A world area of the save. Creatures, habitats, decor and farms each belong to one; the game makes only the
// first.
class DBScreenInfo : public Record<DBScreenInfo> {
public:
    int screenId = 0;
    std::string name;
    int decorId = 0;
    // Epoch seconds.
    int lastFed = 0;
    int lastCleaned = 0;
    int lastTapped = 0;
    int lastLoved = 0;

    static const Table<DBScreenInfo>& table();

    // Fills the application's list from the save; a new save gets its first screen.
    static void reloadScreens();
    // The application's current screen; null when it has none.
    static Pointer current();
};
