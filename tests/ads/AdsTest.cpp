#include "ads/Ads.h"
#include "ads/AdBanner.h"
#include "ads/AppTrackingManager.h"
#include "ads/ConditionalAdsManager.h"
#include "ads/PurchaseUnitByAds.h"
#include "ads/VideoAdsManager.h"
#include "app/GameNode.h"
#include "core/Config.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Label.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "host/Front.h"
#include "host/HostTable.h"
#include "host/ads/AdPicture.h"
#include "host/gallery/Gallery.h"
#include "services/KALOFirebaseManager.h"
#include "support/MainScreen.h"
#include "support/PromoPlayer.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace {

using Texts = std::vector<std::string>;

constexpr char kFlag[] = "isAdWatchCompleted";
constexpr char kNotice[] = "Video is not available right now.";
constexpr char kVideoLoad[] = "ApplovinMaxAdsManager.load";
constexpr char kWatched[] = "completed 0.5, closed 0.5";
constexpr char kNeverComes[] = "failed 999";

// Does not clear `kFlag` when it is paid: the ads must do so.
struct Panel : Tracked, ConditionalVideoAdsDelegate {
    void press() { ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "Here"); }
    void provideContentForConditionalAd(const std::string& text) override {
        EXPECT_TRUE(Settings::getBool(kFlag));
        paid.push_back(text);
    }
    Texts paid;
};

struct AdsGame : WholeGame {
    explicit AdsGame(GameSetup setup) : WholeGame(reporting(setup)) {}

    static GameSetup reporting(GameSetup setup) {
        setup.settings["deviceUuid"] = "test";
        if (setup.adsReady)
            setup.scene = Gallery::createStage;
        return setup;
    }

    void hear(const std::string& type, const std::string& method,
              const HostBridge::Arguments& arguments = {}) {
        HostTable::callGame(0, type, method, arguments);
        step();
    }

    void forget() {
        HostTable::record(true);
        reportsRead = web.requests().size();
    }

    static Texts events(const std::string& stem = "gae") {
        Texts names;
        for (const auto& call : HostTable::recorded())
            if (call.name == "FirebaseManager.logAnalyticEvent" && first(call).starts_with(stem))
                names.push_back(first(call));
        return names;
    }

    // The calls whose name contains `part`, without their package.
    static Texts calls(const std::string& part) {
        Texts names;
        for (const auto& call : HostTable::recorded())
            if (call.name.find(part) != std::string::npos)
                names.push_back(call.name.substr(call.name.rfind('/') + 1));
        return names;
    }

    // The search codes whose units were asked for, in order.
    static std::vector<int> asked(const std::vector<int>& order, const std::string& method) {
        std::vector<int> codes;
        for (const auto& call : HostTable::recorded())
            for (const int code : order)
                if (call.name.find(method) != std::string::npos &&
                    first(call) == Config::sharedManager()->adUnit(code))
                    codes.push_back(code);
        return codes;
    }

    // The reports about `kind` ("rw" or "int") since the last `forget`, a letter for each: request, loaded,
    // failed, shown, complete.
    std::string reports(const std::string& kind) const {
        std::string letters;
        const Texts all = web.requests();
        for (std::size_t i = reportsRead; i < all.size(); ++i)
            for (const auto& [flag, letter] : {std::pair{"&request_sent=1", 'R'},
                                               {"&adload_complete=1", 'L'},
                                               {"&adload_failed=1", 'F'},
                                               {"&ad_show=1", 'S'},
                                               {"&adshow_complete=1", 'C'}})
                if (all[i].find(flag) != std::string::npos && all[i].find("&c3=" + kind) != std::string::npos)
                    letters += letter;
        return letters;
    }

    static std::string first(const HostTable::Call& call) {
        const auto* text = call.arguments.empty() ? nullptr : std::get_if<std::string>(&call.arguments[0]);
        return text ? *text : "";
    }

    const std::shared_ptr<Panel> panel = std::make_shared<Panel>();
    std::size_t reportsRead = 0;
};

bool hasVideo() {
    return VideoAdsManager::sharedManager()->isVideoAdsAvailable();
}

InterStitialAdsManager& interstitials() {
    return *InterStitialAdsManager::sharedManager();
}

} // namespace

