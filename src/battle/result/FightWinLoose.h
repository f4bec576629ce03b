#pragma once

#include "ads/ConditionalAdsManager.h"
#include "battle/FoughtBattle.h"
#include "battle/rules/ResultRules.h"
#include "core/ClickerCalculation.h"
#include "core/Numbers.h"
#include "services/ReportNames.h"
#include "ui/Layout.h"
#include "ui/StorePanel.h"

#include <optional>

class WalletBars;

// The result of a battle of either campaign. The panel lies on the HUD above the battle, and when it closes,
// the battle does too. A win is first paid and then recorded: if the game is killed in between, the player
// has to fight again, but is never left unpaid. Only chests, which a remote setting can put in the reward's
// place, are paid when they are opened. Videos pay more; a video that is closed early changes nothing.
//
// FightWinLoose.cpp has what is paid and where the buttons lead, FightWinLooseLooks.cpp the pictures and
// tiles, FightWinLooseButtons.cpp the claim menu, FightWinLooseOffers.cpp what a win of the first campaign
// offers after it has been recorded.
class FightWinLoose : public StorePanel, public VideoAdsDelegate, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<FightWinLoose> create(const FoughtBattle& battle, bool won);
    bool init(const FoughtBattle& battle, bool won);
    ~FightWinLoose() override;

    void provideContentForViewAdd(const std::string& text) override;
    void provideContentForConditionalAd(const std::string& text) override { provideContentForViewAdd(text); }

    void crossCallBack(MenuItem* sender) override;
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    enum class VideoPurpose { None, ExtraGems, DoubleReward, DoubleWarReward };

    // What the two campaigns do differently.
    struct Campaign {
        ResultRules (*rules)();
        void (FightWinLoose::*loadWinButtons)();
        void (FightWinLoose::*writeWin)();
        int map;        // the panel to which the buttons lead
        bool hasSounds; // when a button is pressed

        const char* screenName; // for analytics
        bool reportsDetails;    // where the battle was, and how the player leaves
        bool tellsHost;         // that the panel is open
        const char* winsKey;    // of the setting that counts the wins
        NumberedName winEvent;

        // The look of a defeat.
        std::string sky, retryButton;
        bool isRetryBlank; // the button's picture is small and has no word on it
        TextSpot hint;     // on the ribbon
    };
    static const Campaign kFirstCampaign, kSecondCampaign;

    static constexpr float kMenuHeight = -350; // of the buttons, from the field's middle

    void reportResult();
    void writeFirstCampaignWin();
    void writeSecondCampaignWin();
    // What one coin entry of the reward pays.
    BigNumber cashFor(int listedAmount) const;
    void claimReward();
    void claimDoubleReward();
    void button2xCallBack();
    void showVideoAdsBattleCampaign2();
    void collectCallBack();
    // Closes the panel, and opens the map if the rules say so.
    void collect(bool isReported = true);
    void retry();

    void loadVictory();
    void loadDefeat();
    void loadRewardResource();
    std::shared_ptr<Node> rewardResource(const ResourceEntry& reward) const;
    void loadBoxRewardBestPrize();
    // Icons fly from a point of the window to the resource's counter.
    void fly(int resourceId, Vec2 from);
    void updateScoreBarIn(float seconds);
    void showNotice(const std::string& text);

    void loadFirstCampaignButtons();
    void loadSecondCampaignButtons();
    void loadRetryButton();
    std::shared_ptr<MenuItem> createCollectButton(const char* file);
    std::shared_ptr<MenuItem> createDoubleButton();
    void addDoubledAmount(MenuItem& button) const;
    void loadButtonMenu(std::vector<std::shared_ptr<MenuItem>> buttons);
    void revealCollect();

    void loadAdWachBtn();
    void loadAdsStatus();
    void loadExtraGems();
    void switchToNoThanks();
    void adButtonCallBack();
    void claimExtraGems();
    void openChestBoard();

    FoughtBattle battle;
    const Campaign* campaign = nullptr;
    bool won = false;
    ResultRules rules;
    bool hasChests = false;
    int levelBefore = 0;           // the player's
    std::optional<int> levelAfter; // once a win of the first campaign has been recorded
    VideoPurpose videoPurpose = VideoPurpose::None;
    bool isCollectRevealed = false;
    int extraGems = 0;       // as many as the button offers
    bool isNoThanks = false; // Collect has turned into the refusal of the extra gems

    Weak<Node> field;
    Weak<WalletBars> bars;
    Weak<Menu> claimMenu, adMenu;
    Weak<MenuItem> collectButton, doubleButton;
    Weak<Label> notice;
};
