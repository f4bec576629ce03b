/*
 * Sends the game's reports through KALONetworking and compares the request lines that arrive,
 * character by character. Most tests take their player and clock from the fixture, change a few
 * settings or counters, and pass a list of cases to expectAll, which plays them in order against
 * one recording server. State carries over from case to case within a test, so the order of cases
 * matters. Reports that must not go out are checked against a FakeWeb instead, and the parsing of
 * app statistics is checked without a fixture.
 */
#include "services/KALONetworking.h"
#include "data/ProductData.h"
#include "data/records/DBMyFighter.h"
#include "services/KALOAppInfo.h"
#include "services/Services.h"
#include "support/FakeWeb.h"

namespace {

struct Case {
    std::function<void(KALONetworking&)> send;
    std::string target; // after the title's path
};

class Reports : public Reporting {
protected:
    // Each case must cause exactly one request. received() hands out the oldest line not yet read,
    // so a surplus request from one case turns up as a mismatch in the next, and a missing one
    // ends in a timeout. The last case of a list has no successor to reveal a surplus.
    void expectAll(const std::vector<Case>& cases) {
        for (const auto& [send, target] : cases) {
            send(*KALONetworking::getInstance());
            EXPECT_EQ(received(), "GET /emberkeep2gp/" + target + " HTTP/1.1");
        }
    }
};

} // namespace

// Unlike the other reports, this one keeps the blank of the device id, as dev%201, and still goes
// out when the id is "0".
TEST_F(Reports, ProgressionKeepsBlanksAndCountsOn) {
    game.remote["rdsEventSessionNumber"] = "3";
    game.device["getDeviceOSVersion"] = "13 QPR&1";
    Settings::setInt(SettingsKeys::kTotalSessionTime, 1000);
    expectAll({
        {[](auto& client) { client.sendCustomEvent("game_open"); },
         "send_unpaid_user_playerprogression_status?udid=dev%201&Event_Id=1&Session_Id=3"
         "&Os_Version=13%20QPR%261&Country=US&Language=english&Current_App_Version=13.62&Session_Time=95"
         "&Play_Time=1095&Play_Start_Date=1700000000&Domain_Id=B&Event_Name=game_open"},
        {[&](auto& client) {
             // The session is now 95 + 10 = 105 seconds old, and the total becomes 1000 + 105 =
             // 1105. Play_Start_Date stays at the time of the first event although the clock has
             // moved on.
             Clock::advance(10);
             game.appVersion = 2;
             game.deviceUuid = "0";
             // The first case already sent this event, so it must send nothing and use up no
             // number. Otherwise the next line received would be game_open, or mine_unlock_2 would
             // carry Event_Id=3.
             client.sendCustomEvent("game_open");
             client.sendCustomEvent("mine_unlock_2");
         },
         "send_unpaid_user_playerprogression_status?udid=0&Event_Id=2&Session_Id=3"
         "&Os_Version=13%20QPR%261&Country=US&Language=english&Current_App_Version=2&Session_Time=105"
         "&Play_Time=1105&Play_Start_Date=1700000000&Domain_Id=B&Event_Name=mine_unlock_2"},
    });
}

