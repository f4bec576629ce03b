#pragma once

#include "ui/StorePanel.h"

// "DO YOU WANT TO QUIT THIS GAME?", below two rows of sibling games. The main scene's back key opens and
// closes it; the HUD owns it. Underneath, the mine keeps earning, but full screens stand still, so that the
// player loses no game that he can't see.
class QuitPromoPanel : public StorePanel {
public:
    static std::shared_ptr<QuitPromoPanel> create() { return makeNode<QuitPromoPanel>(); }
    // Null unless the dialog is open.
    static QuitPromoPanel* sharedManager();
    bool init();

    void enteredScene() override { haltScreensBelow(true); }
    void leftScene() override { haltScreensBelow(false); }

private:
    void haltScreensBelow(bool value);
    void loadTitleName(Node& field);
    void loadTableView(Node& field);
    void loadOtherButtons(Node& field);
    void quit();
    void stay();
};