// -- from the button to the reward

TEST(Ads, OnlyAVideoThatWasCompletedBeforeItsClosePaysAndOnlyOnce) {
    const struct {
        const char* video;
        std::size_t paid;
        int counted;
    } cases[] = {
        {kWatched, 1, 1},
        {"closed 0.5", 0, 1},
        {"closed 0.5, completed 0.7", 0, 1},
        {"completed 0.3, completed 0.3, closed 0.5, closed 0.5", 1, 2},
    };
    AdsGame game({.settings = {{kFlag, "true"}}, .adsReady = true});
    for (const auto& c : cases) {
        SCOPED_TRACE(c.video);
        // The videos before and after `c.video` are closed early.
        HostTable::setAd("video", {"closed 0.2", c.video, "closed 0.2"});
        game.panel->paid.clear();
        const int before = Settings::getInt("videoAdsImpression");
        for (int video = 0; video < 3; ++video) {
            game.panel->press();
            ASSERT_TRUE(game.isAdShown());
            game.wait(1);
        }
        EXPECT_EQ(game.panel->paid, Texts(c.paid, "rewarded Add"));
        EXPECT_EQ(Settings::getInt("videoAdsImpression") - before, 2 + c.counted);
        EXPECT_FALSE(Settings::getBool(kFlag));
    }
    EXPECT_EQ(game.app.videoAdsShownCount, 4);
    EXPECT_EQ(Settings::getInt("watchAdRewardAmountKey"), 8);
    EXPECT_EQ(Settings::getInt("adCounterKey"), 1 + Settings::getInt("videoAdsImpression"));
}

TEST(Ads, WithoutAVideoTheFallbackSettingDecides) {
    const Texts shown{"gaeIdle_RWIntAdShow_Here", "gaeIdle_RWIntAllAdShow"};
    const Texts failed{"gaeIdle_AdShowFailed_Here", "gaeIdle_AdShowAllFailed"};
    const Texts own{"gaeIdle_OwnAdShow_Here", "gaeIdle_OwnAllAdShow"};
    const struct {
        const char* type;
        bool hasInterstitial, pays, hasNotice, hasOwnAd = false;
    } cases[] = {
        {"1", true, true, false},   {"", true, true, false},          {"2", true, false, false, true},
        {"4", true, false, true},   {"0", true, false, false},        {"7", true, false, false},
        {"1", false, false, false}, {"3", false, false, false, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.type << " with interstitial " << c.hasInterstitial);
        AdsGame game({.remote = {{"RWFallbackAdType", c.type}},
                      .adsReady = true,
                      .ads = {{c.hasInterstitial ? kVideoLoad : "load", "failed 0"}}});
        game.forget();
        game.panel->press();
        Texts events{"gaeIdle_RWBtnClicked_Here", "gaeIdle_AllRWBtnClicked"};
        std::ranges::copy(c.pays ? shown : (c.hasOwnAd ? own : failed), std::back_inserter(events));
        EXPECT_EQ(game.events("gaeIdle"), events);
        EXPECT_EQ(game.label(kNotice) != nullptr, c.hasNotice);
        EXPECT_EQ(game.closeAd(), c.pays);
        EXPECT_EQ(game.panel->paid, Texts(c.pays, "interstitial"));
        EXPECT_FALSE(Settings::getBool(kFlag));
        EXPECT_EQ(game.app.adPlacement, c.hasOwnAd ? "Here" : "init");
        EXPECT_EQ(game.app.ownAdVideoPlaying, c.hasOwnAd);
    }
}

TEST(Ads, UntilAnAdHasClosedFurtherRequestsDoNothing) {
    const struct {
        const char *withoutAd, *paid;
    } cases[] = {{nullptr, "rewarded Add"}, {kVideoLoad, "interstitial"}, {"load", "ownadid"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.paid);
        GameSetup setup{.adsReady = true};
        if (c.withoutAd)
            setup.ads[c.withoutAd] = "failed 0";
        AdsGame game(setup);
        const auto second = std::make_shared<Panel>();
        for (std::size_t round = 1; round <= 2; ++round) {
            game.panel->press();
            game.forget();
            second->press();
            interstitials().showAds();
            EXPECT_EQ(game.events(), Texts{});
            PromoPlayer::watchAnyAd(game);
            EXPECT_EQ(game.panel->paid, Texts(round, c.paid));
        }
        EXPECT_EQ(second->paid, Texts{});
    }
}

