#include "mine/GameHud.h"

#include "app/PanelTable.h"
#include "core/GameApplication.h"
#include "engine/Screen.h"

GameHud* GameHud::sharedManager() {
    return dynamic_cast<GameHud*>(GameApplication::sharedApplication()->hud.get());
}

bool GameHud::init() {
    GameApplication::sharedApplication()->hud = this;
    const Rect safeArea = Screen::safeArea();
    setContentSize({safeArea.width, safeArea.height});
    return true;
}

bool GameHud::loadStorePanel(int panelId) {
    Node* const hud = GameApplication::sharedApplication()->hud;
    return hud && PanelTable::open(panelId, *hud);
}

void GameHud::loadAll() {}

void GameHud::removeSwipeAnimation() {
    removeChild(swipeHintNode);
}
