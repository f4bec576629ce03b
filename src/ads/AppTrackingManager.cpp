#include "ads/AppTrackingManager.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "engine/system/Settings.h"
#include "engine/tree/Screen.h"
#include "services/Analytics.h"
#include "services/ReportValues.h"

#include <algorithm>

namespace {

constexpr char kShownKey[] = "isShownAppTrackingPopPup_"; // followed by the level
constexpr char kTitle[] = "You're in control";

// Values of "AppTrackingTransparencyPopUpType". Any other one shows nothing.
enum class PopUp { Direct = 0, SystemAlert = 1, OwnAlert = 2 };

constexpr int kAlertTag = 1;
constexpr int kAllowButton = 0, kNotNowButton = 1;
constexpr int kSystemAllowButton = 1;

void requestPermission(const char* event) {
    KALOApplicationWrapper::requestTrackingAuthorization();
    sendPlainEvent(event);
}

} // namespace

AppTrackingManager* AppTrackingManager::sharedManager() {
    static const auto& shared = *new auto(std::make_shared<AppTrackingManager>());
    return shared.get();
}

bool AppTrackingManager::init() {
    levels.reset();
    return true;
}

void AppTrackingManager::decideToShowPopUp(bool isNotDetermined) {
    if (!isNotDetermined)
        return;
    const int level = ReportValues::playerLevel();
    const std::string key = kShownKey + std::to_string(level);
    if (getIsShownPopUp(key) || !isTrackingLevel(level))
        return;
    showPopUp();
    setIsShownPopUp(key, true);
}

void AppTrackingManager::setTrackingLevels() {
    levels.emplace();
    for (const std::string& piece : GameApplication::componentsSeparatedByString(
             TagManager::getAppTrackingTransparencyPopUpLevels(), ","))
        if (const auto level = Numbers::readInt(piece))
            levels->push_back(*level);
}

// A listed level counts only if it is no smaller than the list's first entry and no larger than its last.
bool AppTrackingManager::isTrackingLevel(int level) {
    if (!levels)
        setTrackingLevels();
    return std::ranges::find(*levels, level) != levels->end() && level >= levels->front() &&
           level <= levels->back();
}

void AppTrackingManager::showPopUp() {
    switch (static_cast<PopUp>(TagManager::getAppTrackingTransparencyPopUpType())) {
    case PopUp::Direct:
        return requestPermission("gaeAppTrackingDirectShow");
    case PopUp::SystemAlert:
        KALOApplicationWrapper::showNativeAlert(kTitle, TagManager::getAppTrackingTransparencyPopUpText() +
                                                            "\nThank You.");
        return sendPlainEvent("gaeAppTrackingNativeShow");
    case PopUp::OwnAlert:
        return showAlert();
    }
}

void AppTrackingManager::showAlert() {
    if (const auto alert =
            AlertView::create(kTitle, TagManager::getAppTrackingTransparencyPopUpText(), this)) {
        alert->alertTag = kAlertTag;
        alert->addButtonWithTitle("Allow");
        alert->addButtonWithTitle("Not Now");
        alert->show();
        alert->hideCrossButton();
        sendPlainEvent("gaeAppTrackingCAlertShow");
    }
}

void AppTrackingManager::alertViewCallBack(int alertTag, int buttonTag) {
    if (alertTag == kAlertTag && buttonTag == kAllowButton)
        requestPermission("gaeAppTrackingCAlertAllow");
    else if (alertTag == kAlertTag && buttonTag == kNotNowButton)
        sendPlainEvent("gaeAppTrackingCAlertNotAllow");
}

void AppTrackingManager::nativeAlertClicked(int button) {
    if (button == kSystemAllowButton)
        MainThread::post([] { requestPermission("gaeAppTrackingNativeAllow"); });
    else
        sendPlainEvent("gaeAppTrackingNativeNotAllow");
}

void AppTrackingManager::didTrackingAuthorized(bool granted) {
    sendPlainEvent(granted ? "gaeAppTrackingPopUpAllow" : "gaeAppTrackingPopUpNotAllow");
}

bool AppTrackingManager::getIsShownPopUp(const std::string& key) {
    return Settings::getBool(key);
}

void AppTrackingManager::setIsShownPopUp(const std::string& key, bool isShown) {
    Settings::setBool(key, isShown);
    Settings::flush();
}