TEST(Ads, AnAdThatDoesNotComeHoldsTheButtonsForThreeSecondsAndOneThatFailsNotAtAll) {
    AdsGame game({.adsReady = true, .ads = {{"video", kNeverComes}, {"interstitial", "failed 0"}}});
    const auto startsAnAd = [&] {
        game.forget();
        game.panel->press();
        return !game.events("gaeIdle_RWIntAdShow").empty();
    };
    game.panel->press();
    game.wait(2);
    game.enterBackground();
    game.wait(10);
    game.enterForeground();
    game.wait(2.9f);
    EXPECT_FALSE(startsAnAd());
    game.wait(0.2f);
    EXPECT_TRUE(startsAnAd());
    game.wait(0.3f);
    EXPECT_TRUE(startsAnAd());
}

// A phone takes a while to show an ad, and a window that has closed by then is not paid.
TEST(Ads, UntilTheVideoHasClosedOnlyItsCrossClosesTheWindowThatAskedForIt) {
    constexpr char kBeside[] = "beside the window";
    const struct {
        const char *screen, *video, *wayOut;
    } cases[] = {
        {"boost", "Add 4h", kBeside},
        {"jackpot", "btnFree", "Miss Out"},
        {"offline-earning", "x2 Free", "x3"},
        {"war-won", "btnCLAIMx2", "BtnClaim"},
        {"minigame-won", "BtnClaim2x", "BtnClaim"},
        {"minigame-hub-locked", "btnUnlock2", "btnMinigame1"},
        {"ball-revive", "btnRevive", "Skip"},
    };
    const auto screens = Gallery::screens();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen);
        AdsGame game({.window = {1080, 2340}, .saveSql = MainScreen::wallets("0", 50), .adsReady = true});
        const Weak<Node> window = Gallery::open(*std::ranges::find(screens, c.screen, &Gallery::Entry::name));
        game.wait(5); // "Skip" comes late
        const auto placeOf = [&](std::string_view button) {
            if (button == kBeside)
                return Vec2{2, 2};
            if (const auto named = MainScreen::named(game, button); !named.empty())
                return game.middle(*named[0]->children()[0]); // its picture
            return game.middle(*game.label(button));
        };
        const Vec2 video = placeOf(c.video), wayOut = placeOf(c.wayOut);
        const auto touch = [&](Vec2 place) { // without a frame, in which the ad would appear
            game.press(game.look(place));
            game.release();
        };
        touch(video);
        touch(wayOut);
        EXPECT_TRUE(game.closeAd());
        EXPECT_TRUE(window && window->isRunning());
        touch(wayOut);
        game.step();
        EXPECT_FALSE(window && window->isRunning());
    }
}

TEST(Ads, EachAdPaysWhoAskedForItOrNobody) {
    AdsGame game({.adsReady = true, .ads = {{"video", kNeverComes}}});
    const auto second = std::make_shared<Panel>();
    game.panel->press();
    game.wait(3.1f);
    second->press();
    game.watchAd();
    // The first panel's video comes late.
    game.hear("ApplovinMaxAdsManager", "onRewardedVideoCompleted", {"", 1.0});
    game.hear("ApplovinMaxAdsManager", "onRewardedVideoClosed", {""});
    EXPECT_EQ(game.panel->paid, Texts{"rewarded Add"});
    EXPECT_EQ(second->paid, Texts{"interstitial"});

    HostTable::setAd("video", {kWatched});
    game.step();
    std::make_shared<Panel>()->press();
    ASSERT_TRUE(game.watchAd());
    EXPECT_FALSE(Settings::getBool(kFlag));

    // The networks report ads that the game has not shown.
    game.hear("UnityAdsManager", "onRewardedVideoCompleted", {"", 1.0});
    game.hear("UnityAdsManager", "onRewardedVideoClosed", {""});
    game.hear("ads/unity/interstitial/mediation/UnityIntMedAdsAndroid", "onIntClosed");
    EXPECT_EQ(game.panel->paid.size() + second->paid.size(), 2u);
}

