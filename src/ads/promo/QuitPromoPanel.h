#pragma once

#include "ui/StorePanel.h"

// "DO YOU WANT TO QUIT THIS GAME?", below two rows of sibling games. The main scene's back key opens and
// closes it; the HUD owns it, and the game runs on underneath.
class QuitPromoPanel : public StorePanel {
public:
    static std::shared_ptr<QuitPromoPanel> create() { return makeNode<QuitPromoPanel>(); }
    // The open one, else null.
    static QuitPromoPanel* sharedManager();
    bool init();

private:
    void loadTitleName(Node& field);
    void loadTableView(Node& field);
    void loadOtherButtons(Node& field);
    void quit();
    void stay();
};
