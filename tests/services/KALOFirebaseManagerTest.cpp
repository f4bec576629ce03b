/*
 * Drives the Firebase manager as the host app does, with calls from another thread, and checks
 * which calls go back to the host, which ad orders are loaded and which rewards are paid. Rewards
 * and ad orders that arrive before the main scene wait for it, so most tests call `showMainScene`
 * first and the others check the waiting itself. Rewards show in the gems and in the stored reward
 * queue.
 */
#include "services/KALOFirebaseManager.h"
#include "core/PlayQueue.h"
#include "data/News.h"
#include "data/ProductData.h"
#include "data/RewardQueue.h"
#include "engine/system/HostCallback.h"
#include "services/Services.h"

namespace {

class Firebase : public Services {
protected:
    // Calls from another thread, as the host app does, and runs the frame in which the call takes effect.
    void report(const std::string& method, const HostBridge::Arguments& arguments,
                const std::string& type = "FirebaseManager") {
        // The join ends the call before the frame is run, and keeps the captured references alive
        // for as long as the thread uses them.
        std::thread([&] { EXPECT_TRUE(HostCallback::call(type, method, arguments)); }).join();
        bench.step();
    }
    void showMainScene() {
        manager.onFirebaseMessagingRewardCollected();
        PlayQueue::open();
        bench.step();
    }

    KALOFirebaseManager& manager = *KALOFirebaseManager::sharedManager();
};

// Copies the order at the moment of the news, so that the test sees what a listener finds then and
// how often it is told.
struct Ads : Tracked, AdListener {
    void searchOrdersLoaded() override {
        orders.push_back(KALOFirebaseManager::sharedManager()->adSearchOrder);
    }
    std::vector<std::vector<int>> orders;
};

} // namespace

// An empty setting sends the event both ways, 1 and 2 choose one of them, and other numbers
// neither. The third call is made in every case. An empty argument keeps its place between the
// bars.
TEST_F(Firebase, ARemoteSettingChoosesWhereEventsGo) {
    const std::string firebase = "logAnalyticEvent(gaeTap||b|7)",
                      google = "sendGoogleAnalyticsEvent(gaeTap||b|7)",
                      always = "sendAnalyticsEvent(gaeTap||b|7)";
    const std::pair<const char*, Texts> cases[] = {{"", {firebase, google, always}},
                                                   {"1", {firebase, always}},
                                                   {"2", {google, always}},
                                                   {"3", {always}},
                                                   {"-1", {always}}};
    for (const auto& [service, calls] : cases) {
        game.remote["AnalyticsService"] = service;
        manager.sendAnalyticsEvent("gaeTap", "", "b", 7);
        EXPECT_EQ(told(), calls) << service;
    }
}

TEST_F(Firebase, EachFetchReplacesTheOrdersAndAddsTheirKinds) {
    const auto ads = std::make_shared<Ads>();
    News<AdListener>::listen(ads);
    game.remote = {
        {"adSearchOrder2", "701,201,701"}, {"intAdSearchOrder", "90401,5"}, {"isTenjinEnabled", "2"}};
    report("onRemoteFetchComplete", {true});
    // The fetch has arrived, but its orders are loaded only with the main scene.
    EXPECT_TRUE(manager.adSearchOrder.empty());
    showMainScene();
    EXPECT_EQ(told(), Texts{});

    game.remote = {{"adSearchOrder2", "101,50"}, {"isTenjinEnabled", "1"}};
    // The flag of the report makes no difference here: the orders are loaded after true and after
    // false.
    report("onRemoteFetchComplete", {false});
    EXPECT_EQ(ads->orders, (std::vector<std::vector<int>>{{701, 201, 701}, {101, 50}}));
    EXPECT_EQ(manager.adsTypes, (std::vector{VideoAdsType{7}, VideoAdsType{1}, VideoAdsType{3}}));
    // The second fetch names no such order, so this is the default and nothing of "90401,5" is
    // left. The kinds below do keep those of the first fetch, which makes three of them for an
    // order of one.
    EXPECT_EQ(manager.intAdSearchOrder, std::vector{90801});
    EXPECT_EQ(manager.intAdsTypes,
              (std::vector{InterstitialAdsType{4}, InterstitialAdsType{0}, InterstitialAdsType{8}}));
    EXPECT_EQ(told(), Texts{"initTenjin(" + std::string(32, '0') + ")"});
}

