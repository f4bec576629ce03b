#include "ads/AdViewPanel.h"

#include "ads/promo/PromoReports.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Blink.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/WalletBars.h"

namespace {

constexpr int kBackdropOpacity = 229;
constexpr Vec2 kBarShift{-10, -18}; // from the panel's top right corner to the bar's

// The field and what is on it.
constexpr Size kField{640, 960};
constexpr PictureSpot kPeepShow{Folders::kReplaceAdmob, "tv.png", {0.5f, 0.5f}, {0, -10}, 10};
constexpr PictureSpot kRewardButton{Folders::kReplaceAdmob, "free-gem-btn.png", {0.5f, 0.5f}, {0, -400}};
constexpr PictureSpot kOfflineDragon{Folders::kReplaceAdmob, "offline-ads-free.png", {0, 0}, {100, 150}};
constexpr char kHeadlineFont[] = "fonts/PoetsenOne-Regular.ttf";
constexpr TextSpot kHeadline{.fontSize = 25, .shift = {0, 170}, .z = 10, .outline = 2};
constexpr float kHeadlineRoom = 620;

// On the reward button.
constexpr TextSpot kAmount{.fontSize = 32, .at = {1, 1}, .shift = {-80, -20}, .color = {255, 224, 18}};
constexpr Color kAmountOutline{189, 92, 21};
constexpr float kAmountOutlineWidth = 2;
constexpr TextSpot kCaption{.fontSize = 20, .at = {0.5f, 0}};
constexpr Vec2 kOfflineStripAt{0.5f, 1}, kOfflineStripShift{0, 30};

struct Offer {
    int onlineGems, offlineGems;
    const char* offlineStrip; // has the number `offlineGems` on it
};

Offer offerOf(int amountType) {
    switch (amountType) {
    case 1:
        return {6, 3, "offline-ads-free-text-type-1.png"};
    case 2:
        return {8, 4, "offline-ads-free-text-type-2.png"};
    default:
        return {8, 5, "offline-ads-free-text.png"};
    }
}

} // namespace

bool AdViewPanel::init() {
    if (!initWithSmallWindow())
        return false;
    loadBackgroundColor();
    backdropLayer->setOpacity(kBackdropOpacity);
    loadCrossButton();
    loadTitle("Free Gems");
    titleLabel->setColor(kWhite);
    bars = WalletBars::addGemsTo(*this, kBarShift);
    loadAdButton();
    return true;
}

void AdViewPanel::loadAdButton() {
    const bool isOnline = PromoReports::isOnline();
    const Offer offer = offerOf(TagManager::getAdsRewardAmountType());
    rewardAmount = isOnline ? offer.onlineGems : offer.offlineGems;

    const Layout field(*addField(kField), Layout::Units::Own);
    const auto headline = field.text(kHeadline, "Watch a Short Video To Get Free Gems!");
    setLabelFontSize(*headline, kHeadlineFont, kHeadline.fontSize);
    headline->setOutline(kBlack, kHeadline.outline);
    fitText(*headline, kHeadlineRoom);

    const auto watch = [this](MenuItem&) { buttonCallBack(); };
    videoButton = field.button(kPeepShow, watch);
    const auto rewardButton = field.button(kRewardButton, watch);
    startBlinking(*rewardButton);
    const Layout button(*rewardButton, Layout::Units::Own);
    button.text(kAmount, std::to_string(rewardAmount))->setOutline(kAmountOutline, kAmountOutlineWidth);
    button.text(kCaption, localized("By Watching Ad"));

    if (!isOnline) {
        field.picture(kOfflineDragon);
        button.picture({Folders::kReplaceAdmob, offer.offlineStrip, kOfflineStripAt, kOfflineStripShift});
    }
}

void AdViewPanel::buttonCallBack() {
    const std::string placement = application->adPlacement; // a copy, since the request writes that field
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, placement);
}

// Closes the panel without the usual sound.
void AdViewPanel::crossCallBack(MenuItem*) {
    removeFromParentAndCleanup(true);
}

void AdViewPanel::provideContentForConditionalAd(const std::string&) {
    Resources::sharedManager()->addResource(Resources::kGems, rewardAmount, true);
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "VideoAdReward", "0", rewardAmount);
    showPayment();
    sendPlainEvent(application->ownAdShown ? "gaeIdle_OwnAdWatchCompleted_AdViewPanel"
                                           : "gaeIdle_AllRwAdWatchCompleted_AdViewPanel");
}

void AdViewPanel::showPayment() {
    const Vec2 from = videoButton->parent()->toNode(*parent(), videoButton->position());
    parent()->add(ResourceFlyAnimation::create(Resources::kGems, ResourceFlight::kMostIcons, from,
                                               bars->landing(Resources::kGems)),
                  HudLayers::kFlight);
    bars->updateGemsIn(ResourceFlyAnimation::totalDuration);
}
