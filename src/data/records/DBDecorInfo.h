#pragma once

#include "data/records/Record.h"

// A kind of decor. The game shows only its name, in the texts of goals.
class DBDecorInfo : public Record<DBDecorInfo> {
public:
    int decorId = 0;
    std::string category;
    int themeId = 0;
    std::string name;
    int sizeX = 0; // tiles
    int sizeY = 0;
    int productLevel = 0; // the level that decor of theme 500 stands for
    int boostElement = 0;

    static const Table<DBDecorInfo>& table();
    static constexpr PrintedLines kPrinted{true};

    // The kind that boosts the element. Its `decorId` is the element, not its own id.
    static Pointer createForBoostElement(int element);

    // The `productLevel` of the next decor of theme 500, after the last one that the player has placed.
    static int highestProductLevel();
    // The id of the decor that stands for that level, 0 when there is none.
    static int updateProductLevelDecorId(int level);
    // A random decor or creature that a league of that level may give.
    static int leagueBonusDecorWithLebel(int level);
    static int housePrice(int index);
};
