#include "engine/draw/DrawList.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <string>

namespace {

std::string names(const Node& parent) {
    std::string result;
    for (const auto& child : parent.children())
        result += child->name();
    return result;
}

std::shared_ptr<Node> named(const char* name) {
    auto node = Node::create();
    node->setName(name);
    return node;
}

void expectNear(const Rect& value, const Rect& expected) {
    EXPECT_NEAR(value.x, expected.x, 1e-3);
    EXPECT_NEAR(value.y, expected.y, 1e-3);
    EXPECT_NEAR(value.width, expected.width, 1e-3);
    EXPECT_NEAR(value.height, expected.height, 1e-3);
}

class RefusingPanel : public Node {
public:
    static std::shared_ptr<RefusingPanel> create() { return makeNode<RefusingPanel>(); }
    void removeFromParentAndCleanup(bool) override { ++asked; }
    int asked = 0;
};

class Mark : public Node {
public:
    static std::shared_ptr<Mark> create(std::string& log, const char* name, Vec2 position) {
        auto mark = makeNode<Mark>();
        mark->log = &log;
        mark->setName(name);
        mark->setPosition(position);
        mark->setContentSize({10, 10});
        return mark;
    }
    void draw(DrawList&, const Transform&) override { *log += name(); }
    std::string* log = nullptr;
};

} // namespace

TEST(Node, SiblingsLieByZThenByTimeOfAdding) {
    const auto parent = Node::create();
    for (const auto& [name, z] : {std::pair{"a", 0}, {"b", -1}, {"c", 5}, {"d", 0}, {"e", -100}, {"f", 5}})
        parent->addChild(named(name), z);
    EXPECT_EQ(names(*parent), "ebadcf");
    parent->childNamed("c")->setZ(0);
    EXPECT_EQ(names(*parent), "ebacdf");
    parent->addChild(parent->children()[2]); // added anew
    EXPECT_EQ(names(*parent), "ebcdaf");
}

TEST(Node, BoundingBoxAndSpacesFollowEveryTransform) {
    struct Case {
        const char* what;
        Vec2 anchor, scale;
        float rotation;
        Size size;
        Rect box;
    };
    // In each case the node lies at (100, 200).
    const Case cases[] = {
        {"anchor at the corner", {0, 0}, {1, 1}, 0, {40, 20}, {100, 200, 40, 20}},
        {"scaled about its middle", {0.5f, 0.5f}, {2, 1}, 0, {40, 20}, {60, 190, 80, 20}},
        {"mirrored", {0, 0}, {-1, 1}, 0, {40, 20}, {60, 200, 40, 20}},
        {"a quarter clockwise", {0, 0}, {1, 1}, 90, {40, 20}, {100, 160, 20, 40}},
        {"nothing", {0.5f, 0.5f}, {3, 3}, 45, {0, 0}, {100, 200, 0, 0}},
        {"flat", {0.5f, 0.5f}, {0, 1}, 0, {40, 20}, {100, 190, 0, 20}},
    };
    const auto parent = Node::create(), node = Node::create();
    parent->setPosition(1000, 0);
    parent->setScale(-2, 0.5f);
    parent->addChild(node);
    node->setPosition(100, 200);
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        node->setAnchor(test.anchor);
        node->setScale(test.scale.x, test.scale.y);
        node->setRotation(test.rotation);
        node->setContentSize(test.size);
        expectNear(node->boundingBox(), test.box);
        if (test.scale.x == 0)
            continue;
        const Vec2 back = parent->toNode(*node, node->toNode(*parent, {7, 9}));
        EXPECT_NEAR(back.x, 7, 1e-3);
        EXPECT_NEAR(back.y, 9, 1e-3);
    }
    EXPECT_FALSE(node->covers(node->toWindow({}))); // scaled to nothing: can't be hit
    EXPECT_TRUE((Rect{0, 0, 10, 10}).intersects({10, 5, 0, 0}));
}

TEST(Node, TheTreeNeverAsksPanelsToClose) {
    Bench bench;
    const auto panel = RefusingPanel::create();
    const auto parent = Node::create();
    bench.show(parent);
    parent->addChild(panel);
    panel->removeFromParent();
    EXPECT_TRUE(parent->hasChild(panel.get()));
    parent->removeFromParent();
    parent->removeAllChildren();
    EXPECT_FALSE(panel->parent());
    EXPECT_EQ(panel->asked, 1);
}

TEST(Node, ARemovedPanelLivesUntilTheEndOfTheFrame) {
    Bench bench;
    Weak<Node> panel = bench.show(named("panel"));
    const Weak<Node> child = panel->add(named("child"));
    std::string seen;
    child->once("close", 1, [&] {
        panel->removeFromParent();
        panel->removeFromParent();
        seen = panel->name() + child->name();
    });
    bench.step(1);
    EXPECT_EQ(seen, "panelchild");
    EXPECT_FALSE(panel);
    EXPECT_FALSE(child);

    const int before = Engine::shared().nodeCount();
    Weak<Node> untaken = Node::create();
    EXPECT_FALSE(untaken);
    bench.step();
    EXPECT_EQ(Engine::shared().nodeCount(), before);
}

TEST(Node, OnlyWhatCanBeSeenIsDrawn) {
    Bench bench;
    std::string log;
    const auto drawn = [&] {
        log.clear();
        bench.step();
        return log;
    };
    const auto far = bench.show(Node::create());
    far->setPosition(0, -5000);
    far->add(Mark::create(log, "a", {}));
    const auto deep = far->add(Node::create())->add(Mark::create(log, "b", {}));
    const auto parent = bench.show(Mark::create(log, "p", {20, 20}));
    parent->add(Mark::create(log, "-", {}), -1);
    parent->add(Mark::create(log, "+", {}));
    EXPECT_EQ(drawn(), "-p+");
    deep->setPosition(0, 5100); // now the same subtree reaches into the window
    EXPECT_EQ(drawn(), "b-p+");
    deep->setPosition(0, -10);
    EXPECT_EQ(drawn(), "-p+");
    far->setVisible(false);
    far->setPosition(0, 0);
    deep->setPosition(700, 0);
    EXPECT_EQ(drawn(), "-p+");
    deep->setPosition(600, 0);
    far->setVisible(true);
    EXPECT_EQ(drawn(), "ab-p+");
    deep->parent()->setScale(0.5f);
    deep->setPosition(1290, 0);
    EXPECT_EQ(drawn(), "a-p+");
    deep->setContentSize({40, 40});
    deep->setAnchor({1, 0});
    EXPECT_EQ(drawn(), "ab-p+");
}
