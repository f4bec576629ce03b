#include "ui/RewardDoubleClaimPanel.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "ui/AlertView.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/WalletBars.h"

namespace {

constexpr int kBackdropOpacity = 204;
constexpr PictureSpot kGlow{Folders::kReplaceStoreDailyBonus, "daily-bonus-glowback.png"};
constexpr PictureSpot kLine{Folders::kReplaceStoreDailyBonus, "line.png", {0.5f, 0.5f}, {0, 150}, 1};
constexpr PictureSpot kCoin{Folders::kImagesMiniGameLuckyGift, "coin.png"};
constexpr float kGemScale = 2;
constexpr TextSpot kAmount{.fontSize = 40, .shift = {0, -120}, .z = 1};
constexpr TextSpot kReceived{.fontSize = 36, .shift = {0, 180}, .z = 1, .bold = false};

constexpr TextSpot kClaim{.fontSize = 34, .z = 1, .color = {0, 68, 6}};
constexpr float kButtonGap = 25;
constexpr float kButtonsHeight = 150, kButtonsGoneHeight = -200;

constexpr float kGlowRoundSeconds = 10;
constexpr float kDoublingSeconds = 1;
constexpr float kSlideSeconds = 0.5f;
constexpr float kClaimSeconds = 2.5f;

void report(const std::string& step) {
    sendPlainEvent("gaeLuckyGifts_Claim2x_" + step);
}

} // namespace

std::shared_ptr<RewardDoubleClaimPanel> RewardDoubleClaimPanel::create(int type, int amount) {
    return makeNode<RewardDoubleClaimPanel>(type, amount);
}

bool RewardDoubleClaimPanel::init(int type, int amount) {
    if (!initWithTouch())
        return false;
    rewardType = type;
    rewardAmount = amount;
    Audio::playEffect(Folders::kReplaceSound + "auto-reward-collect.mp3");
    loadBackgroundColor();
    backdropLayer->setOpacity(kBackdropOpacity);
    loadCommonView();
    loadOthers();
    bars = WalletBars::addTo(*this);
    return true;
}

void RewardDoubleClaimPanel::loadCommonView() {
    const Layout layout(*this);
    if (const auto glow = layout.picture(kGlow))
        glow->run(act::forever(act::rotateBy(kGlowRoundSeconds, 360)));
    layout.picture(kLine);

    auto twice = createButton(Folders::kReplaceButtonAdsLoading + "btn-claim-2x.png");
    twice->setCallback([this](MenuItem& sender) { btnDoubleClaimCallBack(&sender); });
    auto claim = createButton(Folders::kReplaceButtonAdsLoading + "btn-open.png");
    if (claim->normalPicture())
        Layout(*claim, Layout::Units::Own).text(kClaim, "Claim");
    else
        claim = createTextButton("Claim", kClaim.fontSize);
    claim->setCallback([this](MenuItem& sender) { btnClaimCallBack(&sender); });
    twice->setScale(layout.unit());
    claim->setScale(layout.unit());

    buttonMenu = add(Menu::create({twice, claim}), 1);
    buttonMenu->alignInRow(kButtonGap * layout.unit());
    buttonMenu->setPosition(layout.point({0.5f, 0}, {0, kButtonsHeight + claim->contentSize().height / 2}));
}

void RewardDoubleClaimPanel::loadOthers() {
    const Layout layout(*this);
    const auto resource = Resources::sharedManager()->getResourceInfo(rewardType);
    const bool isGems = resource->resId == Resources::kGems;
    const std::string gemFile = resource->resName + ".png";
    layout.picture(
        isGems
            ? PictureSpot{.folder = Folders::kImagesResourceBar, .file = gemFile.c_str(), .scale = kGemScale}
            : kCoin);

    const std::string amount = std::to_string(rewardAmount);
    amountLabel = layout.text(kAmount, "+" + amount);
    amountLabel->setBold(true);
    layout.text(kReceived, amount + " " + (isGems ? "Gems" : resource->displayName) + " received!")
        ->setBold(true);
}

void RewardDoubleClaimPanel::btnClaimCallBack(MenuItem*) {
    if (!isDoubled)
        rewardCollect();
}

void RewardDoubleClaimPanel::btnDoubleClaimCallBack(MenuItem*) {
    if (isDoubled || isClaiming || RewardedVideo::isBusy())
        return;
    report("AdWatchClicked");
    if (!RewardedVideo::isReady())
        return AlertView::create("Watch Video!", "Video ad is not available right now.")->show();
    report("AdWatched");
    application->adPlacement = "LuckyGifts2x";
    RewardedVideo::show(this);
}

void RewardDoubleClaimPanel::provideContentForViewAdd(const std::string&) {
    if (!RewardedVideo::takeReward() || isDoubled)
        return;
    report("AdWatchCompleted");
    rewardCollectDouble();
}

void RewardDoubleClaimPanel::rewardCollectDouble() {
    isDoubled = true;
    RewardData::pay(rewardType, rewardAmount);

    const int doubled = Numbers::product(rewardAmount, 2);
    Counters::count(*amountLabel, rewardAmount, doubled);
    once("rewardCollect", kDoublingSeconds, [this, doubled] {
        amountLabel->setText("+" + std::to_string(doubled));
        rewardCollect();
    });
    // The player may have tapped "Claim" after asking for the video.
    if (isClaiming && !bars->isCounterDue())
        bars->update(rewardType);
}

void RewardDoubleClaimPanel::rewardCollect() {
    if (std::exchange(isClaiming, true))
        return;
    buttonMenu->run(act::moveTo(kSlideSeconds, Layout(*this).point({0.5f, 0}, {0, kButtonsGoneHeight})));
    bars->fly(rewardType, toWindow(Layout(*this).point({0.5f, 0.5f}, {})));
    once("close", kClaimSeconds, [this] {
        if (const auto alive = delegate.lock())
            alive->RewardDoubleClaimDelegateCallBack();
        removeFromParentAndCleanup(true);
    });
}
