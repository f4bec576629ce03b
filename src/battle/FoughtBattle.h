#pragma once

#include "engine/tree/Weak.h"

#include <string>

class Node;

// All that the result panel knows of the battle below it.
struct FoughtBattle {
    int campaign = 1; // numbered as in `MapData`
    int mapId = 0, battleId = 0;
    std::string rewards; // a resource list
    bool isTimeUp = false;
    Weak<Node> scene; // is closed along with the result
};
