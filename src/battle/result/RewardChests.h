#pragma once

#include "battle/rules/BattleRewards.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>

class Label;
class MenuItem;
class Sprite;

// Three closed chests in place of a battle's reward. The one that the player taps is paid at once, and the
// two others show what he has missed. The node stands in the middle of the result and is laid out in design
// points.
class RewardChests : public Node {
public:
    // Called when the prize is revealed, with its place in the window.
    using Revealed = std::function<void(int resourceId, Vec2 place)>;

    static std::shared_ptr<RewardChests> create(const BattleRewards::ChestContents& contents,
                                                Revealed revealed);
    bool init(const BattleRewards::ChestContents& contents, Revealed revealed);

private:
    void loadSlot(int slot);
    void boxRewardItemsCallback(int slot);
    void reveal(int opened);

    BattleRewards::ChestContents contents;
    Revealed revealed;
    bool isChosen = false;
    Weak<Label> hint;
    // From the right to the left.
    std::vector<Weak<MenuItem>> slots;
    std::vector<Weak<Node>> closedFaces;
    std::vector<Weak<Sprite>> chests;
};
