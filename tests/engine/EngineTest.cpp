#include "engine/Action.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

TEST(Engine, WhatACallbackStartsMovesInTheNextFrame) {
    Bench bench;
    const auto node = bench.show(Node::create());
    node->once("start", 1, [node] { node->run(act::moveBy(1, {60, 0})); });
    bench.run(1);
    EXPECT_EQ(node->position(), Vec2{});
    bench.step();
    EXPECT_NEAR(node->position().x, 1, 1e-4);
}
