#include "mine/hud/JackpotButton.h"

#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "engine/system/Device.h"
#include "engine/system/Settings.h"
#include "mine/MineParts.h"
#include "mine/hud/IdleScoreBar.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "upgrades/rewards/JackpotPanel.h"

using namespace MineParts;

namespace {

constexpr float kAwaySeconds = 150, kStaySeconds = 10, kAfterTapSeconds = 0.1f, kGreetingSeconds = 0.5f;
constexpr char kHideTimer[] = "hideJackpotButton";

constexpr PictureSpot kButton{
    Folders::kImagesIdleGameStoreJackpot, "btn-wizard-transparent.png", {1, 0}, {-80, 85}};
constexpr float kWaterLift = 160;
constexpr float kAboveUpgradeButton = 115; // the upgrade button can lie in the same corner
constexpr Place kFeet{{0.5f, 0}, {}, 1};

Figure visitorOf(const GameApplication& title) {
    if (title.packageId == "com.ozu.gloomtown" || title.packageId == "com.ludobrite.gloomtown")
        return {};
    if (title.isWaterTitle)
        return {figureFile(7306, "b/"), kFeet, {0.12f, 0.12f}, "1"};
    return {figureFile(7750), kFeet, {0.18f, 0.18f}, "1"};
}

} // namespace

bool JackpotButton::init() {
    setContentSize(GameApplication::sharedApplication()->hud->contentSize());
    hideJackpotButton();
    return true;
}

void JackpotButton::showJackpotButton() {
    if (ClickerCalculation::isNumberZero(IdleScoreBar::sharedManager()->getIdleCashAmount()))
        return hideJackpotButton();
    const GameApplication& app = *GameApplication::sharedApplication();
    PictureSpot spot = kButton;
    if (app.isWaterTitle)
        spot.shift.y += kWaterLift;
    else if (TagManager::getIdleButtonInGameNode() == 2)
        spot.shift.y += kAboveUpgradeButton;
    const auto button = Layout(*this).button(spot, [this](MenuItem& sender) { btnJackPotCallback(sender); });
    button->setName("btnJackpot");
    addFigure(*button, visitorOf(app));
    button->once("greeting", kGreetingSeconds, [] { playSound("wizard-pop-up.mp3"); });

    once(kHideTimer, kStaySeconds, [this] { hideJackpotButton(); });
    if (Settings::getBool(SettingsKeys::kIsVibrationOn, true) && !app.isGameScreenOpen)
        Device::vibrate();
    playSound("cloud-appear.mp3");
}

void JackpotButton::hideJackpotButton() {
    removeAllChildren();
    once("showJackpotButton", kAwaySeconds, [this] { showJackpotButton(); });
}

void JackpotButton::btnJackPotCallback(MenuItem& button) {
    button.setEnabled(false);
    cancel(kHideTimer);
    once(kHideTimer, kAfterTapSeconds, [this] { hideJackpotButton(); });
    GameApplication::sharedApplication()->hud->add(JackpotPanel::create(), HudLayers::kPanel);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kJackpotOpen);
}
