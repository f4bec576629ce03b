#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>

struct MineMatchLook;

// The elevator of the mine match, a child of its top cell. It rides to the lowest open floor and back for as
// long as the game lasts, whether anything was mined or not.
class MineMatchThreeElevator : public Node {
public:
    static std::shared_ptr<MineMatchThreeElevator> create(const MineMatchLook& look, int floorCount) {
        return makeNode<MineMatchThreeElevator>(look, floorCount);
    }
    bool init(const MineMatchLook& look, int floorCount);

    // Called each time that the elevator is back at the top.
    std::function<void()> arrived = [] {};

private:
    void moveToFloor(int floor);

    float floorHeight = 0;
};
