/*
 * Plays the promotion of sibling games from end to end: loading their lists, the own ad, the quit
 * dialog and the free gems panel. PromoGame starts a whole game; the tests tap and wait like a
 * player, then compare what reached the screen, the host app, the sound system, the web and the
 * settings. HostTable and Audio keep adding to their records until forget() restarts them, so a
 * count covers the time since then. Random::script has to come before the action whose draws it
 * fixes.
 */
#include "ads/promo/AdsManager.h"
#include "ads/promo/PromoTableView.h"
#include "ads/promo/QuitPromoPanel.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Skeleton.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "engine/video/VideoView.h"
#include "host/ads/HostAds.h"
#include "mine/hud/GameHud.h"
#include "services/KALOAppInfo.h"
#include "services/ResourceEventsManager.h"
#include "support/MainScreen.h"
#include "support/PromoPlayer.h"
#include "ui/Counters.h"

#include <filesystem>

namespace {

using namespace MainScreen;
using namespace PromoPlayer;
using Texts = std::vector<std::string>;
using Records = std::map<std::string, std::string>;

// kGlen is the package that the own ad shows at index 0; kFerry belongs to the one quit dialog
// card that has a picture.
constexpr char kGlen[] = "com.ozu.emberglen", kFerry[] = "com.ludobrite.lanternferry";
// One counter for two kinds of opening: the own ad raises it, and so does the quit dialog.
constexpr char kOpenings[] = "crossPromoAdCounterKey";

// Stands in for whoever asked for the ad. Rewards are added up rather than noted as a flag, so a
// second payment for one ad would show as a wrong sum.
struct Asker : Tracked, ConditionalVideoAdsDelegate {
    void provideContentForConditionalAd(const std::string&) override { paid += RewardedVideo::takeReward(); }
    int paid = 0;
};

// No network ever has an ad, unless the setup has `adsReady`.
struct PromoGame : WholeGame {
    // Recording restarts once the base class is built, so sounds and host calls made during its
    // construction do not disturb the counts in the tests.
    explicit PromoGame(GameSetup setup = {}) : WholeGame(reporting(setup)) { forget(); }

    // Static and working on its own copy, because it runs before the WholeGame base exists and has
    // to finish the setup that the base is built from.
    static GameSetup reporting(GameSetup setup) {
        setup.settings["deviceUuid"] = "test";
        if (!setup.adsReady)
            setup.ads["consent"] = "";
        return setup;
    }

    void forget() {
        HostTable::record(true);
        Audio::record(true);
    }

    // Fills both lists of sibling games with these records.
    void promote(const Records& records) {
        // The map hands out its keys in text order, so "10" is written before "2". One list text
        // serves both the kaload and the kaloadReward entry.
        std::string list = "<dict>";
        for (const auto& [key, text] : records)
            list += "<key>" + key + "</key><string>" + text + "</string>";
        list += "</dict>";
        const std::string title = Files::assetFolder();
        std::filesystem::create_directories(otherAssets.path + "/Replace/Plist");
        // A failed ASSERT leaves just this method, not the calling test, which would go on with
        // the lists it had before.
        ASSERT_TRUE(Files::write(otherAssets.path + "/Replace/Plist/online-config.plist",
                                 "<plist><dict><key>kaload</key>" + list + "<key>kaloadReward</key>" + list +
                                     "</dict></plist>"));
        // The other folder is in force while AdsManager sets itself up. The title's own folder
        // returns right after, because the ads opened later look up their files there.
        Files::setAssetFolder(otherAssets.path);
        AdsManager::init();
        AdsManager::sharedManager();
        Files::setAssetFolder(title);
    }

    // Opens the ad for the first sibling.
    Weak<OwnAdPanel> openOwnAd() {
        // The index is set by hand so that no random pick decides which game is shown. The result
        // is weak: it is null when no ad opened, and it turns null once the panel is gone, which
        // tests use as proof of its end.
        AdsManager::sharedManager()->currentCrossPromoIndex = 0;
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(asker, "Here");
        const auto ads = all<OwnAdPanel>();
        return ads.empty() ? nullptr : ads[0];
    }

    static void answer(const char* method, const char* value) {
        HostTable::setAnswers("ApplicationManager", method, {value});
    }

