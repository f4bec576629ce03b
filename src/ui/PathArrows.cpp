#include "ui/PathArrows.h"

#include "core/Folders.h"
#include "ui/BouncingArrow.h"

#include <cmath>
#include <numbers>

namespace {

// In design points. Every second step of the way gets an arrow.
constexpr float kStep = 30;
constexpr Size kArrowSize{50, 50};

// The picture points left, and nodes turn clockwise.
float rotationFor(Vec2 way) {
    return 180 - std::trunc(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

} // namespace

bool PathArrows::init(float scale) {
    unit = scale;
    return true;
}

void PathArrows::lead(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const int steps = static_cast<int>(std::hypot(way.x, way.y) / (kStep * unit));
    while (2 * std::ssize(arrows) < steps)
        addArrow();
    const float rotation = rotationFor(way);
    for (int step = 0; Node * arrow : arrows) {
        arrow->setVisible(step < steps);
        if (step < steps) {
            arrow->setPosition(from + way * (static_cast<float>(step) / static_cast<float>(steps)));
            arrow->setRotation(rotation);
        }
        step += 2;
    }
}

void PathArrows::addArrow() {
    const auto arrow = Sprite::create();
    arrow->setPicture(Folders::kImagesIdleHabitat + "path-arrow.png");
    arrow->setName("pathArrow");
    arrow->setContentSize(kArrowSize);
    arrow->setScale(unit);
    arrow->setColor(color());
    arrows.push_back(add(arrow));
}

void PathArrows::blink() {
    stopActions();
    run(BouncingArrow::flash());
}

void PathArrows::setColor(Color value) {
    Node::setColor(value);
    for (Node* arrow : arrows)
        arrow->setColor(value);
}
