#pragma once

#include "data/records/Record.h"

// One of the player's pieces of decor. Only the import of an old save creates one.
class DBActiveDecor : public Record<DBActiveDecor> {
public:
    int activeDecorId = 0;
    int decorId = 0;
    int screenId = 0;
    int positionX = 0;
    int positionY = 0;
    int zIndex = 0;
    int tileX = 0;
    int tileY = 0;
    int roadId = 0;
    int c2 = 0; // 1 while it is put away
    int c3 = 0;
    int c4 = 0;
    int c5 = 0; // an extra value that only decor of theme 975 has
    int c6 = 0;

    static const Table<DBActiveDecor>& table();
    static constexpr PrintedLines kPrinted{true, "Updated Active Decor Successfully...\n",
                                           "Deleted Successfully..."};

    // The first piece of that kind. `createPutAway` looks only among the pieces that are put away.
    static Pointer createOfKind(int decorId);
    static Pointer createPutAway(int decorId);
    static int numberOfDecorid(int decorId);
    // The first piece that boosts the element; an empty record when there is none.
    static Pointer boostDecorElementId(int element);

    static Pointer createWithOldDatabase(int activeDecorId);
    static List allOldActiveDecor();
};