TEST(Ads, EveryNetworkPaysThroughItsOwnClassOnBothSides) {
    const struct {
        const char *code, *type, *clickEvent, *intCode, *intType;
    } cases[] = {
        {"101", "FBAudienceNetworkManager", "gaeAdsClicked_FBAN", "90301", "FBIntMedAdsAndroid"},
        {"201", "FirebaseManager", "gaeAdsClicked", "90401", "AdmobIntMedAdsAndroid"},
        {"501", "IronSourceManager", nullptr, "90601", "IronSourceIntMedAdsAndroid"},
        {"701", "ApplovinMaxAdsManager", nullptr, "90801", "ApplovinMaxIntMedAdsAndroid"},
        {"901", "UnityAdsManager", nullptr, "91001", "UnityIntMedAdsAndroid"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.type);
        AdsGame game(
            {.remote = {{"adSearchOrder2", c.code}, {"intAdSearchOrder", c.intCode}}, .adsReady = true});
        HostTable::setAd("load", {""});
        game.forget();
        for (const char* type : {c.type, c.intType}) {
            game.panel->press();
            ASSERT_TRUE(game.isAdShown());
            EXPECT_EQ(HostAds::page()->detail, type);
            game.watchAd();
        }
        EXPECT_EQ(game.panel->paid, (Texts{"rewarded Add", "interstitial"}));
        Texts events{"gaeAdsShow", "gaeAdsShowCompleted"};
        if (c.clickEvent)
            events.insert(events.begin() + 1, c.clickEvent);
        EXPECT_EQ(game.events("gaeAds"), events);
        EXPECT_EQ(game.reports("rw") + " " + game.reports("int"), "SCR SCR");
        EXPECT_TRUE(std::ranges::any_of(game.web.requests(), [](const std::string& report) {
            return report.find("&adshow_source=Here&") != std::string::npos;
        }));
    }
}

TEST(Ads, AnInterstitialInTheRewardedOrderPaysNothingAndHoldsTheWaterfall) {
    for (const std::string code : {"301", "401", "601", "801"}) {
        SCOPED_TRACE(code);
        AdsGame game({.remote = {{"adSearchOrder2", code + ",701"}}, .adsReady = true});
        game.panel->press();
        EXPECT_TRUE(game.watchAd());
        EXPECT_EQ(game.panel->paid, Texts{});
        EXPECT_EQ(game.reports("rw"), "RS");
    }
}

// -- start

TEST(Ads, NothingStartsBeforeTheConsentAndEachSdkOnlyOnce) {
    AdsGame game(
        {.remote = {{"adSearchOrder2", "701,501"}, {"intAdSearchOrder", "90801,91001,90601,91002"}}});
    game.forget();
    game.hear("IronSourceManager", "onRewardedVideoClosed", {""});
    game.hear("ads/unity/interstitial/mediation/UnityIntMedAdsAndroid", "onIntFailedToLoad");
    game.wait(4.9f);
    EXPECT_FALSE(VideoAdsManager::started() || InterStitialAdsManager::started());

    game.wait(3.5f);
    game.app.gameNode->loadFirstAd();
    EXPECT_FALSE(hasVideo());
    game.wait(0.7f);
    EXPECT_TRUE(hasVideo());
    EXPECT_FALSE(interstitials().isAdsAvailable());
    game.wait(1);
    EXPECT_TRUE(interstitials().isAdsAvailable());

    EXPECT_EQ(game.calls("getConsentNative").size(), 1u);
    EXPECT_EQ(game.calls(".init"),
              (Texts{"FirebaseManager.initAdmob", "ApplovinMaxAdsManager.initApplovinMax",
                     "IronSourceManager.initIronSourceAds", "UnityIntMedAdsAndroid.initUnityAds",
                     "ApplovinMaxAdsManager.initRewardedAd"}));
    Texts lists;
    for (const auto& call : HostTable::recorded())
        if (call.name.ends_with("setInstanceIds"))
            lists.push_back(game.first(call));
    EXPECT_EQ(lists, (Texts{"INT_01,INT_02", "0000601"}));
}

