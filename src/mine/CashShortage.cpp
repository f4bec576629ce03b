#include "mine/CashShortage.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "ui/AlertView.h"
#include "ui/HudLayers.h"
#include "upgrades/boosts/BoostPanel100x.h"

namespace {

// Values of the remote setting `notEnoughResourcePanelType`.
constexpr int kOfferBoost = 0, kOfferInstantCash = 2;

} // namespace

void showCashShortage() {
    // Both offers pay the income of some time, so without an income they would pay nothing.
    const bool earns = !ClickerCalculation::isNumberZero(IdleScoreBar::sharedManager()->getIdleCashAmount());
    const int answer = TagManager::getNotEnoughResourcePanelType();
    if (earns && answer == kOfferBoost &&
        GameApplication::sharedApplication()->hud->add(BoostPanel100x::create(), HudLayers::kBoostOffer))
        return;
    if (earns && answer == kOfferInstantCash && GameHud::loadStorePanel(PanelId::kInstantCash))
        return;
    AlertView::create("Can't Buy", "Not enough resources")->show();
}
