#pragma once

#include "ui/StorePanel.h"

#include <memory>

// Offers the next shaft for what is left of its price or, from the third on, for videos. The shaft itself
// takes the payments.
class IdleUnlockMine : public StorePanel {
public:
    // `shaft` counts from 0. Null unless that shaft is on offer.
    static std::shared_ptr<IdleUnlockMine> create(int shaft) { return makeNode<IdleUnlockMine>(shaft); }
    // Puts the window on the HUD, unless it is open already.
    static void open(int shaft);
    // Null unless the window is open.
    static IdleUnlockMine* sharedManager();
    bool init(int shaft);

    // To be called when a video has been counted: shows what is left to pay, or closes the window.
    void unlockAdsComplete();

    void removeFromParentAndCleanup(bool cleanup) override;

private:
    bool isOnOffer() const;
    void loadUnlockButton();
    void setTutorial();
    void unlockCallBack();

    int cellIndex = -1;
    Weak<Menu> unlockMenu;
};
