#include "mine/CashShortage.h"

#include "core/TagManager.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "ui/AlertView.h"

namespace {

// The remote setting's 0 asks for the 100x boost, which the game does not have yet.
constexpr int kOfferInstantCash = 2;

} // namespace

void showCashShortage() {
    // The offers are worth so many seconds of income, so without one they would offer nothing.
    const bool earns = !ClickerCalculation::isNumberZero(IdleScoreBar::sharedManager()->getIdleCashAmount());
    if (earns && TagManager::getNotEnoughResourcePanelType() == kOfferInstantCash &&
        GameHud::loadStorePanel(PanelId::kInstantCash))
        return;
    AlertView::create("Can't Buy", "Not enough resource")->show();
}
