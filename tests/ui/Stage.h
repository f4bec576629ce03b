#pragma once

#include "support/Bench.h"
#include "support/TestGame.h"

#include <gtest/gtest.h>

// A window with a cut-out above and a strip below, and a plain HUD on its safe area. The tests add the
// pictures that they need.
class Stage : public testing::Test {
protected:
    Stage() {
        bench.setWindow({640, 960}, {0, 30, 640, 880});
        app.hud = bench.show(Node::create());
        app.hud->setPosition(0, 30);
    }

    template <class T> Weak<T> open(const std::shared_ptr<T>& node) { return app.hud->add(node); }

    TestGame app;
    Bench bench;
};
