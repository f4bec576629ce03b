#include "upgrades/boosts/ElevatorAssistantPanel.h"

#include "core/GameApplication.h"
#include "mine/shaft/ElevatorAssistant.h"
#include "upgrades/PanelParts.h"

using namespace PanelParts;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreElevatorAssistantPanel;
constexpr Color kBrown{152, 90, 45};

constexpr Vec2 kCrossShift{5, -5};
constexpr TitleLook kTitle{.outline = 2, .room = 270};
constexpr PictureSpot kAssistant{kFolder, "assistant-derudi.png", kMiddle, {-20, 50}};
constexpr TextSpot kOffer{.fontSize = 20, .shift = {0, -70}, .color = kBrown};
// These two texts form one line.
constexpr TextSpot kWho{.fontSize = 23, .shift = {0, -96}, .color = kBrown};
constexpr TextSpot kHowLong{.fontSize = 20, .shift = {0, -97}, .color = kBrown};
constexpr float kWordGap = 5;
constexpr PictureSpot kButton{kFolder, "btn-watch-ads.png", kMiddle, {0, -155}, 1};
constexpr TextSpot kButtonText{.fontSize = 26, .shift = {20, 3}, .outline = 2};

} // namespace

bool ElevatorAssistantPanel::init() {
    if (!initWithSmallWindow())
        return false;
    const std::string helper = "Helper " + application->creatureNoun;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-elevator-assistant-panel.png");
    loadCrossButton(Folders::kImagesIdleGameStoreIdleLevelUp + "btn-idle-levelup-cross.png");
    moveBy(*crossMenu, kCrossShift);
    loadTitle(helper);
    styleTitle(*titleLabel, kTitle);
    loadCenterInfo(helper);
    loadWatchAddButton();
    return true;
}

void ElevatorAssistantPanel::loadCenterInfo(const std::string& helper) {
    const Layout layout(*this);
    layout.picture(kAssistant);
    layout.text(kOffer, "Watch a short video to get");
    const auto who = layout.text(kWho, helper), howLong = layout.text(kHowLong, "For 10 Minutes");
    const float gap = kWordGap * layout.unit();
    who->setX((panelSize.width - howLong->contentSize().width - gap) / 2);
    howLong->setX((panelSize.width + who->contentSize().width + gap) / 2);
}

void ElevatorAssistantPanel::loadWatchAddButton() {
    const auto button = Layout(*this).button(kButton, [this](MenuItem&) {
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "ElevatorAssistantPanel");
    });
    Layout(*button, Layout::Units::Own).text(kButtonText, "Watch");
}

void ElevatorAssistantPanel::provideContentForConditionalAd(const std::string&) {
    if (ElevatorAssistant* const assistant = ElevatorAssistant::sharedManager())
        assistant->hire();
    removeFromParent();
}
