#include "engine/nodes/Particles.h"
#include "engine/draw/Texture.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

TEST(Particles, ABurstLastsAndEnds) {
    struct Case {
        const char* what;
        float rate, duration, life;
        float moment;
        int alive;
    };
    for (auto [what, rate, duration, life, moment, alive] :
         {Case{"without a rate all within 0.1", 0, 1, 1.5f, 0.1f, 30},
          Case{"with a rate bit by bit", 20, 1, 5, 0.5f, 10},
          Case{"never more than the total", 100, 5, 5, 2, 30},
          Case{"dead after its life", 0, 0.1f, 0.5f, 0.65f, 0}}) {
        Bench bench;
        bench.writePicture("star.png", 4, 4);
        ParticleStyle style;
        style.picture = "star.png";
        style.total = 30;
        style.rate = rate;
        style.duration = duration;
        style.life = life;
        style.removeWhenFinished = true;
        const auto node = bench.show(Particles::create(style));
        bench.run(moment);
        EXPECT_EQ(node ? node->aliveCount() : 0, alive) << what;
        bench.run(duration + life + 0.1f);
        EXPECT_FALSE(node) << what;
    }
}

TEST(Particles, WhatFliesStaysWhenTheNodeMoves) {
    Bench bench;
    bench.writePicture("star.png", 4, 4);
    ParticleStyle style;
    style.picture = "star.png";
    style.total = 1;
    const auto node = bench.show(Particles::create(style));
    node->setScale(3);
    node->setPosition(100, 100);
    bench.run(0.2f);
    node->setPosition(300, 50);
    bench.step();
    const DrawStep& step = Engine::shared().drawList().steps.back();
    EXPECT_NEAR(step.corners[0].place.x, 94, 0.01);
    EXPECT_NEAR(step.corners[2].place.y, 106, 0.01);
}
