/*
 * Sends icons flying to a point of the window and counts how often the delegate hears of the end.
 * The flight runs only while it is in the scene, removes itself after landing and then tells the
 * delegate once; removal before that, or a delegate that has died, must leave things silent.
 */
#include "ui/ResourceFlyAnimation.h"

#include "Stage.h"
#include "engine/nodes/Sprite.h"

namespace {

struct Waiter : Tracked, ResourceFlyDelegate {
    void removeAfterAnimation() override { ++calls; }
    int calls = 0;
};

using Flights = Stage;

} // namespace

TEST_F(Flights, LandOnAPointOfTheWindowAndEndOnceAlsoWithoutAPicture) {
    constexpr Vec2 kCounter{500, 900};
    const auto waiter = std::make_shared<Waiter>();
    auto made = ResourceFlyAnimation::create(1, 25, {100, 100}, kCounter);
    made->delegate = waiter;
    bench.run(3); // not in the scene yet
    // Handing over the only strong pointer leaves the scene as owner, so the weak one can show
    // that the flight has gone.
    const auto flight = open(std::exchange(made, nullptr));
    bench.run(2.15f);
    ASSERT_TRUE(flight);
    EXPECT_EQ(flight->children().size(), 10u);
    for (const auto& icon : flight->children()) {
        EXPECT_NEAR(icon->toWindow({}).x, kCounter.x, 0.1);
        EXPECT_NEAR(icon->toWindow({}).y, kCounter.y, 0.1);
    }
    EXPECT_EQ(waiter->calls, 0);
    bench.run(0.15f);
    EXPECT_FALSE(flight);
    EXPECT_EQ(waiter->calls, 1);
}

TEST_F(Flights, CallNobodyWhenTheyOrTheirWaiterAreGone) {
    auto waiter = std::make_shared<Waiter>();
    const auto removed = open(ResourceFlyAnimation::create(1, 10, {}, {}));
    removed->delegate = waiter;
    const auto alone = open(ResourceFlyAnimation::create(1, 0, {}, {}));
    // Nothing else owns this waiter while the flight runs on to its end.
    alone->delegate = std::make_shared<Waiter>();
    const auto claim = open(ResourceClaimAnimation::create(1001, 10, {}, {}));
    bench.run(1.4f);
    EXPECT_TRUE(claim);
    removed->removeFromParent();
    bench.run(0.2f);
    EXPECT_FALSE(claim);
    bench.run(1);
    EXPECT_FALSE(alone);
    EXPECT_EQ(waiter->calls, 0);
}
