#include "ui/RewardDoubleClaimPanel.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "services/KALOFirebaseManager.h"
#include "ui/AlertView.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/ResourceFlyAnimation.h"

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

// From the panel's top right corner to the bar's.
struct BarSpot {
    Vec2 shift;
    int z;
};
constexpr BarSpot kCashBar{{-10, -24}, 10}, kGemsBar{{-10, -74}, 1};
constexpr float kBarScale = 1.1f;
constexpr Vec2 kLanding{-80, 0}; // from the bar's middle
constexpr int kFlightLayer = 100;

constexpr float kGlowRoundSeconds = 10;
constexpr float kDoublingSeconds = 1;
constexpr float kSlideSeconds = 0.5f;
constexpr float kClaimSeconds = 2.5f;
constexpr char kBarTimer[] = "updateBar";

void report(const std::string& step) {
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent("gaeLuckyGifts_Claim2x_" + step);
}

void play(const char* sound) {
    Audio::playEffect(Folders::kReplaceSound + sound);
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
    play("auto-reward-collect.mp3");
    loadBackgroundColor();
    backdropLayer->setOpacity(kBackdropOpacity);
    loadCommonView();
    loadOthers();
    loadScoreBar();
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

void RewardDoubleClaimPanel::loadScoreBar() {
    const auto place = [this](const std::shared_ptr<ResourceBar>& bar, const BarSpot& spot) {
        bar->setScale(kBarScale);
        const Size size = bar->scaledSize();
        bar->setPosition(Layout(*this).point({1, 1}, spot.shift) - Vec2{size.width, size.height} * 0.5f);
        return add(bar, spot.z);
    };
    cashBar = place(loadIdleResourceScorBar(IdleResources::kCash), kCashBar);
    shownGems = Resources::sharedManager()->amountOfResource(Resources::kGems);
    gemsBar = place(loadResourceScorBar(Resources::kGems, false), kGemsBar);
}

void RewardDoubleClaimPanel::btnClaimCallBack(MenuItem*) {
    if (!isDoubled)
        rewardCollect();
}

void RewardDoubleClaimPanel::btnDoubleClaimCallBack(MenuItem*) {
    if (isDoubled || isClaiming)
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
    if (rewardType == Resources::kCoins)
        IdleResources::sharedManager()->addResource(IdleResources::kCash, std::to_string(rewardAmount), "0",
                                                    true);
    else
        Resources::sharedManager()->addResource(rewardType, rewardAmount, true);

    const int doubled = Numbers::product(rewardAmount, 2);
    Counters::count(*amountLabel, rewardAmount, doubled);
    once("rewardCollect", kDoublingSeconds, [this, doubled] {
        amountLabel->setText("+" + std::to_string(doubled));
        rewardCollect();
    });
    // The video was asked for before the tap on "Claim".
    if (isClaiming && !isPending(kBarTimer))
        updateBar();
}

void RewardDoubleClaimPanel::rewardCollect() {
    if (std::exchange(isClaiming, true))
        return;
    buttonMenu->run(act::moveTo(kSlideSeconds, Layout(*this).point({0.5f, 0}, {0, kButtonsGoneHeight})));
    itemsCollected();
    once("close", kClaimSeconds, [this] {
        if (const auto alive = delegate.lock())
            alive->RewardDoubleClaimDelegateCallBack();
        removeFromParentAndCleanup(true);
    });
}

void RewardDoubleClaimPanel::itemsCollected() {
    const bool isGems = rewardType == Resources::kGems;
    if (!isGems && rewardType != Resources::kCoins)
        return;
    play("boxOpen.mp3");
    const Layout layout(*this);
    const Vec2 landing = (isGems ? gemsBar : cashBar)->position() + kLanding * layout.unit();
    add(ResourceFlyAnimation::create(rewardType, ResourceFlight::kMostIcons, layout.point({0.5f, 0.5f}, {}),
                                     toWindow(landing)),
        kFlightLayer);
    if (isGems)
        once(kBarTimer, ResourceFlyAnimation::totalDuration, [this] { updateBar(); });
    else
        updateBar();
}

void RewardDoubleClaimPanel::updateBar() {
    if (rewardType == Resources::kCoins)
        return cashBar->setAmount(ClickerCalculation::getAbbreviationForValue(
            IdleResources::sharedManager()->amountOfIdleResource(IdleResources::kCash)));
    const int gems = Resources::sharedManager()->amountOfResource(Resources::kGems);
    if (gems == shownGems)
        return;
    play("coinAd.mp3");
    gemsBar->count(shownGems, gems, [this](int value) { shownGems = value; });
}
