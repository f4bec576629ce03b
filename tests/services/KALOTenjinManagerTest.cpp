/*
 * Counts ad impressions into a conversion value and checks its growth, its cap, its storage and
 * the time window in which it is handed over. The value accumulates over all calls of afterAds
 * within a test, so expected numbers depend on every ad before them.
 */
#include "services/KALOTenjinManager.h"
#include "services/Services.h"

namespace {

class Attribution : public Services {
protected:
    float afterAds(int count) {
        for (int i = 0; i < count; ++i)
            manager.incrementConversionValueForImpression();
        return manager.conversionValue;
    }
    static int handedOver() { return Settings::getInt("LastSentConversionValue"); }

    KALOTenjinManager& manager = *KALOTenjinManager::sharedManager();
};

} // namespace

TEST_F(Attribution, GrowsEverMoreSlowlyAndSurvivesARestartExactly) {
    // An ad adds 1 up to 20, then 1/2 up to 25, and the step halves again at every further 5. From
    // 60 on it is 1/512, so 1535 ads end one step short of 63. Steps that are powers of two add up
    // exactly in a float, which allows comparing with EXPECT_EQ.
    const std::pair<int, float> steps[] = {
        {20, 20},  {10, 25},  {20, 30},  {40, 35},   {80, 40},
        {160, 45}, {320, 50}, {640, 55}, {1280, 60}, {1535, 63 - 1 / 512.0f}};
    for (const auto& [ads, value] : steps)
        EXPECT_EQ(afterAds(ads), value);
    Settings::flush();
    Settings::reload();
    manager.init();
    EXPECT_EQ(manager.conversionValue, 63 - 1 / 512.0f);
    // The first of these ads reaches 63 and the other four change nothing, as 63 is the cap.
    EXPECT_EQ(afterAds(5), 63);
}

TEST_F(Attribution, IsHandedOverOnlyInTheFirstDayAfterTheFirstAd) {
    afterAds(1);
    EXPECT_EQ(handedOver(), 0);
    // The first ad only starts the period. The four ads here raise the value to 2, 3, 4 and 5, but
    // 3 falls a second before the start and 5 a second after the end, so the last value handed
    // over stays. Both ends of the day belong to it.
    const std::pair<int, int> cases[] = {{0, 2}, {-1, 2}, {24 * 3600, 4}, {24 * 3600 + 1, 4}};
    const int installed = Clock::now();
    for (const auto& [later, value] : cases) {
        Clock::fix(installed + later);
        afterAds(1);
        EXPECT_EQ(handedOver(), value) << later;
    }
    // If the unreadable date counted as zero, second 5 would lie within the first day and the
    // value 6 would be handed over.
    Clock::fix(5);
    Settings::setText("InstallDateTime", "never");
    afterAds(1);
    EXPECT_EQ(handedOver(), 4);
}
