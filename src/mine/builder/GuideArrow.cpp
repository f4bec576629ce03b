#include "mine/builder/GuideArrow.h"

#include "core/Folders.h"
#include "engine/nodes/ScrollView.h"
#include "mine/ControlNode.h"
#include "mine/MineParts.h"
#include "mine/builder/BuilderCircle.h"
#include "ui/BouncingArrow.h"

namespace {

constexpr int kZ = 10'001; // one above the builder's

} // namespace

Weak<GuideArrow> GuideArrow::addFor(Node& thing, Vec2 tip, const std::shared_ptr<Node>& pointer) {
    const auto arrow =
        ControlNode::sharedManager()->scrollView->add(makeNode<GuideArrow>(thing, tip, pointer), kZ);
    arrow->follow();
    return arrow;
}

void GuideArrow::keepOn(Weak<GuideArrow>& arrow, BuilderCircle& circle, const Bounce& bounce) {
    if (isUp(arrow) && arrow->thing == &circle)
        return;
    MineParts::remove(arrow);
    const auto pointer = BouncingArrow::create(Folders::kImagesIdleGame + "tutorial-arrow-2.png",
                                               BouncingArrow::Pointing::Down);
    pointer->pointAt({}, bounce.scale, bounce.swing);
    arrow = addFor(circle, bounce.tip, pointer);
}

bool GuideArrow::init(Node& target, Vec2 point, const std::shared_ptr<Node>& pointer) {
    thing = &target;
    tip = point;
    add(pointer);
    eachFrame("follow", [this] { follow(); });
    return true;
}

void GuideArrow::follow() {
    if (!thing)
        return removeFromParent();
    const Transform inColumn = parent()->windowTransform().inverse() * thing->windowTransform();
    setPosition(inColumn.apply(tip));
    setScale(inColumn.a, inColumn.d);
}
