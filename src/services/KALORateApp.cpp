/*
 * Decides when a rating prompt appears and what the answer leads to. An unlocked shaft that is on
 * TagManager's list first updates the pending mark in the settings and then shows the prompt if
 * the mark is set; the second step reads what the first one wrote. A listener draws the prompt and
 * hands back the chosen button. Agreement opens the rating and stops the automatic prompts until
 * an update clears it.
 */
#include "services/KALORateApp.h"

#include "core/GameApplication.h"
#include "core/KALOApplicationWrapper.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/News.h"
#include "engine/system/Settings.h"
#include "services/Analytics.h"
#include "services/ReportValues.h"

#include <algorithm>

namespace {

constexpr char kUpdatedKey[] = "AppRate_VersionUpdated";
constexpr char kUnlocksSinceUpdateKey[] = "AppRate_LevelCompleted";
constexpr char kAgreedKey[] = "AppRate_NowClicked";
constexpr char kArmedKey[] = "AppRate_PopUpShown";

constexpr int kAlertTag = 1;
// These are places in the button list of showAlertForAppRate; a change of order there must be made
// here too.
constexpr int kRateButton = 0, kNotNowButton = 1;
constexpr float kFirstSystemWithReview = 5;

// A piece without a number is left out.
std::vector<int> numbersOf(const std::string& list) {
    std::vector<int> numbers;
    for (const std::string& piece : GameApplication::componentsSeparatedByString(list, ","))
        if (const auto number = Numbers::readInt(piece))
            numbers.push_back(*number);
    return numbers;
}

bool contains(const std::vector<int>& numbers, int number) {
    return std::ranges::find(numbers, number) != numbers.end();
}

void sendEvent(const std::string& name) {
    sendPlainEvent(Settings::getBool(kUpdatedKey) ? name + "_UpdatedVersion" : name);
}

} // namespace

KALORateApp* KALORateApp::sharedManager() {
    static KALORateApp shared;
    return &shared;
}

void KALORateApp::requestAppRate(int shaftIndex) {
    // The list counts shafts from 1: with "3,7", the shaft at index 2 passes as 3.
    if (!contains(numbersOf(TagManager::appRatingOnMineUnlock()), shaftIndex + 1))
        return;
    updateAppRatingPopUpShow(1);
    loadAlert();
}

void KALORateApp::setAppRatingVersionUpdated(bool updated) {
    if (updated) {
        Settings::setInt(kArmedKey, 0);
        Settings::setBool(kAgreedKey, false);
        Settings::setInt(kUnlocksSinceUpdateKey, 0);
    }
    Settings::setBool(kUpdatedKey, updated);
    Settings::flush();
}

void KALORateApp::updateAppRatingPopUpShow(int level) {
    bool isDue = false;
    if (Settings::getBool(kUpdatedKey)) {
        // Only unlocks that passed the shaft list arrive here, so the count is of those and not of
        // all shafts.
        const int unlocks = Numbers::sum(Settings::getInt(kUnlocksSinceUpdateKey), 1);
        Settings::setInt(kUnlocksSinceUpdateKey, unlocks);
        auto moments = numbersOf(TagManager::getAppRatingPopUpLevelListForVersionUpdated());
        // Without a 0, find gives the end and nothing is erased. "1,4,0,9" leaves 1 and 4, so the
        // first and the fourth counted unlock are due.
        moments.erase(std::ranges::find(moments, 0), moments.end()); // a 0 ends this list
        isDue = contains(moments, unlocks);
    } else {
        isDue = contains(numbersOf(TagManager::getAppRatingPopUpLevelList()), level);
    }
    // When nothing is due the mark stays as it was, so a prompt held back earlier is still
    // pending.
    if (isDue)
        Settings::setInt(kArmedKey, Settings::getBool(kAgreedKey) ? 0 : 1);
    Settings::flush();
}

void KALORateApp::loadAlert() {
    if (Settings::getInt(kArmedKey) != 1 || Settings::getBool(kAgreedKey) || ReportValues::playerLevel() < 1)
        return;
    // The mark is cleared and stored before the prompt appears, so one mark gives one prompt even
    // if the app ends while it is open.
    Settings::setInt(kArmedKey, 0);
    Settings::flush();
    showAlertForAppRate();
}

void KALORateApp::showAlertForAppRate() {
    News<RatePromptListener>::tell([](RatePromptListener& listener) {
        listener.ask({kAlertTag,
                      "Love the game?",
                      "If you like the game please rate it and let us know.",
                      {"Rate the game!", "Not Now"}});
    });
    sendEvent("gaeRateApp_Show");
}

void KALORateApp::alertViewCallBack(int alertTag, int buttonTag) {
    if (alertTag != kAlertTag)
        return;
    if (buttonTag == kRateButton) {
        sendEvent("gaeRateApp_RateNow");
        loadLeaderBoard();
        Settings::setBool(kAgreedKey, true);
        Settings::flush();
    } else if (buttonTag == kNotNowButton) {
        sendEvent("gaeRateApp_NotNow");
    }
}

void KALORateApp::loadLeaderBoard() {
    if (KALOApplicationWrapper::isSystemAtLeast(kFirstSystemWithReview))
        KALOApplicationWrapper::inAppReview();
    else
        KALOApplicationWrapper::showPopUpRate();
}
