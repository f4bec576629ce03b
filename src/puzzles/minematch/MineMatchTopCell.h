#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "puzzles/match/MatchRules.h"

class MovesRing;
class Progress;
class Skeleton;
class Sprite;
class TargetBoard;
struct MineMatchLook;

// The surface of the mine match, placed by its lower left corner: storage, cart and warehouse under a sky,
// and the level's targets, moves and score. It only shows what its game tells it; no money moves here.
class MineMatchTopCell : public Node {
public:
    static std::shared_ptr<MineMatchTopCell> create(const MineMatchLook& look,
                                                    const MatchRules::Level& level) {
        return makeNode<MineMatchTopCell>(look, level);
    }
    bool init(const MineMatchLook& look, const MatchRules::Level& level);

    MovesRing& moves() const { return *movesRing; }

    // The cart goes to the storage and comes home.
    void transporterAnimation();
    // Coins fly onto the cart and lie there.
    void coinFlyToCartAnimation(Vec2 elevator);
    // The coins leave the cart, and others fly from the warehouse to the bar.
    void coinFlyAnimation();
    void showScore(float percentage, const OreCounts& collected);

private:
    void loadBG(const MineMatchLook& look);
    void loadStorage(const MineMatchLook& look);
    void loadWarehouse(const MineMatchLook& look);
    void loadTransporter(const MineMatchLook& look);
    void loadScoreBoard(const MatchRules::Level& level);
    void loadProgressBar(const MineMatchLook& look);

    struct Flight;
    void flyCoins(const Flight& flight, Vec2 from, Vec2 to);

    float unit = 1;
    Vec2 cartHome;
    Weak<Sprite> storageSprite, cartSprite, cartCoin, progressBar;
    Weak<Node> warehouseNode;
    Weak<Skeleton> warehouseCoinAnimation;
    Weak<Progress> progressFill;
    Weak<TargetBoard> targetBoard;
    Weak<MovesRing> movesRing;
};
