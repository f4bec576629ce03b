#pragma once

#include "ui/StorePanel.h"

// Asks "DO YOU WANT TO QUIT THIS GAME?" below two rows of sibling games. The main scene's back key opens and
// closes it; the HUD owns it. While it is open, the mine keeps earning, but full-screen panels below it stand
// still, so that the player can't lose a game unseen.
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
