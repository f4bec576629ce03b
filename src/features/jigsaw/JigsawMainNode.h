#pragma once

#include "ads/ConditionalAdsManager.h"
#include "features/jigsaw/JigsawProgress.h"
#include "ui/StorePanel.h"

#include <optional>

class JigsawBoard;
class JigsawControls;

// The jigsaw: the current puzzle, and the claims that open it piece by piece. If the application's
// `jigsawOpenedAtStart` is set when it opens, it is a pop-up with a Claim button; otherwise it is the full
// view, with taps on the pieces and the creatures' cards. The HUD owns it. Every claim is stored at once
// (JigsawProgress.h).
class JigsawMainNode : public StorePanel, public ConditionalVideoAdsDelegate {
public:
    static std::shared_ptr<JigsawMainNode> create() { return makeNode<JigsawMainNode>(); }
    bool init();

    // These open the jigsaw on the application's `hud`; `openAtStart` does so as a pop-up, and only while
    // there is something to solve.
    static void openFullView();
    static void openAtStart();

    void provideContentForConditionalAd(const std::string& text) override;
    bool onTouchBegan(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void crossCallBack(MenuItem* sender) override;
    // When the panel closes, a creature that has just been won is revealed.
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    // JigsawMainNode.cpp: what is seen
    void loadPopUp();
    void loadFullView();
    void loadBoard(Vec2 shift, float scale);
    void loadControls();
    void updateTimeLabel();
    void highlightJigsawPieces(float delay);
    void showClaim(int piece);
    void showCompletion();

    // JigsawMainNodeClaims.cpp: what the player does
    std::optional<int> targetAt(Vec2 windowPoint) const;
    void itemsClaimCallBack(int target);
    void claimBtnCallBack(int piece);
    void reportClaim(JigsawProgress::Payment payment) const;
    void giveReward();
    void btnAdsCallback();
    void buttonClicked(int card);

    JigsawProgress::Puzzle puzzle{}; // on the board; once it is finished, the settings name the next one
    bool isPopUp = false;
    bool usesKeys = false;
    bool isSolved = false;
    bool isRewardDue = false; // from the last piece until the panel closes
    int claimCount = 0;       // since the opening
    std::optional<int> pressedTarget;

    Weak<Node> field;
    Weak<Sprite> box; // the pop-up's window
    Weak<JigsawBoard> board;
    Weak<JigsawControls> controls; // none once all puzzles are solved
    Weak<ResourceBar> gemsBar;
};
