#include "mine/GemShortage.h"

#include "core/GameApplication.h"
#include "mine/hud/GameHud.h"
#include "ui/AlertView.h"

void showGemShortage(const std::string& placement) {
    GameApplication::sharedApplication()->adPlacement = placement;
    GameHud::loadStorePanel(PanelId::kFreeGems);
}

void showGemShortageAlert() {
    const auto alert = AlertView::create("Can't Buy?", "You don't have enough Bucks");
    alert->addButtonWithTitle("OK");
    alert->addButtonWithTitle("Free Gems");
    alert->show();
}
