/*
 * Checks what a whole game sends to the outside: web reports, calls to the host, reminders and
 * requests for a rating. The remote settings and the stored ones are given when a WholeGame is
 * made, and the effects are read from the requests of the FakeWeb, from HostTable's record or from
 * labels on screen. Tests about a later start make a second game in the same folder, so what the
 * first one stored decides.
 */
#include "core/SettingsKeys.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "host/HostTable.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"
#include "services/KALORateApp.h"
#include "services/LocalNotificationManager.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

using Texts = std::vector<std::string>;

const std::map<std::string, std::string> kAllOn = {{"rdsEventSessionNumber", "3"},
                                                   {"isLocalNotificationEnabled", "1"},
                                                   {"localNotificationEnableLevel", "0"}};

// Keeps what lies between the last "user_" and the question mark: ".../user_current_status?x=1"
// becomes "current_status". Order and repeats are kept.
Texts paths(const FakeWeb& web) {
    Texts paths;
    for (const std::string& url : web.requests()) {
        const std::string address = url.substr(0, url.find('?'));
        paths.push_back(address.substr(address.rfind("user_") + 5));
    }
    return paths;
}

long callsOf(const std::string& name) {
    return std::ranges::count(HostTable::recorded(), name, &HostTable::Call::name);
}

} // namespace

TEST(ServicesInTheGame, TheFirstStartReportsMoreThanTheSecond) {
    const TemporaryFolder folder;
    // Both starts get the same setup, so only what the first leaves in the folder can make the
    // second differ.
    const GameSetup setup = {.remote = kAllOn, .settings = {{"deviceUuid", "7"}}, .folder = folder.path};
    {
        WholeGame game(setup);
        for (const char* service : {"FirebaseManager.initFireAnalytics", "FirebaseManager.initRemoteConfig",
                                    "KALOGoogleAnalytics.initGoogleAnalytics"})
            EXPECT_EQ(callsOf(service), 1) << service;
        game.web.answer("", "");
        game.run(1);
        EXPECT_EQ(paths(game.web), (Texts{"session_activity", "current_status", "allBuckSpendEvents_battle",
                                          "playerprogression_status"}));
        // The third report accounts for the 24 gems that a new save begins with.
        EXPECT_NE(game.web.requests().at(2).find("gaeBuckEarninitialbuck-ludobrite-24"), std::string::npos);
    }
    WholeGame game(setup);
    game.run(1);
    EXPECT_EQ(paths(game.web), Texts{"current_status"});
}

TEST(ServicesInTheGame, RemindersComeFiveSecondsAfterTheMainSceneAndReplaceTheOldOnes) {
    WholeGame game({.remote = kAllOn});
    game.run(4.9f);
    EXPECT_EQ(callsOf("GameActivity.showLocalNotification"), 0);
    // 4.9 and 0.2 seconds add up to 5.1, just past the five.
    game.run(0.2f);
    EXPECT_EQ(callsOf("GameActivity.showLocalNotification"), 3);

    // This is 2023-11-14 23:13:20 UTC, so the first reminder in the list below is due four hours
    // later.
    Clock::fix(1'700'003'600);
    LocalNotificationManager::sharedManager()->requestAuthorization();
    const std::string list = Files::readText(Files::writableFolder() + "notifications.txt");
    // Three lines, not six: the second request replaces the first one's reminders.
    EXPECT_EQ(std::ranges::count(list, '\n'), 3);
    EXPECT_TRUE(list.starts_with("2023-11-15 03:13:20 UTC | 684638 | Get It Now! | Your ")) << list;
}

TEST(ServicesInTheGame, TheGateOfTheRemindersNamesOneShaft) {
    WholeGame game({.saveSql = "UPDATE idle_my_item SET item_my_level=1 WHERE idle_item_id IN (3002, 3003)"});
    EXPECT_FALSE(LocalNotificationManager::isEnabledByShaft(2));
    HostTable::setRemote("isLocalNotificationEnabled", "1");
    EXPECT_TRUE(LocalNotificationManager::isEnabledByShaft(2));
    // The save has shafts 3002 and 3003 at level 1, yet opening shaft 1 must not pass the gate
    // that shaft 2 passes.
    EXPECT_FALSE(LocalNotificationManager::isEnabledByShaft(1));
    // Shaft 3003 is only at level 1 here, so a gate that asks for 2 stays shut.
    HostTable::setRemote("localNotificationEnableLevel", "3003,2");
    EXPECT_FALSE(LocalNotificationManager::isEnabled());
}

TEST(ServicesInTheGame, TheRatePromptIsAnAlertAndAnUpdateBringsItBack) {
    const TemporaryFolder folder;
    // Each call is a new start in the same folder. The result tells whether the prompt came, and a
    // prompt that comes is answered, which later calls must remember.
    const auto isAsked = [&](std::map<std::string, std::string> settings) {
        WholeGame game({.settings = std::move(settings), .folder = folder.path});
        KALORateApp::sharedManager()->requestAppRate(2);
        game.run(0.5f);
        if (!game.label("Love the game?"))
            return false;
        game.tap("Rate the game!");
        EXPECT_EQ(callsOf("ApplicationManager.inAppReview"), 1);
        return true;
    };
    EXPECT_TRUE(isAsked({}));
    EXPECT_FALSE(isAsked({}));
    // An older stored version makes this start an update, which allows the question once more.
    EXPECT_TRUE(isAsked({{"lastDBUpdateVersion", "13.61"}}));
    EXPECT_FALSE(isAsked({}));
    Device::setHost({.appVersion = "1.01"});
    EXPECT_TRUE(isAsked({{"lastAppVersion", "1"}})) << "even a version far below the save's is an update";
    EXPECT_FALSE(isAsked({}));
}

TEST(ServicesInTheGame, TheThirdAndFifthShaftAskForARating) {
    // Far more cash than the five shafts cost, so money plays no part.
    WholeGame game({.saveSql = "UPDATE idle_resources SET amount='1', amount_exp='60' WHERE resid=1001"});
    std::vector<int> askedAt;
    for (int shaft = 1; shaft <= 5; ++shaft) {
        ControlNode::sharedManager()->cells.at(shaft - 1)->unlockFinish(ProductionCell::WithCash);
        game.run(5);
        if (game.label("Love the game?")) {
            askedAt.push_back(shaft);
            // The prompt has to be closed before the next shaft. Refusing it at the third must not
            // prevent the question at the fifth.
            game.tap("Not Now");
        }
    }
    EXPECT_EQ(askedAt, (std::vector{3, 5}));
}
