#include "features/jigsaw/JigsawPlacement.h"

#include "core/GameApplication.h"
#include "data/IdleItemData.h"
#include "data/ProductData.h"
#include "data/RewardQueue.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyProduct.h"
#include "data/records/Database.h"
#include "features/jigsaw/JigsawProgress.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"

#include <algorithm>

using JigsawProgress::kPuzzles;

namespace JigsawPlacement {

namespace {

constexpr int kLevelForTwo = 5;
constexpr char kNoRoom[] = "Level Up or Unlock a new Mine!", kNoOpenShaft[] = "Unlock New Mine";

bool hasRoom(const Shaft& shaft) {
    return (shaft.level == 1 && !shaft.hasFirstWorker) || (shaft.level >= kLevelForTwo && shaft.workers == 1);
}

std::vector<Shaft> shaftsOf(const ControlNode* mine) {
    std::vector<Shaft> shafts;
    if (mine)
        for (const ProductionCell* cell : mine->cells)
            shafts.push_back({cell->level(), cell->item().myItem->myProductId != 0,
                              static_cast<int>(cell->item().products.size())});
    return shafts;
}

// True when every shaft is open and has its second creature: neither levels nor cash make room any more.
// False while there is no `ControlNode`.
bool isMineFullForGood() {
    const std::vector<Shaft> shafts = shaftsOf(ControlNode::sharedManager());
    return !shafts.empty() && std::ranges::all_of(shafts, [](const Shaft& shaft) {
        return shaft.level > 0 && shaft.workers > 1;
    });
}

// A creature that is stored as waiting may be at work already, if the process was killed while placing it.
// Once the mine is full, no creature counts as waiting until an update brings a new shaft.
bool isWaiting(const JigsawProgress::Puzzle& puzzle) {
    const int key = RewardQueue::getJigsawCollectedProductActiveId(puzzle.productId);
    return key != RewardQueue::kNoCreature && !IdleItemData::isAtWork(key) && !isMineFullForGood();
}

} // namespace

CardState cardState(int card) {
    const int current = JigsawProgress::getJigsawCurrentProductListIndex();
    if (card > current)
        return CardState::Locked;
    if (card == current && !JigsawProgress::isJigsawAllPuzzlesSolved())
        return CardState::Running;
    return isWaiting(kPuzzles[card]) ? CardState::ReadyToPlace : CardState::Completed;
}

int getJigsawUnclaimedIndex() {
    const auto waiting = std::ranges::find_if(kPuzzles, isWaiting);
    return waiting == kPuzzles.end() || JigsawProgress::isJigsawAllPuzzlesSolved()
               ? JigsawProgress::getJigsawCurrentProductListIndex()
               : static_cast<int>(waiting - kPuzzles.begin());
}

// If the process was killed, the last creature may still be in the queued rewards: the jigsaw's button must
// stay for it.
bool isJigsawAllProductsClaimed() {
    return JigsawProgress::isJigsawAllPuzzlesSolved() && !RewardQueue::isCollectProductFromJigsaw() &&
           std::ranges::none_of(kPuzzles, isWaiting);
}

int waitingCreatureIndex(int card) {
    const int productId = kPuzzles[card].productId;
    if (cardState(card) != CardState::ReadyToPlace)
        return -1;
    return ProductData::getProductDataIndex(productId,
                                            RewardQueue::getJigsawCollectedProductActiveId(productId));
}

Choice chooseShaft(const std::vector<Shaft>& shafts) {
    const bool isMineFull = std::ranges::none_of(shafts, hasRoom);
    for (int place = 0; const Shaft& shaft : shafts) {
        if (hasRoom(shaft))
            return {.shaft = place};
        if (isMineFull && shaft.workers == 1)
            return {.refusal = kNoRoom};
        if (shaft.level == 0)
            return {.refusal = kNoOpenShaft};
        ++place;
    }
    return {.refusal = kNoRoom};
}

Choice place(int creatureIndex) {
    GameApplication& app = *GameApplication::sharedApplication();
    const ControlNode* const mine = ControlNode::sharedManager();
    app.selectedProductIndex = creatureIndex;
    app.placementItemIndex = -1;
    const Choice choice = chooseShaft(shaftsOf(mine));
    if (choice.refusal)
        return choice;

    const ProductionCell& shaft = *mine->cells[choice.shaft];
    ProductData& creature = *app.activeProductList[creatureIndex];
    app.placementItemIndex = shaft.itemIndex;
    {
        const Transaction together;
        if (shaft.level() > 1)
            creature.addLevels(shaft.level() - 1);
        shaft.item().addProductData(creature.myProduct->myProductId, true);
    }
    RewardQueue::setJigsawCollectedProductActiveId(creature.myProduct->productId, RewardQueue::kNoCreature);
    return choice;
}

} // namespace JigsawPlacement
