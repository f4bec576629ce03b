#pragma once

#include "balljump/chests/JumpChestPopUp.h"
#include "data/News.h"
#include "ui/StorePanel.h"

class WalletBars;
struct RunState;

// Closes every run of the ball jump: as it opens it counts the run and pays its coins as gems, and on some
// runs it opens the chest board or the reward boxes above itself. A tap plays again.
class JumpGameOver : public StorePanel, public JumpChestPopUpDelegate, public WalletListener {
public:
    // On the HUD.
    static Weak<JumpGameOver> createGameOverScene(const RunState& run);

    bool init(const RunState& run);
    void onTouchEnded(const Touch& touch) override;
    // Back to the mine.
    void removeFromParentAndCleanup(bool cleanup) override;
    void JumpChestPopUpDelegateCallBack(const std::vector<Prize>& taken) override;
    void amountsChanged() override;

private:
    void recordRun(int coins);
    void loadBanner();
    void loadScorePanel(int score);
    void loadRewardPopUp(int score);
    void loadPGBoardPopUp();
    void loadChestPopUp(int score);
    void showPrize(const Prize& prize, float x);
    void playAgain();
    void menuShopCallback();

    Weak<Node> field;
    Weak<Label> prompt;
    Weak<WalletBars> bars;
};