TEST(Ads, WhoAsksBeforeTheConsentIsAnsweredStartsNothing) {
    HostTable::setAnswers("ConsentManager", "getConsentNative", {""});
    AdsGame game({.remote = {{"RWFallbackAdType", "3"}, {"bannerAdType", "2"}, {"interstitialAdType", "1"}}});
    game.forget();
    game.panel->press();
    PromoPlayer::watchAnyAd(game);
    game.wait(6);
    game.panel->press();
    PromoPlayer::watchAnyAd(game);
    game.hear("ApplovinMaxAdsManager", "onRewardedError", {"", ""});
    game.hear("ads/applovinmax/interstitial/mediation/ApplovinMaxIntMedAdsAndroid", "onIntFailedToLoad");
    game.hear("FirebaseManager", "onRemoteFetchComplete", {true});
    game.wait(5);
    EXPECT_EQ(game.panel->paid, Texts(2, "ownadid"));
    EXPECT_EQ(game.calls("getConsentNative").size(), 1u);
    EXPECT_EQ(game.calls(".init"), Texts{});
    EXPECT_EQ(game.calls(".load"), Texts{});
}

TEST(Ads, AnOrderThatComesLateStartsBothWaterfallsAndASecondOneAsksForNothing) {
    HostTable::setAnswers("FirebaseManager", "initRemoteConfig", {""});
    AdsGame game({.remote = {{"intAdSearchOrder", "91001"}}, .adsReady = true});
    game.wait(20);
    game.hear("UnityAdsManager", "onRewardedError"); // no load was asked for
    EXPECT_FALSE(hasVideo());
    for (int fetch = 0; fetch < 2; ++fetch) {
        game.hear("FirebaseManager", "onRemoteFetchComplete", {true});
        game.step();
        EXPECT_TRUE(hasVideo() && interstitials().isAdsAvailable());
        EXPECT_EQ(game.reports("rw") + " " + game.reports("int"), "RL RL");
        EXPECT_EQ(game.calls("initApplovinMax").size() + game.calls("initUnityAds").size(), 2u);
    }
}

// -- stepping

TEST(Ads, TheRewardedWaterfallStepsBackByTwoAndRestsAtItsEnd) {
    const std::vector order{701, 702, 703, 704};
    HostTable::setAd(kVideoLoad, {"failed 0", "failed 0", "failed 0", "loaded 0", "failed 0"});
    AdsGame game({.remote = {{"adSearchOrder2", "701,702,703,704"}}, .adsReady = true});
    game.wait(1);
    EXPECT_EQ(game.asked(order, "initRewardedAd"), order);
    EXPECT_EQ(game.reports("rw"), "RRFRFRFL");

    game.forget();
    VideoAdsManager::sharedManager()->restartAdLoad();
    game.panel->press();
    game.wait(2);
    EXPECT_EQ(game.asked(order, "initRewardedAd"), (std::vector{702, 703, 704}));
    EXPECT_EQ(game.reports("rw"), "SCRRFRF") << "the last failure is not reported";

    game.forget();
    HostTable::setAd(kVideoLoad, {"loaded 0"});
    VideoAdsManager::sharedManager()->restartAdLoad();
    game.wait(1);
    EXPECT_EQ(game.asked(order, "initRewardedAd"), std::vector{703});
    EXPECT_EQ(game.reports("rw"), "RFL");
}

