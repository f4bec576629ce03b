#include "upgrades/rewards/OfflineEarning.h"

#include "ads/Ads.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "data/Resources.h"
#include "mine/GemShortage.h"
#include "mine/Income.h"
#include "ui/Counters.h"
#include "ui/HudLayers.h"
#include "upgrades/PanelParts.h"
#include "upgrades/rewards/CashRules.h"
#include "upgrades/rewards/OfflineEarningReward.h"

using namespace PanelParts;

namespace {

constexpr int kVideoMultiplier = 2, kGemsMultiplier = 3;
constexpr int kGemsPrice = 50;

constexpr Folder kFolder = Folders::kImagesIdleGameStoreOfflineEarning;

constexpr TitleLook kTitle{.fontSize = 40, .up = -4, .outline = 2, .room = 370};
constexpr TextSpot kSpentTime{.fontSize = 20, .shift = {0, 230}, .outline = 1};
constexpr TextSpot kMessage{.fontSize = 20, .shift = {0, 175}, .outline = 1};
constexpr float kMessageLine = 25;
constexpr PictureSpot kPictures[] = {
    {kFolder, "bg-wizard-glow.png"},
    {Folders::kImagesIdleGameStore, "wizard.png"},
    {kFolder, "bg-earning-holder.png", kMiddle, {0, -138}},
};
constexpr TextSpot kAmount{.fontSize = 35, .shift = {-25, -138}, .align = Align::Left, .outline = 2};
constexpr float kAmountRoom = 160;

// The two buttons. What lies on a button is given in the button's own units.
constexpr PictureSpot kVideoButton{kFolder, "btn-offline-x2.png", kMiddle, {-110, -240}, 1};
constexpr PictureSpot kVideoIcon{kFolder, "ad-icon.png", {0, 0.5f}, {35, 2}};
constexpr TextSpot kVideoTitle{.fontSize = 26, .shift = {24, 15}, .outline = 2};
constexpr TextSpot kVideoHint{.fontSize = 16, .shift = {24, -12}, .outline = 2};
constexpr float kVideoTextRoom = 126;
constexpr PictureSpot kGemsButton{kFolder, "btn-offline-x3.png", kMiddle, {110, -240}, 1};
constexpr TextSpot kGemsTitle{.fontSize = 26, .shift = {0, 17}, .outline = 2};
constexpr float kGemWidth = 25;
constexpr Vec2 kGemShift{-16, -12};
constexpr TextSpot kGemsPriceText{.fontSize = 20, .shift = {14, -12}, .outline = 2};

} // namespace

BigNumber OfflineEarning::setOfflineEarning() {
    return cashDugIn(CashRules::secondsAway());
}

bool OfflineEarning::init() {
    if (!initWithSmallWindow())
        return false;
    const int spentTime = CashRules::secondsAway();
    offlineEarning = cashDugIn(spentTime);
    CashRules::pay(offlineEarning);
    GameApplication::setSpentTime();

    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-offline-earning.png");
    loadCrossButton();
    loadTitle(localized("Offline Earning"));
    styleTitle(*titleLabel, kTitle);
    loadCenterInfo(spentTime);
    loadClaimButtons();
    return true;
}

void OfflineEarning::loadCenterInfo(int spentTime) {
    const Layout layout(*this);
    for (const PictureSpot& picture : kPictures)
        layout.picture(picture);
    layout.text(kSpentTime, getClockTimeString(spentTime));
    layout.text(kMessage, "Your miners worked hard for you\nwhile you were away!")
        ->setLineHeight(kMessageLine * layout.unit());
    addLine(layout, kAmount, ClickerCalculation::getAbbreviationForValue(offlineEarning), kAmountRoom);
}

void OfflineEarning::loadClaimButtons() {
    const Layout layout(*this);
    const auto video = layout.button(kVideoButton, [this](MenuItem&) {
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "OfflineEarning");
    });
    const Layout onVideo(*video, Layout::Units::Own);
    onVideo.picture(kVideoIcon);
    onVideo.text(kVideoTitle, "x2 Free");
    addLine(onVideo, kVideoHint, localized("By Watching Ad"), kVideoTextRoom);

    const Layout onGems(*layout.button(kGemsButton, [this](MenuItem&) { claimForGems(); }),
                        Layout::Units::Own);
    onGems.text(kGemsTitle, "x3");
    onGems.picture(Counters::icon(Resources::kGems), kGemWidth, kMiddle, kGemShift);
    onGems.text(kGemsPriceText, std::to_string(kGemsPrice));
}

void OfflineEarning::provideContentForConditionalAd(const std::string&) {
    CashRules::pay(CashRules::times(offlineEarning, kVideoMultiplier - 1));
    showReward(kVideoMultiplier);
}

void OfflineEarning::claimForGems() {
    if (Ads::isUnderWay())
        return;
    if (CashRules::buy(CashRules::times(offlineEarning, kGemsMultiplier - 1), kGemsPrice, "OfflineEarning"))
        showReward(kGemsMultiplier);
    else
        showGemShortage("OffLineEarning_AdViewPanel");
}

void OfflineEarning::showReward(int multiplier) {
    removeFromParent();
    application->hud->add(OfflineEarningReward::create(offlineEarning, multiplier), HudLayers::kPanel);
}
