#include "features/jigsaw/JigsawMainNode.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "data/Resources.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Input.h"
#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawBoard.h"
#include "features/jigsaw/JigsawControls.h"
#include "features/jigsaw/JigsawPlacement.h"
#include "mine/GemShortage.h"
#include "services/Analytics.h"
#include "services/KALOFirebaseManager.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/AlertView.h"
#include "ui/RewardedVideo.h"
#include "ui/Sounds.h"

#include <algorithm>

using JigsawProgress::Payment;

namespace {

constexpr int kAnyPiece = -1; // what a tap on the key row means
constexpr float kKeyLandsAfter = 0.85f;

// The names under which each view reports.
struct Reports {
    const char *freeClaim, *paidClaim, *gemSource, *reward;
};
constexpr Reports kOfPopUp{"gaeJigsawPuzzleClaimFreePopup", "gaeJigsawPuzzleClaimWithGemsPopup",
                           "ClaimWithGemsPopup", "gaeJigsawPuzzleRewardPopup"};
constexpr Reports kOfFullView{"gaeJigsawPuzzleClaimFreeMainNode", "gaeJigsawPuzzleClaimWithGemsMainNode",
                              "ClaimWithGems", "gaeJigsawPuzzleRewardMainNode"};

KALOFirebaseManager& analytics() {
    return *KALOFirebaseManager::sharedManager();
}

} // namespace

// -- touches

std::optional<int> JigsawMainNode::targetAt(Vec2 windowPoint) const {
    if (controls && controls->isOnKeyRow(windowPoint))
        return kAnyPiece;
    return board->pieceAt(windowPoint);
}

bool JigsawMainNode::onTouchBegan(const Touch& touch) {
    pressedTarget = targetAt(touch.location);
    return true;
}

void JigsawMainNode::onTouchEnded(const Touch& touch) {
    if (isPopUp) {
        if (!isRewardDue && box && !box->covers(touch.location))
            removeFromParent();
    } else if (!touch.isDrag && pressedTarget && pressedTarget == targetAt(touch.location)) {
        itemsClaimCallBack(*std::exchange(pressedTarget, {}));
    }
}

// -- claims

void JigsawMainNode::itemsClaimCallBack(int target) {
    if (isSolved || board->isRevealing() || controls->isKeyFlying())
        return;
    playRewardTap();
    int piece = target;
    if (std::ranges::count(JigsawProgress::coveredPieces(), target) == 0)
        piece = usesKeys ? JigsawProgress::getRandomJigsawPieceClaimIndex()
                         : JigsawProgress::getCurrentJigsawPieceClaimIndex();
    if (!usesKeys)
        return claimBtnCallBack(piece);

    FreeClaims::refill(); // stores the keys that came back with time, so that they stay if the clock is set
                          // back
    if (FreeClaims::getJigsawFreeClaimNumber() == 0)
        return;
    controls->sendKey(board->toWindow(board->cellOf(piece).center()));
    once("key lands", kKeyLandsAfter, [this, piece] {
        controls->keyHasLanded();
        claimBtnCallBack(piece);
    });
}

void JigsawMainNode::claimBtnCallBack(int piece) {
    if (isSolved)
        return;
    const Payment payment = FreeClaims::getJigsawFreeClaimNumber() > 0 ? Payment::FreeClaim : Payment::Gems;
    if (payment == Payment::Gems && !Resources::sharedManager()->checkResourceAvailable(
                                        Resources::kGems, JigsawProgress::kPiecePrice, false))
        return showGemShortage("Jigsaw_AdViewPanel");

    isSolved = JigsawProgress::claim(piece, payment);
    reportClaim(payment);
    ++claimCount;
    showClaim(piece);
    if (isSolved)
        giveReward();
}

void JigsawMainNode::reportClaim(Payment payment) const {
    const Reports& names = isPopUp ? kOfPopUp : kOfFullView;
    const std::string claimNumber = "ClaimNumber " + std::to_string(puzzle.pieces());
    const std::string count = std::to_string(claimCount);
    const Settings::Hold once; // the gem ledger waits for the next flush
    if (payment == Payment::Gems)
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kBucksSpend, names.gemSource,
                                                       claimNumber + " ObjectCount " + count,
                                                       JigsawProgress::kPiecePrice);
    analytics().sendAnalyticsEvent(payment == Payment::Gems ? names.paidClaim : names.freeClaim,
                                   claimNumber + "_objectCount_" + count,
                                   "Level " + std::to_string(application->userInfo->level));
}

void JigsawMainNode::giveReward() {
    isRewardDue = true;
    analytics().sendAnalyticsEvent((isPopUp ? kOfPopUp : kOfFullView).reward,
                                   std::to_string(puzzle.productId),
                                   "ClaimNumber_" + std::to_string(puzzle.pieces()));
    showCompletion();
}

// -- keys for a video

void JigsawMainNode::btnAdsCallback() {
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "JigsawKeys");
}

void JigsawMainNode::provideContentForConditionalAd(const std::string&) {
    if (!RewardedVideo::takeReward())
        return;
    FreeClaims::setKeys(JigsawControls::keysForVideo());
    Audio::playEffect(Folders::kReplaceSound + "auto-reward-open.mp3");
    updateTimeLabel();
    sendPlainEvent("gaeJigsawKeys_AdsWatchCompleted");
}

// -- cards

void JigsawMainNode::buttonClicked(int card) {
    const int creature = JigsawPlacement::waitingCreatureIndex(card);
    if (creature < 0 || RewardedVideo::isBusy())
        return;
    removeFromParent();
    if (const char* const refusal = JigsawPlacement::place(creature).refusal)
        AlertView::create("Can't Place!", refusal)->show();
    sendPlainEvent("gaeJigsawMainNode_PlaceInHabitate");
}
