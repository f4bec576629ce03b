#pragma once

#include "ui/StorePanel.h"

// The way into the ball jump: a tap starts a run, the shop button opens the shop, the cross leads back to the
// mine. The scene stands on the HUD as panel 31.
class JumpTitleScene : public StorePanel {
public:
    static std::shared_ptr<JumpTitleScene> create() { return makeNode<JumpTitleScene>(); }
    // Sets the variables that the ball jump's screens share, picks a random background, and preloads sounds
    // and pictures for the run.
    static void prepareGame();

    bool init();
    void onTouchEnded(const Touch& touch) override;
    // Back to the mine.
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    void loadLogo(Node& field);
    void loadGamePlay();
    void menuShopCallback();
};
