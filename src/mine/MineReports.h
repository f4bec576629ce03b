#pragma once

class IdleItemData;

// What goals, daily tasks and the maker's statistics hear of the mine. Changes are reported after they have
// been saved; only the `before...` functions are called before the payment.
namespace MineReports {

void creatureTapped();
void elevatorTapped();
void cartTapped();

// Advances a goal whose `Goal::Type` is `goalType` and whose key is the item's id.
void goalProgress(int goalType, const IdleItemData& item, int amount = 1);

// To be called when the item has its new level.
void shaftLevelUp(int shaftNumber, int levels);
void surfaceLevelUp(const IdleItemData& item);
void shaftOpened(int shaftNumber);

// These report a level-up to the server, together with the player's cash before the payment.
void beforeShaftLevelUp(int shaftNumber, int levels);
void beforeStorageLevelUp();
void beforeWarehouseLevelUp();

} // namespace MineReports
