/*
 * Leads one row of arrows along ways of different length and direction and compares places, turn
 * and size. The cases share one node on purpose: the first needs the most arrows, and the later
 * ones must manage with those.
 */
#include "ui/PathArrows.h"

#include "Stage.h"
#include "engine/nodes/Sprite.h"

using Paths = Stage;

TEST_F(Paths, EverySecondStepGetsAnArrowAndAShorterWayMakesNoNewOne) {
    // The places fit whole steps of at least 30 points: 128 gives four steps of 32, with arrows at
    // 0 and 64; 59 gives one step, 29 none.
    const struct {
        Vec2 way; // in design points
        std::vector<Vec2> places;
        float rotation;
    } cases[] = {
        {{150, 0}, {{0, 0}, {60, 0}, {120, 0}}, 180},
        {{0, -128}, {{0, 0}, {0, -64}}, 270},
        {{0, 59}, {{0, 0}}, 90},
        {{29, 0}, {}, 0},
    };
    constexpr float kUnit = 2;
    constexpr Vec2 kFrom{300, 400};
    const auto path = open(PathArrows::create(kUnit));
    for (const auto& [way, places, rotation] : cases) {
        path->lead(kFrom, kFrom + way * kUnit);
        const auto arrows = bench.all<Sprite>();
        // The loop below indexes by the expected places, so a wrong count has to stop here.
        ASSERT_EQ(arrows.size(), places.size());
        for (std::size_t i = 0; i < places.size(); ++i) {
            EXPECT_NEAR(arrows[i]->position().x, kFrom.x + places[i].x * kUnit, 0.01);
            EXPECT_NEAR(arrows[i]->position().y, kFrom.y + places[i].y * kUnit, 0.01);
            EXPECT_NEAR(arrows[i]->rotation(), rotation, 1);
            EXPECT_EQ(arrows[i]->scaledSize(), (Size{100, 100}));
        }
        EXPECT_EQ(path->children().size(), 3u);
    }
}