TEST(Ads, TheInterstitialWaterfallStepsBackByOneAndReturnsToUnityAds) {
    const std::vector order{90801, 90401, 91001, 91002};
    HostTable::setAd("ApplovinMaxIntMedAdsAndroid.load", {"failed 0"});
    HostTable::setAd("AdmobIntMedAdsAndroid.load", {"failed 0", "loaded 0"});
    HostTable::setAd("UnityIntMedAdsAndroid.load", {"", "loaded 0", ""});
    AdsGame game({.remote = {{"intAdSearchOrder", "90801,90401,91001,91002"}}, .adsReady = true});
    game.wait(14.5f);
    EXPECT_EQ(game.reports("int"), "RFRFR") << "Unity has not answered, and the first poll is still to come";
    game.wait(6);
    EXPECT_EQ(game.asked(order, "loadIntAds"), order);
    EXPECT_EQ(game.reports("int"), "RFRFRFRLL") << "both the answer and the poll report the load";

    game.forget();
    interstitials().showAds();
    game.wait(1);
    EXPECT_EQ(game.asked(order, "loadIntAds"), std::vector{91001});

    // An ad that can't be shown sends the search one place back and leaves `intAdCounterKey` as it was.
    game.forget();
    HostTable::setAnswers("ads/unity/interstitial/mediation/UnityIntMedAdsAndroid", "isIntAdLoaded",
                          {"true"});
    interstitials().showAds();
    game.wait(1);
    EXPECT_EQ(game.asked(order, "loadIntAds"), std::vector{90401});
    EXPECT_EQ(game.reports("int"), "SRL");
    EXPECT_EQ(Settings::getInt("intAdCounterKey"), 2);
}

TEST(Ads, FailuresBeyondTheEndOfTheOrderDoNotEndTheSearchForGood) {
    constexpr char kVideos[] = "ApplovinMaxAdsManager";
    constexpr char kInterstitials[] = "ads/applovinmax/interstitial/mediation/ApplovinMaxIntMedAdsAndroid";
    AdsGame game({.adsReady = true, .ads = {{"load", "failed 0"}}});
    game.forget();
    for (int retry = 0; retry < 4; ++retry) { // the host's classes try again by themselves
        game.hear(kVideos, "onRewardedError", {"", ""});
        game.hear(kInterstitials, "onIntFailedToLoad");
    }
    game.hear(kVideos, "onRewardedAdLoaded", {""});
    game.hear(kInterstitials, "onIntLoaded");
    EXPECT_EQ(game.calls(".load"), Texts{});
    game.hear(kVideos, "onRewardedVideoClosed", {""});
    game.hear(kInterstitials, "onIntClosed");
    EXPECT_EQ(game.calls(".load"),
              (Texts{"ApplovinMaxAdsManager.loadRewardedAd", "ApplovinMaxIntMedAdsAndroid.loadIntAds"}));
}

TEST(Ads, CodesWithoutAUnitFailAndAShorterOrderIsNotReadPastItsEnd) {
    AdsGame game({.remote = {{"adSearchOrder2", "7,510,90801,999,701"}, {"intAdSearchOrder", "701,90899"}},
                  .adsReady = true});
    EXPECT_EQ(game.reports("rw") + " " + game.reports("int"), "RFFFFL FF");

    HostTable::setRemote("adSearchOrder2", "701");
    game.hear("FirebaseManager", "onRemoteFetchComplete", {true});
    game.forget();
    game.panel->press();
    EXPECT_TRUE(game.watchAd());
    EXPECT_EQ(game.reports("rw"), "SC");
}

TEST(Ads, TheBannerIsThatOfItsSettingAndOnlyShownOnceLoaded) {
    for (const auto& [type, javaClass] :
         {std::pair{"0", ""}, {"1", ""}, {"2", "IronSourceManager"}, {"3", "ApplovinMaxAdsManager"}}) {
        SCOPED_TRACE(type);
        AdsGame game({.remote = {{"bannerAdType", type}}, .adsReady = true, .ads = {{"load", "loaded 1"}}});
        AdBanner::show();
        game.wait(1);
        AdBanner::show();
        EXPECT_EQ(game.calls("showBannerAd"),
                  Texts(*javaClass != 0, javaClass + std::string(".showBannerAd")));
        EXPECT_EQ(HostAds::isBannerShown(), *javaClass != 0);
        HostTable::setAnswers(javaClass, "isBannerAdsAvailable", {"false"}); // no next banner has loaded
        AdBanner::remove();
        EXPECT_FALSE(HostAds::isBannerShown());

        HostTable::setAnswers(javaClass, "isBannerAdsAvailable", {});
        AdBanner::show();
        HostTable::setRemote("bannerAdType", "0");
        AdBanner::remove();
        EXPECT_FALSE(HostAds::isBannerShown());
    }
}

// -- the networks' side on Linux

