#pragma once

#include "core/ClickerCalculation.h"
#include "mine/MineRules.h"

#include <functional>
#include <vector>

class IdleItemData;

// Where every coin of the mine is stored, and the moves between these places:
//
//     place      holds
//     shaft      its box, and what the elevator took from it and still carries
//     storage    the storage, and the loads of the cart and of the elevator that has landed
//     warehouse  the coins in the castle, and those that fly from it to the wallet
//     cash       the wallet
//     settings   the loads of builder and assistant (StoredLoad.h)
//
// With the remote setting "IsResourceClaimEnabled" off, the cart unloads into the wallet, not the castle. The
// builder always delivers into the wallet, the assistant into the storage.
//
// A move keeps the sum of all coins, but a boost may double those that reach the wallet. Each function saves
// all its changes or none. No function touches a node.
namespace MineBooks {

// Places in the application's `idleItemList`.
inline constexpr int kWarehouseIndex = 0, kStorageIndex = 1, kFirstShaftIndex = 2;

// Whether the list has every item that a mine needs, each with its values; if not, one log line names the
// first that is missing, and no function below may be called.
[[nodiscard]] bool hasAllItems();
IdleItemData& item(int index);
IdleItemData& warehouse();
IdleItemData& storage();
IdleItemData& builder();
IdleItemData& elevatorCreature();
int shaftCount();

int levelOf(const IdleItemData& item);
// Whether the item's carrier needs no tap: true from level 2 on.
bool isAutomatic(const IdleItemData& item);
// Writes one log line if the item's speed or capacity is 0, since its carrier can't work then.
MineRules::Strength strengthOf(const IdleItemData& item, bool isBoosted);
MineRules::Unlock unlockOf(int itemIndex);

// -- the way of the coins

void drop(IdleItemData& shaft, const BigNumber& load);
// For builder and assistant, who empty a box without the elevator and keep its coins in the settings.
void setShaftAmount(IdleItemData& shaft, const BigNumber& amount);
// `taken` is what the elevator took from each shaft, from the first shaft down.
void land(const std::vector<BigNumber>& taken);
// The assistant's load, which the settings held.
void bringToStorage(const BigNumber& load);
void unloadIntoCastle(const BigNumber& amount);
void unloadIntoCash(const BigNumber& amount, bool isDoubled);
// Moves the coins of one step from the castle into the wallet; true while the castle holds more.
bool drain(const BigNumber& perStep, bool isDoubled);

// -- payments

// False, and nothing changes, when the cash is short or still needed to open the first shaft. The creatures
// that work in the item gain the same levels. `beforePaying` runs only if the cash is enough.
[[nodiscard]] bool buyLevels(IdleItemData& item, int levels, const std::function<void()>& beforePaying = {});
void grantLevel(IdleItemData& item);

// The payments below do something only for the shaft that can be opened next. `All` means that this shaft is
// open now, that the player has received the reward for it, and that the next shaft is on offer.
enum class Paid { Nothing, Part, All };
// Pays the next instalment, as far as the cash reaches.
[[nodiscard]] Paid payInstalment(int itemIndex);
[[nodiscard]] Paid payByVideo(int itemIndex);
// Pays all that is left, or nothing.
[[nodiscard]] Paid payInCash(int itemIndex);
[[nodiscard]] Paid payInGems(int itemIndex, int gems);
[[nodiscard]] Paid openForFree(int itemIndex);
// The reward for each shaft that opens.
int unlockRewardGems();

} // namespace MineBooks