TEST_F(Reports, BattlesCarryTheTeamUnderTheKeyOfTheirOutcome) {
    Settings::setInt(SettingsKeys::kFirstPlayTime, 1'600'000'000);
    const auto line = [](const std::string& outcome, const std::string& team) {
        return "send_unpaid_user_battle_status?udid=dev1&Battle_Id=10000007&Total_Sessions=3&" + outcome +
               "&User_Level=5&User_Coins=20010&User_Foods=0&User_Bucks=24&User_Energy=0&Domain_Id=2&c1=13."
               "62" +
               team + "&c4=1600000000&c8=US";
    };
    // A player without creatures still gets a team entry, with zeros for the count and both
    // averages.
    expectAll({{[](auto& client) { client.sendUserBattleStatus(10000007, 1, 0, 1); },
                line("Attempt=1&Loose=0&Win=1", "&c2=0_0.000000_0.000000")}});
    // The stars in the fixture's product_info are 2, 2 and 3, so the team reads
    // 3_2.333333_5.000000: three creatures, 7 / 3 stars on average, and an average level of 5 from
    // the loop below.
    for (int productId : {2866, 2866, 2867})
        ASSERT_TRUE(ProductData::createProductInDatabase(productId, false, 1, "0", false));
    for (const auto& creature : game.activeProductList)
        creature->myFighter->fighterLevel = 5;
    // A win puts the team under c2 and a defeat under c3; with neither, it is left out. In the
    // last case both are set and the win takes precedence, where a 2 counts as well as a 1.
    expectAll({
        {[](auto& client) { client.sendUserBattleStatus(10000007, 1, 0, 0); },
         line("Attempt=1&Loose=0&Win=0", "")},
        {[](auto& client) { client.sendUserBattleStatus(10000007, 0, 1, 0); },
         line("Attempt=0&Loose=1&Win=0", "&c3=3_2.333333_5.000000")},
        {[](auto& client) { client.sendUserBattleStatus(10000007, 0, 1, 2); },
         line("Attempt=0&Loose=1&Win=2", "&c2=3_2.333333_5.000000")},
    });
}

// The number after the activity is the session's age plus one: 95 + 1 = 96. With the clock set
// back by 100 seconds the age is -5, which gives -4, so the value may be negative and its minus
// sign follows the separator's hyphen. Blanks are dropped before encoding, and the percent sign
// becomes %25 once, not %2525.
TEST_F(Reports, ActivitiesTravelAsOneListEncodedOnce) {
    game.videoAdsShownCount = 2;
    const auto line = [](const std::string& now, const std::string& activity) {
        return "send_unpaid_user_session_activity?udid=dev1&numberOfSessionPlayed=3"
               "&data=Session_Start_Time-ludobrite-1699999905-kalo-Last_Played-ludobrite-" +
               now + "-kalo-" + activity +
               "-kalo-userLevel-ludobrite-5-kalo-User_Coins-ludobrite-20010-kalo-User_Foods-ludobrite-0"
               "-kalo-User_Bucks-ludobrite-24-kalo-User_DomainId-ludobrite-2"
               "-kalo-currentAppVersion-ludobrite-13.62-kalo-AdsImpression-ludobrite-2-kalo-country-"
               "ludobrite-US";
    };
    expectAll({
        {[](auto& client) { client.sendUserActivity("WelcomeOkTap"); },
         line("1700000000", "WelcomeOkTap-ludobrite-96")},
        {[](auto& client) {
             Clock::advance(-100);
             client.sendUserActivity("100% a&b");
         },
         line("1699999900", "100%25a%26b-ludobrite--4")},
    });
}

TEST_F(Reports, StatusCarriesAnyDeviceNameAsOneValue) {
    game.deviceOsVersion = "8.1.0";
    // Blanks vanish and reserved characters are escaped, so a name holding "&c6=" cannot add a
    // second c6. The ö becomes its two UTF-8 bytes, ~ stays as it is, and a literal %20 within a
    // name is text and not a blank, hence %2520.
    const std::pair<const char*, std::string> names[] = {
        {"Pixel 7 Pro", "Pixel7Pro"},
        {"a&c6=1#?", "a%26c6%3D1%23%3F"},
        {"Jörg's ~ 50%20+", "J%C3%B6rg%27s~50%2520%2B"},
    };
    for (const auto& [name, sent] : names) {
        game.deviceName = name;
        expectAll({{[](auto& client) { client.sendUnPaidUserCurrentStatus(); },
                    "send_unpaid_user_current_status?udid=dev1&Play_Start_Date=0&Last_Played=1700000000"
                    "&Total_Sessions=3&User_Level=5&User_Coins=20010&User_Foods=0&User_Bucks=24&User_Energy=0"
                    "&Country=US&Language=EN&Currency=0&c1=0&c2=0&c3=0&c4=0&c5=" +
                        sent + "&c6=8.1.0&c7=13.620000&c8=0&c9=640.000000%2C960.000000&domain_id=2"}});
    }
}

// The flags are searched in the order of their parameters, and the first that equals 1 decides the
// key of the source and the key of the time. In the second case request_sent is 2 and is passed
// over, so adload_failed decides, although adshow_complete is 1 too. Without a 1, the keys are
// those of the third case.
TEST_F(Reports, TheFirstFlagThatIsOnePicksTheKeysOfAnAd) {
    Settings::setInt(SettingsKeys::kAdCounter, 12);
    // Interstitials go out under the same path as rewarded ads but have ids of their own: 100000 +
    // 7 gives adid=100007, while the rewarded counter 12 is sent unchanged.
    Settings::setInt(SettingsKeys::kIntAdCounter, 7);
    KALONetworking::getInstance()->rewardedAdShowCount = 2;
    KALONetworking::getInstance()->interstitialClosedCount = 4;
    const std::string video = "rewarded_ad_status?udid=dev1&adid=12&total_session=3&total_ad_show=2&";
    const std::string player =
        "&os_version=13.62&appversion=13.62&user_bucks=24&user_coins=1800&user_foods=0&user_level=5&";
    expectAll({
        {[](auto& client) { client.sendUserAdStatus(0, 0, 0, 1, 0, 0, 0, "Boost Panel"); },
         video +
             "request_sent=0&adload_complete=0&adload_failed=0&ad_show=1&ad_cross=0&ad_click=0"
             "&adshow_complete=0&country=US&adshow_source=BoostPanel" +
             player + "ad_show_timestamp=95&c3=rw&c4=V&c5=2"},
        {[](auto& client) { client.sendUserAdStatus(2, 0, 1, 0, 0, 0, 1, "0"); },
         video +
             "request_sent=2&adload_complete=0&adload_failed=1&ad_show=0&ad_cross=0&ad_click=0"
             "&adshow_complete=1&country=US&0=0" +
             player + "adload_complete_timestamp=95&c3=rw&c4=V&c5=2"},
        {[](auto& client) { client.sendUserAdStatus(0, 0, 0, 0, 0, 0, 0, ""); },
         video +
             "request_sent=0&adload_complete=0&adload_failed=0&ad_show=0&ad_cross=0&ad_click=0"
             "&adshow_complete=0&country=US&0=" +
             player + "request_sent_timestamp=95&c3=rw&c4=V&c5=2"},
        {[](auto& client) { client.sendUserIntAdStatus(1, 0, 0, 0, 0, 0, 0, "init"); },
         "rewarded_ad_status?udid=dev1&adid=100007&total_session=3&total_ad_show=4&request_sent=1"
         "&adload_complete=0&adload_failed=0&ad_show=0&ad_cross=0&ad_click=0&adshow_complete=0&country=US"
         "&adrequest_source=init" +
             player + "request_sent_timestamp=95&c3=int&c4=V&c5=2"},
    });
}

// The same search for the first 1 applies here. The third case sets both install_clicked and
// store_open, and the earlier one names the time. For it and for game_open the source goes under
// the key 0.
TEST_F(Reports, PromotionsCarryTheirContext) {
    Settings::setInt(SettingsKeys::kCrossPromoAdCounter, 9);
    auto& context = *KALONetworking::getInstance();
    context.crossPromoAdShowCount = 1;
    context.crossPromoAppId = "com.example.sibling";
    context.crossPromoPanel = "CrossPromo";
    context.crossPromoAdType = "6";
    const auto line = [](const std::string& flags, const std::string& source, const std::string& time) {
        return "cross_promo_ad_status?udid=dev1&adid=9&total_session=3&total_ad_show=1&" + flags +
               "&country=US&language=0&" + source +
               "=Jackpot&os_version=13.62&appversion=13.62&user_bucks=24"
               "&user_coins=1800&user_foods=0&user_level=5&" +
               time + "=95&c1=com.example.sibling&c2=CrossPromo&c3=6&c4=V&c5=2";
    };
    expectAll({
        {[](auto& client) { client.sendUserCrossPromoAdStatus(1, 0, 0, 0, 0, 0, "Jackpot"); },
         line("ad_start=1&ad_closed=0&adshow_complete=0&install_clicked=0&store_open=0&game_open=0",
              "ad_start_source", "ad_start_timestamp")},
        {[](auto& client) { client.sendUserCrossPromoAdStatus(0, 0, 1, 0, 0, 0, "Jackpot"); },
         line("ad_start=0&ad_closed=0&adshow_complete=1&install_clicked=0&store_open=0&game_open=0",
              "adshow_complete_source", "adshow_complete_timestamp")},
        {[](auto& client) { client.sendUserCrossPromoAdStatus(0, 0, 0, 1, 1, 0, "Jackpot"); },
         line("ad_start=0&ad_closed=0&adshow_complete=0&install_clicked=1&store_open=1&game_open=0", "0",
              "install_clicked_timestamp")},
        {[](auto& client) { client.sendUserCrossPromoAdStatus(0, 0, 0, 0, 0, 1, "Jackpot"); },
         line("ad_start=0&ad_closed=0&adshow_complete=0&install_clicked=0&store_open=0&game_open=1", "0",
              "ad_start_timestamp")},
    });
}

// The id is escaped for the request, with its blank kept as %20, but used unescaped as the prefix
// of the settings keys. Counts are cut, not rounded: 12345 reads as 12 thousands and 2500000 as 2
// million.
TEST_F(Reports, StatisticsAreFetchedWithoutADeviceIdAndStored) {
    game.deviceUuid = "0";
    server.answerWith({.body = R"({"title":"Sibling","score":4.5,"ratings":12345,"minInstalls":2500000})"});
    KALONetworking::getInstance()->setAppDetailsOf("a b&c");
    EXPECT_EQ(received(), "GET /appinfo/gplayinfo?appid=a%20b%26c HTTP/1.1");
    // The request line is recorded before the answer has been handled, so reading the settings
    // right after received() would be too early.
    waitUntil([] { return Settings::getText("a b&c_title") == "Sibling"; });
    const KALOAppInfo info = KALOAppInfo::getMemberDataFromUserDefaults("a b&c");
    EXPECT_EQ(info.score, 4.5f);
    EXPECT_EQ(info.getFormattedRatings(), "12 thousands");
    EXPECT_EQ(info.getFormattedInstalls(), "2 million");
}

// An empty body with status 200 is a success, while failures hand over an empty reply even if the
// server sent text. The last answer is complete but 9 << 20 = 9437184 bytes long, which is more
// than the client accepts.
TEST_F(Reports, OnlyAWholeAnswerWithStatus200Counts) {
    const std::pair<RecordingServer::Answer, std::string> cases[] = {
        {{.body = "fine"}, "true fine"},
        {{}, "true "},
        {{.status = 404, .body = "gone"}, "false "},
        {{.status = 500, .body = "oops"}, "false "},
        {{.body = "half of it", .breaksOff = true}, "false "},
        {{.body = std::string(9 << 20, 'x')}, "false "},
    };
    for (const auto& [answer, expected] : cases) {
        server.answerWith(answer);
        std::string heard;
        KALONetworking::getInstance()->getRequest(
            server.address() + "/", [&](bool success, const std::string& reply) {
                heard = (success ? "true " : "false ") + reply.substr(0, 20);
            });
        // The callback writes to heard, a local of this pass, so the pass must not end before the
        // answer. The "true " or "false " in front makes heard non-empty even when the reply is
        // empty.
        waitUntil([&] { return !heard.empty(); });
        EXPECT_EQ(heard, expected);
    }
}

// The session is the third one. Custom events stay unsent without a remote limit and with a limit
// of 2, whereas a limit of 3 lets them out in the first test above.
TEST_F(Services, SessionLimitsAndAMissingDeviceIdKeepReportsAtHome) {
    FakeWeb web;
    auto& client = *KALONetworking::getInstance();
    client.sendCustomEvent("by default");
    game.remote["rdsEventSessionNumber"] = "2";
    client.sendCustomEvent("too late");
    // An event held back by the limit must not be marked as sent, or it could never go out later.
    EXPECT_FALSE(Settings::getBool("too late"));
    Settings::setInt(SettingsKeys::kNumberOfSessionPlayed, 6);
    client.sendUserActivity("too late");

    // Session 5 is the last in which activities are reported, as the request at the end shows, so
    // from here on it is the device id "0" alone that holds the reports back.
    Settings::setInt(SettingsKeys::kNumberOfSessionPlayed, 5);
    game.deviceUuid = "0";
    client.sendUserActivity("nameless");
    client.sendUserBattleStatus(1, 1, 0, 0);
    client.sendUnPaidUserCurrentStatus();
    client.sendUserAdStatus(1, 0, 0, 0, 0, 0, 0, "0");
    EXPECT_EQ(web.requests(), Texts{});

    game.deviceUuid = "1";
    client.sendUserActivity("just in time");
    ASSERT_EQ(web.requests().size(), 1u);
    EXPECT_TRUE(web.requests()[0].starts_with("https://emberkeep.invalid/emberkeep2gp/send_"));
}

// A member of the wrong type or out of range falls back alone; the title and the reviews beside it
// are still read. Numbers in quotes are not converted, and 1.5 is not cut to 1.
TEST(KALOAppInfo, ABadMemberKeepsItsDefault) {
    const auto info = KALOAppInfo::parseAppInfo(
        R"({"title":"T","score":"4.5","ratings":1.5,"reviews":7,"minInstalls":1e99,"installs":5})");
    EXPECT_EQ(std::tie(info.title, info.score, info.ratings, info.reviews, info.minInstalls, info.installs),
              std::make_tuple("T", 0.0f, 0, 7, 0, ""));
    // The long run of opening brackets guards against a parser that recurses once per level and
    // exhausts the stack.
    for (const std::string& reply :
         Texts{"", R"(["title"])", R"({"title":7})", R"({"title":"T")", std::string(1'000'000, '[')})
        EXPECT_EQ(KALOAppInfo::parseAppInfo(reply).title, "") << reply.substr(0, 20);
}

// The pairs sit on both sides of each limit: shortening starts at 10000, and 999999 is cut to 999
// thousands instead of being rounded up to a million.
TEST(KALOAppInfo, ShortensLargeCounts) {
    const std::pair<int, const char*> cases[] = {
        {9999, "9999"}, {10'000, "10 thousands"}, {999'999, "999 thousands"}, {1'000'000, "1 million"}};
    for (const auto& [count, text] : cases)
        EXPECT_EQ(KALOAppInfo{.ratings = count}.getFormattedRatings(), text);
}
