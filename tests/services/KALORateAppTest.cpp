/*
 * Plays a series of mine unlocks and checks at which of them the player is asked to rate the game.
 * The answer is then passed to alertViewCallBack, and the calls to the host app show what it led
 * to. What was asked and answered earlier stays in force within a test, so the steps build on each
 * other.
 */
#include "services/KALORateApp.h"
#include "services/Services.h"

namespace {

class Rating : public Services {
protected:
    Rating() { game.remote["AnalyticsService"] = "3"; }

    // Reports these shafts as unlocked, one after the other. Returns those at which the question came.
    std::vector<int> askedAt(const std::vector<int>& shafts) {
        std::vector<int> asked;
        for (int shaft : shafts) {
            // Shafts count from one in these tests, while requestAppRate takes an index from zero.
            prompt.requestAppRate(shaft - 1);
            // Reading told() also empties it, so a question is credited to the shaft that caused
            // it and not to later ones.
            if (!told().empty())
                asked.push_back(shaft);
        }
        return asked;
    }

    KALORateApp& prompt = *KALORateApp::sharedManager();
};

} // namespace

TEST_F(Rating, AsksUntilThePlayerAgreesAndAgainAfterAnUpdate) {
    EXPECT_EQ(askedAt({2, 3, 4}), std::vector{3});
    prompt.alertViewCallBack(1, 1);
    EXPECT_EQ(told(), Texts{"sendAnalyticsEvent(gaeRateApp_NotNow|0|0|1)"});
    EXPECT_EQ(askedAt({5}), std::vector{5});
    prompt.alertViewCallBack(1, 0);
    EXPECT_EQ(told(), (Texts{"sendAnalyticsEvent(gaeRateApp_RateNow|0|0|1)", "inAppReview()"}));
    // Reloading the settings shows that the player's consent was stored and not merely remembered:
    // shafts 3 and 5, which asked before, now stay silent.
    Settings::reload();
    EXPECT_TRUE(askedAt({3, 5}).empty());

    KALORateApp::setAppRatingVersionUpdated(true);
    EXPECT_EQ(askedAt({4, 5, 3}), std::vector{5});
    // On this system version, agreeing opens the game's own popup instead of the in-app review.
    game.device["getDeviceOSVersion"] = "4.4";
    prompt.alertViewCallBack(1, 0);
    EXPECT_EQ(told(),
              (Texts{"sendAnalyticsEvent(gaeRateApp_RateNow_UpdatedVersion|0|0|1)", "showPopUpRate()"}));
}

// Shaft 3 arms the prompt at level 0 without showing it. Once the level is 1, it appears at shaft
// 5, not yet at 4.
TEST_F(Rating, AnArmedPromptWaitsForALevel) {
    game.userInfo->level = 0;
    EXPECT_TRUE(askedAt({3}).empty());
    game.userInfo->level = 1;
    game.remote["AppRatingLevelForNewUser"] = "15,30"; // so no unlock arms a new prompt
    EXPECT_EQ(askedAt({4, 5, 3}), std::vector{5});
}

// The unlock list comes down to 2, 4, 6, 8 and the other to 2. Shaft 4 is the second of the listed
// shafts, so it asks; the 3 behind the zero has no effect at shaft 6, the third.
TEST_F(Rating, ListsSkipWhatIsNoNumberAndTheOneAfterAnUpdateEndsAtZero) {
    game.remote["AppRatingOnMineUnlock"] = "x,,2,4,6,8";
    game.remote["AppRatingLevelForVersionUpdatedUser"] = "x,2,0,3";
    KALORateApp::setAppRatingVersionUpdated(true);
    EXPECT_EQ(askedAt({2, 3, 4, 6, 8}), std::vector{4});
}
