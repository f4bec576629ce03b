#pragma once

#include "balljump/chests/JumpChestPopUp.h"
#include "data/News.h"
#include "ui/StorePanel.h"

class WalletBars;

// The end panel of the ball jump. When it opens, it counts the run and pays the run's coins as gems; after
// some runs it also opens the chest board or the reward boxes above itself. A tap starts the next run.
class JumpGameOver : public StorePanel, public JumpChestPopUpDelegate, public WalletListener {
public:
    // Opens the panel on the HUD, for a run that has collected `coins`.
    static Weak<JumpGameOver> createGameOverScene(int coins = 0);

    bool init(int coins);
    void onTouchEnded(const Touch& touch) override;
    // Closes the panel and leads back to the mine.
    void removeFromParentAndCleanup(bool cleanup) override;
    void JumpChestPopUpDelegateCallBack(const std::vector<Prize>& taken) override;
    void amountsChanged() override;

private:
    void recordRun(int coins);
    void loadBanner();
    void loadScorePanel();
    void loadRewardPopUp();
    void loadPGBoardPopUp();
    void loadChestPopUp();
    void showPrize(const Prize& prize, float x);
    void playAgain();
    void menuShopCallback();

    Weak<Node> field;
    Weak<Label> prompt;
    Weak<WalletBars> bars;
};
