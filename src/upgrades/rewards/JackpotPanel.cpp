#include "upgrades/rewards/JackpotPanel.h"

#include "ads/Ads.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/IdleResources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "mine/hud/IdleScoreBar.h"
#include "services/Analytics.h"
#include "ui/Counters.h"
#include "upgrades/PanelParts.h"
#include "upgrades/rewards/CashRules.h"

using namespace PanelParts;

namespace {

constexpr int kSecondsOfIncome = 1500;

constexpr Folder kFolder = Folders::kImagesIdleGameStoreJackpot;
constexpr Color kBrown{110, 74, 19}, kDarkRed{102, 9, 13};

// Lowers the window to make room for `kWizard`. All but the title counts from the window's middle.
constexpr Vec2 kWindowShift{0, -40};
constexpr PictureSpot kWizard{kFolder, "top-wizard.png", kMiddle, {0, 391}};
constexpr float kWizardHeadroom = 146;
constexpr TitleLook kTitle{.fontSize = 38, .up = -66, .outline = 0, .color = kBrown};
constexpr TextSpot kMessage{.fontSize = 21, .shift = {0, 206}, .box = {412, 90}, .color = kBrown};
constexpr float kMessageLine = 28;
constexpr PictureSpot kGlow{kFolder, "offer-glow.png"}, kCoin{kFolder, "glow-coin.png"};
constexpr float kCoinSwell = 1.06f, kCoinSwellSeconds = 0.8f;
constexpr PictureSpot kAmountPlate{kFolder, "amount-bg.png", kMiddle, {0, -180}};
constexpr float kIconWidth = 44;
constexpr Vec2 kIconShift{-98, -178};
constexpr TextSpot kAmount{.fontSize = 30, .shift = {-50, -178}, .align = Align::Left};
constexpr float kAmountRoom = 170;

// The buttons. What lies on a button is given in the button's own units.
constexpr PictureSpot kMissButton{kFolder, "btn-missout.png", kMiddle, {-110, -260}, 1};
constexpr TextSpot kMissText{.fontSize = 30, .shift = {0, 4}, .color = kDarkRed};
constexpr PictureSpot kFreeButton{kFolder, "btn-free.png", kMiddle, {110, -260}, 1};
constexpr PictureSpot kVideoIcon{kFolder, "ad-icon.png", kMiddle, {-62, 4}};
constexpr TextSpot kFreeText{.fontSize = 30, .shift = {24, 16}, .color = kDarkGreen};
constexpr TextSpot kFreeHint{.fontSize = 15, .shift = {24, -12}, .color = kDarkGreen};
constexpr float kFreeTextRoom = 122;

// Presses of both buttons are counted for the boost panel.
void reportPress() {
    for (const char* event : {"gaeIdle_RWBtnClicked_BoostPanel", "gaeIdle_AllRWBtnClicked"})
        sendPlainEvent(event);
}

} // namespace

bool JackpotPanel::init() {
    if (!initWithSmallWindow())
        return false;
    jackpotAmount = CashRules::times(IdleScoreBar::sharedManager()->getIdleCashAmount(), kSecondsOfIncome);
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-jackpot-panel.png");
    if (backgroundSprite)
        moveBy(*backgroundSprite, kWindowShift);
    loadTitle("Jackpot!");
    styleTitle(*titleLabel, kTitle);

    const auto window = add(Node::create());
    window->setContentSize(panelSize);
    moveBy(*window, kWindowShift);
    loadCenterInfo(Layout(*window));
    loadClaimButtons(Layout(*window));
    keepWindowBelow(IdleScoreBar::height(), kWizardHeadroom * deviceScale());
    return true;
}

void JackpotPanel::loadCenterInfo(const Layout& layout) {
    layout.picture(kWizard);
    layout.picture(kGlow);
    if (const auto coin = layout.picture(kCoin))
        coin->run(act::forever(act::sequence({act::scaleTo(kCoinSwellSeconds, kCoinSwell * layout.unit()),
                                              act::scaleTo(kCoinSwellSeconds, layout.unit())})));
    layout.text(kMessage, "We just found loads of coins, Master! Hurry up and collect them now!")
        ->setLineHeight(kMessageLine * layout.unit());
    layout.picture(kAmountPlate);
    layout.picture(Counters::idleIcon(IdleResources::kCash), kIconWidth, kMiddle, kIconShift);
    addLine(layout, kAmount, ClickerCalculation::getAbbreviationForValue(jackpotAmount), kAmountRoom);
}

void JackpotPanel::loadClaimButtons(const Layout& layout) {
    const auto miss = layout.button(kMissButton, [this](MenuItem&) {
        if (Ads::isUnderWay())
            return;
        reportPress();
        removeFromParent();
    });
    Layout(*miss, Layout::Units::Own).text(kMissText, "Miss Out");

    const auto video = layout.button(kFreeButton, [this](MenuItem&) {
        reportPress();
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "JackpotPanel");
    });
    video->setName("btnFree");
    const Layout onVideo(*video, Layout::Units::Own);
    onVideo.picture(kVideoIcon);
    addLine(onVideo, kFreeText, localized("Free"), kFreeTextRoom);
    addLine(onVideo, kFreeHint, localized("By Watching Ad"), kFreeTextRoom);
}

void JackpotPanel::provideContentForConditionalAd(const std::string&) {
    CashRules::pay(jackpotAmount);
    isSettled = true;
    removeFromParent();
}

void JackpotPanel::removeFromParentAndCleanup(bool cleanup) {
    if (!std::exchange(isSettled, true) && TagManager::getIsMissoutIntEnabled() == 1)
        showInterstitial("JackpotPanel");
    StorePanel::removeFromParentAndCleanup(cleanup);
}
