#include "upgrades/boosts/BoostPanel.h"

#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "mine/hud/IdleScoreBar.h"
#include "upgrades/PanelParts.h"
#include "upgrades/boosts/BoostManager.h"
#include "upgrades/boosts/BoostRules.h"

using namespace PanelParts;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreBoost;

constexpr Vec2 kCrossShift{0, -45};
constexpr PictureSpot kMonitor{kFolder, "bg-boost-monitor.png", kMiddle, {0, 120}};
constexpr PictureSpot kInfo{kFolder, "bg-boost-info.png", kMiddle, {0, -110}};
constexpr TextSpot kInfoText{.fontSize = 28, .shift = {0, -107}, .box = {370, 110}, .color = {7, 18, 67}};
constexpr float kInfoLine = 33;
constexpr PictureSpot kBar{kFolder, "progress-bar-bg.png", kMiddle, {0, -220}};
constexpr TextSpot kTime{.fontSize = 20, .shift = kBar.shift, .z = 1, .outline = 1};
constexpr PictureSpot kButton{kFolder, "btn-boost.png", kMiddle, {0, -298}, 1};
constexpr TextSpot kButtonText{.fontSize = 30, .shift = {28, 4}, .color = {0, 74, 30}};

} // namespace

bool BoostPanel::init() {
    if (!BoostManager::sharedManager() || !initWithSmallWindow())
        return false;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-boost-panel.png");
    loadCrossButton();
    moveBy(*crossMenu, kCrossShift);
    loadTitle("Ad Boost");
    styleTitle(*titleLabel, {});

    const Layout layout(*this);
    layout.picture(kMonitor);
    layout.picture(kInfo);
    layout.text(kInfoText, "Boost your coin income x2 for 4 hours")->setLineHeight(kInfoLine * layout.unit());
    loadProgressBar();
    loadBoostButton();
    keepWindowBelow(IdleScoreBar::height());
    return true;
}

void BoostPanel::loadProgressBar() {
    const Layout layout(*this);
    layout.picture(kBar);
    if (const auto filling = Sprite::create(kFolder + "progress-bar.png")) {
        progressBar = add(Progress::create(filling), 1);
        progressBar->setScale(layout.unit());
        progressBar->setPosition(layout.point(kBar.at, kBar.shift));
    }
    timeLabel = layout.text(kTime, "");
    incomeChanged();
    News<WalletListener>::listen(this);
}

void BoostPanel::loadBoostButton() {
    const auto button = Layout(*this).button(kButton, [this](MenuItem&) {
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "BoostPanel");
    });
    Layout(*button, Layout::Units::Own).text(kButtonText, "Add 4h");
}

void BoostPanel::incomeChanged() {
    const BoostManager& boosts = *BoostManager::sharedManager();
    timeLabel->setText(boosts.timeLeftText());
    if (progressBar)
        progressBar->setPercentage(100.f * static_cast<float>(boosts.timeLeft()) / BoostRules::kMostSeconds);
}

void BoostPanel::provideContentForConditionalAd(const std::string&) {
    BoostManager::sharedManager()->addFourHours();
}
