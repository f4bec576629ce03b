#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

class MatchBoard;
class Sprite;
struct MineMatchLook;

// One floor of the mine match, placed by its lower left corner. An open one has the elevator's rail, a board
// and a caged creature; on the first locked one the rail ends.
class MineMatchProductionCell : public Node {
public:
    // `floorIndex` 0 is the top floor; `floorCount` floors are open.
    static std::shared_ptr<MineMatchProductionCell> create(const MineMatchLook& look, int floorIndex,
                                                           int floorCount, int creatureId) {
        return makeNode<MineMatchProductionCell>(look, floorIndex, floorCount, creatureId);
    }
    bool init(const MineMatchLook& look, int floorIndex, int floorCount, int creatureId);

    // Null on a locked floor.
    MatchBoard* board() const { return gems; }
    void openJail();

private:
    void loadSprites(float unit, int creatureId);

    Weak<MatchBoard> gems;
    Weak<Sprite> jail;
};