// The amount may be 1 to 9999, and 10000 already gives nothing. Of two amounts the first counts, a
// repeated type pays no second time, and " 7x" is read as 7. The type must match in upper and
// lower case.
TEST_F(Firebase, AnInAppMessageGivesGemsOnlyWhenItIsInOrder) {
    showMainScene();
    const std::pair<const char*, int> cases[] = {
        {"type=rewardgems&rewardamount=50", 50},
        {"rewardamount=9999&type=other&type=rewardgems&type=rewardgems&rewardamount=1", 9999},
        {"&&rewardamount&type=rewardgems&=&rewardamount= 7x=3", 7},
        {"type=rewardgems", 0},
        {"type=rewardgems&rewardamount=10000", 0},
        {"type=rewardgems&rewardamount=-5", 0},
        {"type=rewardgems&rewardamount=many", 0},
        {"type=RewardGems&rewardamount=5", 0},
        {"", 0},
    };
    for (const auto& [payload, given] : cases) {
        const int before = gems();
        report("onFirebaseInAppMessagingParamsReceived", {payload});
        EXPECT_EQ(gems() - before, given) << payload;
    }
}

// The rows build on each other, because the queue lasts from one to the next: 2866 can be refused
// as waiting only after the row that queues it. An amount out of range, or a product that is
// owned, unknown or waiting, turns into 25 gems. A valid amount goes before the product.
TEST_F(Firebase, APushRewardIsPaidOnce) {
    ASSERT_TRUE(ProductData::createProductInDatabase(2867, false, 1, "0", false));
    showMainScene();
    const std::tuple<const char*, int, const char*> cases[] = {
        {"firebase=reward&gem=40", 40, ""},
        {"firebase=reward", 25, ""},
        {"firebase=reward&gem=10000&x", 25, ""},
        {"firebase=reward&dragon=2866&gem=30", 30, ""},
        {"firebase=reward&dragon=2867", 25, ""}, // owned
        {"firebase=reward&dragon=7", 25, ""},    // unknown
        {"derudi=2866&firebase=reward", 0, "-2,2866"},
        {"firebase=reward&dragon=2866", 25, "-2,2866"}, // waits already
        {"gem=40", 0, "-2,2866"},
    };
    for (const auto& [payload, given, queue] : cases) {
        const int before = gems();
        report("onFirebaseMessagingParamsReceived", {payload});
        // Both calls lie between the two readings of the gems, so a reward paid by each of them
        // would show double, 80 for 40.
        manager.onFirebaseMessagingRewardCollected();
        EXPECT_EQ(gems() - before, given) << payload;
        EXPECT_EQ(Settings::getText(RewardQueue::kSettingsKey), queue) << payload;
    }
}

// The push message accounts for 3 gems and the in-app message for 10. The 25 gems and the queued
// product are what the three clicks bring, so no report may replace one that waits already.
TEST_F(Firebase, EveryRewardFromBeforeTheMainSceneWaitsForIt) {
    report("onNotificationClicked", {684632}, "GameActivity");
    report("onNotificationClicked", {684637}, "GameActivity");
    report("onNotificationClicked", {684638}, "GameActivity");
    report("onFirebaseMessagingParamsReceived", {"firebase=reward&gem=3"});
    report("onFirebaseInAppMessagingParamsReceived", {"type=rewardgems&rewardamount=10"});
    // Still the gems from the start: nothing is paid before the main scene.
    EXPECT_EQ(gems(), 24);
    showMainScene();
    EXPECT_EQ(gems(), 24 + 25 + 3 + 10);
    EXPECT_EQ(Settings::getText(RewardQueue::kSettingsKey), "-2,2866");
}