    // The first argument of each recorded call to the host app whose method ends with `name`, if the argument
    // begins with `stem`.
    static Texts told(const std::string& name, const std::string& stem = "") {
        // The name is compared first, so the arguments of other calls are not touched; at() and
        // std::get would throw for a call without a leading text.
        Texts texts;
        for (const auto& call : HostTable::recorded())
            if (call.name.ends_with(name) && std::get<std::string>(call.arguments.at(0)).starts_with(stem))
                texts.push_back(std::get<std::string>(call.arguments[0]));
        return texts;
    }
    static Texts events(const std::string& stem) { return told("logAnalyticEvent", stem); }
    static long heard(const std::string& sound) { return std::ranges::count(Audio::recorded(), sound); }

    // The reported stages in their order: A start, I install, S store, G game, C complete.
    std::string funnel() const {
        // Requests are read in the order sent, and one request adds a letter for each stage it
        // marks with 1. Those without an ad_start field are passed over, as they do not report a
        // stage. Opening an ad and finishing it gives "AC".
        std::string letters;
        for (const std::string& request : web.requests())
            for (const auto& [flag, letter] : {std::pair{"ad_start=1", 'A'},
                                               {"install_clicked=1", 'I'},
                                               {"store_open=1", 'S'},
                                               {"game_open=1", 'G'},
                                               {"adshow_complete=1", 'C'}})
                if (request.find(flag) != std::string::npos && request.find("ad_start=") != std::string::npos)
                    letters += letter;
        return letters;
    }