TEST(Ads, ThePageKeepsTheGameAwayUntilItsCrossIsTapped) {
    AdsGame game({.adsReady = true, .ads = {{"video", "completed 5, closed 5"}}});
    const Rect cross = AdPicture::crossArea();
    const auto tap = [](Vec2 place) {
        Front::touchBegan(0, place);
        Front::touchEnded(0, place);
    };
    game.panel->press();
    game.step();
    Front::setHidden(true);
    Front::setHidden(false);
    tap({cross.x - 5, cross.y});
    game.wait(1.5f);
    EXPECT_TRUE(Engine::shared().isStopped());
    EXPECT_EQ(HostAds::page()->secondsLeft, 4);

    tap({cross.x + 5, cross.y + 5});
    game.step();
    EXPECT_FALSE(Engine::shared().isStopped());
    game.wait(5);
    EXPECT_EQ(game.app.videoAdsShownCount, 0);
}

TEST(Ads, TheHostFileLeavesOutBadLinesAndTheTraceShowsNoUnit) {
    const std::string file = Files::writableFolder() + "host.txt";
    ASSERT_TRUE(Files::write(file, "remote adSearchOrder2 = 501,901\n"
                                   "remote intAdSearchOrder = 90601\n"
                                   "ad IronSourceManager.load = failed 0\n"
                                   "ad load = closed 1\n"
                                   "ad Nobody.load = failed 1\n"
                                   "ad video = closed\n"
                                   "ad video = closed -1\n"));
    testing::internal::CaptureStderr();
    HostTable::readFile(file);
    HostTable::trace(true);
    AdsGame game({.adsReady = true});
    game.wait(1);
    game.panel->press();
    game.watchAd();
    interstitials().showAds();
    const std::string log = testing::internal::GetCapturedStderr();
    for (int line = 1; line <= 7; ++line)
        EXPECT_EQ(log.find("host.txt:" + std::to_string(line)) != std::string::npos, line > 3) << line;
    for (const char* call : {"showUnityAd(...)", "showIntAd(...)", "setInstanceIds(...)"})
        EXPECT_NE(log.find(call), std::string::npos) << call;
    for (const char* secret : {"RW_01", "00000", "AdLoaded"})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

// -- tracking permission and unlock record

TEST(Ads, TrackingIsAskedForOnceAtEachListedLevelWhileItIsUndecided) {
    AdsGame game({.remote = {{"AppTrackingTransparencyPopUpLevels", "2,abc,9,7"}}, .adsReady = true});
    const struct {
        int level;
        bool isUndecided;
        const char* type;
        Texts events;
    } cases[] = {
        {2, false, "0", {}}, {3, true, "0", {}},
        {9, true, "0", {}},  {2, true, "0", {"gaeAppTrackingDirectShow"}},
        {2, true, "1", {}},  {7, true, "2", {"gaeAppTrackingCAlertShow"}},
    };
    for (const auto& c : cases) {
        game.forget();
        game.app.userInfo->level = c.level;
        HostTable::setRemote("AppTrackingTransparencyPopUpType", c.type);
        AppTrackingManager::sharedManager()->decideToShowPopUp(c.isUndecided);
        EXPECT_EQ(game.events(), c.events) << c.level;
    }
    game.wait(1);
    game.tap("Not Now");
    EXPECT_EQ(game.events().back(), "gaeAppTrackingCAlertNotAllow");
}

TEST(Ads, AnUnlockRecordAlwaysNeedsFiftyVideos) {
    const Bench bench;
    const struct {
        const char *stored, *written;
        bool isComplete;
    } cases[] = {
        {"0", "0;50;0", false},     {"12;30;1", "12;50;1", false}, {"12;30", "0;50;0", false},
        {"x;50;", "0;50;0", false}, {"50;50;0", "50;50;0", true},  {"51;50;0", "51;50;0", false},
    };
    for (const auto& c : cases) {
        Settings::setText("PurchaseUnitByAds_egg", c.stored);
        const auto record = PurchaseUnitByAds::create("egg");
        record.updateAndSetData();
        EXPECT_EQ(Settings::getText("PurchaseUnitByAds_egg"), c.written);
        EXPECT_EQ(record.isWatchCompleted(), c.isComplete) << c.stored;
    }
}
