#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/StorePanel.h"

#include <memory>
#include <string>

class WalletBars;

// The result panel of all minigames but the ball jump; `MinigameRound` puts it on the HUD. A win is paid
// while the panel is built, and once more for a video; after a loss the player can try again. Closing the
// panel leads to the hub or, every few wins, to the mine.
class MinigameGameOver : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<MinigameGameOver> create(bool isWon, int gameOverId);
    bool init(bool isWon, int gameOverId);

    bool isWin() const { return isWon; }

    void provideContentForConditionalAd(const std::string& text) override;
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    void loadBand();
    void loadPrize();
    void loadLossTitle();
    void loadWinButtons();
    void loadLossButtons();
    void loadMenu(const std::shared_ptr<MenuItem>& upper, const std::shared_ptr<MenuItem>& lower);

    void claimReward();
    void askForDouble();
    void leaveWithPrize();
    void loadGamePanel();

    int gameOverId = 0;
    bool isWon = false;
    bool isDoubled = false;
    Weak<Menu> buttonMenu;
    Weak<WalletBars> bars;
};
