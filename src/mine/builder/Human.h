#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/builder/BuilderLoad.h"
#include "ui/ResourceFlyAnimation.h"

#include <array>
#include <memory>

class Label;
class ProductionCell;
class Skeleton;
class Sprite;

// The builder, the player's own figure. He empties coin boxes and carries the coins to the castle. The mine
// view owns and moves him; his position is that of his feet.
class Human : public Node, public ResourceFlyDelegate {
public:
    enum class State { Standing, Walking, Collecting, None };

    static std::shared_ptr<Human> create(int rigId) { return makeNode<Human>(rigId); }
    bool init(int rigId);

    // Cheap enough for every frame: only a change of state starts an animation.
    void setHumanAnimation(State next);
    // Mirrors him, but not the numbers that he shows.
    void setFacingRight(bool right);

    // Empties a shaft's coin box after a short moment. `shaftPosition` is an index into `ControlNode::cells`.
    void startCollectCoin(int shaftPosition);
    // Sends his load flying to the cash counter; it is paid when it arrives.
    void giveResourceOnce();
    // Shows a coin that pays a little cash for a tap and comes back after a while. The game never calls this.
    void showRewardCoin();

    void removeAfterAnimation() override;

private:
    void loadBody(int rigId);
    void loadBars();
    void showLoad();
    void reachForBox();
    void takeBox();
    Weak<ResourceFlyAnimation> flyCoinsToCounter();
    bool onTouchBegan(const Touch& touch);
    void payReward();

    State state = State::None;
    BuilderLoad load;
    BigNumber barUnit;
    Weak<ProductionCell> targetShaft;

    Weak<Node> body; // there even when its skeleton is missing
    Weak<Skeleton> skeleton;
    Weak<Node> rewardCoin;
    Weak<Label> loadLabel;
    std::array<Weak<Sprite>, BuilderLoad::kMostBars> bars;
};