    const std::shared_ptr<Asker> asker = std::make_shared<Asker>();
    TemporaryFolder otherAssets;
};

std::string record(const std::string& package, const std::string& weight) {
    // The package is the second field and the weight the seventh: record("two", "1") gives
    // "Name,two,missing.png,0,missing,3,1".
    return "Name," + package + ",missing.png,0,missing,3," + weight;
}

Texts packages(const std::vector<PromoRecord>& records) {
    Texts ids;
    for (const PromoRecord& entry : records)
        ids.push_back(entry.packageId);
    return ids;
}

TEST(Siblings, AreOrderedByTheirKeysAsTextsWithoutTheOwnTitleAndBadRecords) {
    PromoGame game;
    // As texts the keys run "1", "10", "2", hence one, ten, two. The own package, the empty one
    // and the record with a name alone drop out of both lists. A negative, unreadable or absent
    // weight keeps a record out of the reward list but not out of adsList.
    game.promote({{"2", record("two", "1")},
                  {"10", record("ten", "0.5")},
                  {"1", record("one", "7")},
                  {"3", record(game.app.packageId, "1")},
                  {"4", record("negative", "-1")},
                  {"5", record("unweighed", "many")},
                  {"6", "Name,short"},
                  {"7", "Name"},
                  {"8", record("", "1")}});
    const AdsManager& siblings = *AdsManager::sharedManager();
    EXPECT_EQ(packages(siblings.rewardAdsList), (Texts{"one", "ten", "two"}));
    EXPECT_TRUE(std::ranges::is_permutation(packages(siblings.adsList),
                                            Texts{"one", "ten", "two", "negative", "unweighed", "short"}));
    EXPECT_EQ(std::ranges::find(siblings.adsList, "short", &PromoRecord::packageId)->loadingImage,
              "adloding-default");
}

TEST(Siblings, ThePickDrawsTwiceAndARecordWinsAtEquality) {
    // Equality lets even a weight of zero win: {0, 0, 5} gives index 0 for the draws 5 and 0, but
    // index 2 for 1 and 0. The weights 1 and 0x7FFFFFFF add up to more than a 32-bit int holds,
    // and an empty list still has to give 0.
    const struct {
        std::vector<int> weights;
        std::uint32_t first, second;
        int picked;
    } cases[] = {
        {{3, 1}, 3, 0, 0},    {{3, 1}, 3, 4, 1}, {{3, 1}, 0xFFFFFFFF, 9, 1}, {{0, 0, 5}, 5, 0, 0},
        {{0, 0, 5}, 1, 0, 2}, {{0, 0}, 1, 1, 0}, {{1, 0x7FFFFFFF}, 9, 9, 0}, {{}, 1, 1, 0},
    };
    for (const auto& c : cases) {
        AdsManager siblings;
        for (const int weight : c.weights)
            siblings.rewardAdsList.push_back({.weight = weight});
        Random::script({c.first, c.second});
        EXPECT_EQ(siblings.getCurrentCrossPromoIndex(), c.picked) << &c - cases;
    }
}

TEST(OwnAd, HoldsThePlayerForElevenTicksAndItsCrossPaysOnce) {
    PromoGame game;
    const auto ad = game.openOwnAd();
    ASSERT_TRUE(ad && game.label("10") && game.label("Ember Glen"));
    EXPECT_EQ(Audio::recorded(), (Texts{"pause music", "effect Replace/Sound/Ad/ember-hamlet.mp3"}));
    EXPECT_EQ(game.events("gView"), Texts{"gView_OwnAdOn_MZK_ozuemberglen"});

    // The label starts at 10, so ten waits bring it to 0. At each step the back key, a tap on the
    // place of the cross and removeFromParent() must all leave the ad on top.
    for (int tick = 9; tick >= 0; --tick) {
        game.wait(1);
        EXPECT_TRUE(game.label(std::to_string(tick)));
        game.back();
        game.tap(Vec2{590, 920});
        ad->removeFromParent();
        ASSERT_EQ(game.all<StorePanel>().back(), ad);
    }
    EXPECT_TRUE(game.all<VideoView>().at(0)->isPending("video")) << "the logo has followed the film";
    // The eleventh tick takes the 0 away, and from here on the ad can be closed.
    game.wait(1);
    EXPECT_FALSE(game.label("0"));

    // Closing draws the next sibling, so the numbers are laid out before the tap; they lead to
    // index 2 below.
    Random::script({60, 0});
    game.tap(Vec2{590, 920});
    // A second attempt to close straight after the tap. The reward comes within the next half
    // second, and paid must then be 1, not 2.
    ad->removeFromParent();
    EXPECT_EQ(game.asker->paid, 0);
    game.wait(0.5f);
    EXPECT_EQ(game.asker->paid, 1);
    EXPECT_EQ(game.funnel(), "AC");
    EXPECT_NE(game.web.requests().back().find("&c1=com.ozu.emberglen&c2=CrossPromo&c3=4&"), std::string::npos)
        << game.web.requests().back();
    EXPECT_EQ(game.heard("stop effect") + game.heard("resume music"), 2);
    EXPECT_EQ(Settings::getInt(kOpenings), 1);
    EXPECT_EQ(AdsManager::sharedManager()->currentCrossPromoIndex, 2);
    EXPECT_FALSE(ad || game.app.ownAdVideoPlaying);
}

TEST(OwnAd, TakenAwayByItsParentItTidiesUpAndPaysNothing) {
    PromoGame game;
    const auto ad = game.openOwnAd();
    // Twelve seconds are past the countdown, so the ad could have been closed for a reward.
    // removeChild() on the parent goes round the panel's own closing: sound is still put right,
    // but nothing is paid.
    game.wait(12);
    game.app.hud->removeChild(ad);
    game.wait(0.5f);
    EXPECT_EQ(game.heard("stop effect") + game.heard("resume music"), 2);
    EXPECT_EQ(game.asker->paid, 0);
    EXPECT_FALSE(game.app.ownAdVideoPlaying || Settings::getBool("isAdWatchCompleted"));
}

TEST(OwnAd, ItsButtonLeadsToStoreOrGameAndTheAdGoesOnAfterwards) {
    // The installed run is also the offline one, which shows that starting a game needs no
    // connection, and its event says OwnAdOff instead of OwnAdOn.
    for (const bool isInstalled : {false, true}) {
        PromoGame game;
        game.answer("isGameInstalledWithPackageName", isInstalled ? "true" : "false");
        game.answer("isConnectedToInternet", isInstalled ? "false" : "true");
        game.openOwnAd();
        game.wait(3);
        game.tap(isInstalled ? "PLAY" : "INSTALL");
        // The label stood at 7 after three seconds. Twenty more behind the host's page must not
        // move it, and the music stays paused since the ad is not over.
        game.wait(20);
        ASSERT_TRUE(game.isAdShown());
        EXPECT_EQ(HostAds::page()->kind, kGlen);
        EXPECT_EQ(HostAds::page()->detail,
                  isInstalled ? "" : "com.ludobrite.emberkeep_OwnAdOn_MZK%26utm_medium%3DOwnAdOn_MZK");
        game.closeAd();
        EXPECT_TRUE(game.label("7"));
        EXPECT_EQ(game.heard("resume music"), 0);
        watchAnyAd(game);
        EXPECT_EQ(game.funnel(), isInstalled ? "AIGC" : "AISC");
        EXPECT_EQ(game.events(isInstalled ? "gOpen" : "gUrl"),
                  Texts{isInstalled ? "gOpen_OwnAdOff_MZK_ozuemberglen" : "gUrl_OwnAdOn_MZK_ozuemberglen"});
    }
}

TEST(OwnAd, ShowsStatisticsThatSpeakForTheGame) {
    // Both limits count as reached: a score of 4 with 500 installs is shown, 3.9 or 499 is not.
    // The score is cut, not rounded, so 4.59 reads 4.5. As a float 4.1 lies slightly below 4.1, so
    // careless cutting would print 4.0.
    const struct {
        float score;
        int installs;
        const char* text;
        bool isShown;
    } cases[] = {{4.1f, 500, "4.1", true},
                 {4.59f, 500, "4.5", true},
                 {4, 500, "4.0", true},
                 {3.9f, 500, "3.9", false},
                 {4.5f, 499, "4.5", false}};
    PromoGame game({.remote = {{"isInstallInfoShow", "1"}}});
    for (const auto& c : cases) {
        KALOAppInfo{.appId = kGlen, .title = "Glen", .score = c.score, .minInstalls = c.installs}
            .setMemberDataToUserDefaults();
        const auto ad = game.openOwnAd();
        EXPECT_EQ(game.label(c.text) != nullptr, c.isShown) << c.score;
        // Taken out through the parent, since the panel refuses to close itself during the
        // countdown; the next case then opens a fresh ad.
        game.app.hud->removeChild(ad);
    }
}

TEST(OwnAd, AnUnknownSiblingWithoutFilesStillEndsAndPays) {
    PromoGame game;
    game.promote({{"1", record("com.somebody.with.a.very.long.name", "1")}});
    game.openOwnAd();
    EXPECT_TRUE(game.label("Tide Fossil"));
    EXPECT_EQ(game.heard("effect Replace/Sound/Fight/fight-music-background.mp3"), 1);
    // The event drops "com." and the dots and cuts the rest to 21 letters, losing "name". The
    // store call below still gets the full package.
    EXPECT_EQ(game.events("gView"), Texts{"gView_OwnAdOn_MZK_somebodywithaverylong"});
    game.tap("INSTALL");
    EXPECT_EQ(game.told("FromPlayStoreWithPackageName"), Texts{"com.somebody.with.a.very.long.name"});
    game.closeAd();
    watchAnyAd(game);
    EXPECT_EQ(game.asker->paid, 1);
}

TEST(OwnAd, WithoutSiblingsThereIsTheNoticeAndTheQuitDialogStillAnswers) {
    PromoGame game;
    // The own title is filtered out, which leaves both lists empty. The request must then leave no
    // trace of an ad, neither flags nor paused music.
    game.promote({{"1", record(game.app.packageId, "1")}});
    EXPECT_FALSE(game.openOwnAd());
    EXPECT_TRUE(game.label("Video is not available right now."));
    EXPECT_FALSE(game.app.ownAdShown || game.app.adPlacement == "Here" || game.heard("pause music"));
    game.back();
    EXPECT_TRUE(game.all<TableCell>().empty());
    game.tap("No");
    EXPECT_FALSE(QuitPromoPanel::sharedManager());
}

TEST(QuitDialog, TheBackKeyTogglesItAndOnlyYesEndsTheGame) {
    int quits = 0;
    Device::setHost({.quit = [&] { ++quits; }});
    PromoGame game;
    // The back key opens, closes, opens and closes the dialog, so the game goes on with two
    // openings counted.
    for (const bool isOpen : {true, false, true, false}) {
        game.back();
        EXPECT_EQ(game.label("DO YOU WANT TO QUIT THIS GAME?") != nullptr, isOpen);
    }
    lookAtSiblings(game);
    EXPECT_FALSE(QuitPromoPanel::sharedManager());
    EXPECT_EQ(quits, 0);

    game.back();
    game.tap("Yes");
    EXPECT_EQ(quits, 1);
    Settings::reload();
    EXPECT_EQ(Settings::getInt(kOpenings), 4);
    EXPECT_EQ(game.funnel(), "AAAISA");
    EXPECT_EQ(game.events("gaeExitNo").size() + game.events("gaeExitYes").size(), 2u);
}

TEST(QuitDialog, EachRowHasItsOwnOrderAndEachCardLeadsToTheGameItShows) {
    PromoGame game({.window = {640, 1140}});
    const Texts upper = packages(AdsManager::sharedManager()->adsList);
    ASSERT_EQ(upper.size(), 4u);
    Random::script({0, 0, 0}); // the lower row begins with the second game
    game.back();
    // The upper order turned by one place.
    const Texts lower{upper[1], upper[2], upper[3], upper[0]};

    for (const auto& [table, order] :
         {std::pair{game.all<TableView>().at(0), upper}, std::pair{game.all<TableView>().at(1), lower}}) {
        // Host calls are forgotten before each row, so that told() below returns the four packages
        // of this row alone.
        game.forget();
        const float y = table->toWindow({0, 160}).y;
        game.drag({500, y}, {200, y});
        game.wait(2);
        EXPECT_LT(table->offset().x, -200);
        for (int index = 0; index < 4; ++index) {
            // A card has to be scrolled into view before it is fetched and tapped.
            table->showCell(index);
            const Node& cell = *table->cellAtIndex(index);
            EXPECT_EQ(dynamic_cast<Sprite*>(cell.children().at(0).get()) != nullptr, order[index] == kFerry)
                << "only the game without a logo has a picture";
            game.tap(cell);
            game.closeAd();
        }
        EXPECT_EQ(game.told("FromPlayStoreWithPackageName"), order);
    }
}

TEST(FreeGems, EveryKindOfAdPaysAndTheCreatureCanBeBought) {
    PromoGame game({.saveSql = openShafts(1) + wallets("0", 0), .adsReady = true});
    game.app.placementItemIndex = MineBooks::kFirstShaftIndex;
    GameHud::loadStorePanel(PanelId::kCreatureMarket);
    tapButton(game, "btnBuy");
    ASSERT_TRUE(game.label("Free Gems") && game.label("8"));
    game.tap(*game.label("By Watching Ad")->parent());
    // Closing the ad without watching it to the end must leave the wallet at 0.
    game.closeAd();
    EXPECT_EQ(gems(), "0");
    EXPECT_EQ(game.events("gaeIdle_RWAdShow"), Texts{"gaeIdle_RWAdShow_IdleBuyProduct_AdViewPanel"});

    // A video and an interstitial are still loaded.
    HostTable::setAd("load", {"failed 0"});
    for (const char* expected : {"8", "16", "24"}) {
        game.tap(Vec2{320, 480});
        ASSERT_TRUE(watchAnyAd(game));
        EXPECT_EQ(gems(), expected);
    }
    // The bar gets time to catch up with the wallet before its label is read.
    game.wait(3);
    EXPECT_EQ(game.all<ResourceBar>().back()->amountLabel->text(), "24");
    EXPECT_EQ(game.events("gaeIdle_AllRwAdWatchCompleted").size(), 2u);
    EXPECT_EQ(game.events("gaeIdle_OwnAdWatchCompleted").size(), 1u);
    const auto& book = ResourceEventsManager::getInstance()->gems.entries();
    EXPECT_TRUE(std::ranges::any_of(book, [](const auto& entry) {
        return entry.first.find("VideoAdReward") != std::string::npos && entry.second == "24";
    }));

    tapCross<AdViewPanel>(game);
    tapButton(game, "btnBuy");
    EXPECT_EQ(gems(), std::to_string(24 - creaturePrice(2808)));
}

TEST(FreeGems, TheAmountIsFixedAtTheOpeningAndANewPanelGetsNoOldReward) {
    PromoGame game({.saveSql = wallets("0", 0), .adsReady = true});
    game.answer("isConnectedToInternet", "false");
    GameHud::loadStorePanel(PanelId::kFreeGems);
    // The connection returns after the panel has opened, so a panel that worked out its amount at
    // payment would pay by the new answer.
    game.answer("isConnectedToInternet", "true");
    EXPECT_TRUE(earnFreeGems(game, 2));
    EXPECT_EQ(gems(), "8");

    GameHud::loadStorePanel(PanelId::kFreeGems);
    game.run(0.5f);
    game.tap(Vec2{320, 480});
    game.all<AdViewPanel>().back()->removeFromParent(); // before the ad has come
    GameHud::loadStorePanel(PanelId::kFreeGems);
    // The ad was asked for by the panel just removed. Its reward must not go to the panel that now
    // stands in its place, so the wallet stays at 8.
    EXPECT_TRUE(game.watchAd());
    EXPECT_EQ(gems(), "8");
}

} // namespace
