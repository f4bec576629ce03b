#include "mine/builder/VirtualJoystick.h"

#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

float lengthOf(Vec2 way) {
    return std::hypot(way.x, way.y);
}

float angleOf(Vec2 way) {
    const float angle = std::atan2(way.y, way.x);
    return angle < 0 ? angle + kFullTurn : angle;
}

} // namespace

std::shared_ptr<VirtualJoystick> VirtualJoystick::create(const Rect& rect) {
    auto joystick = makeNode<VirtualJoystick>();
    return joystick->initWithRect(rect) ? joystick : nullptr;
}

bool VirtualJoystick::initWithRect(const Rect& rect) {
    joystickRadius = rect.width / 2;
    setPosition(rect.x, rect.y);
    listenTouches({
        .began = [this](const Touch& touch) { return onTouchBegan(touch); },
        .moved = [this](const Touch& touch) { onTouchMoved(touch); },
        .ended = [this](const Touch& touch) { onTouchEnded(touch); },
        .cancelled = [this](const Touch& touch) { onTouchEnded(touch); },
        .swallows = false,
    });
    return true;
}

float VirtualJoystick::getDegrees() const {
    return angleOf(stickPosition) / kFullTurn * 360;
}

void VirtualJoystick::spendTap(const Touch& touch) {
    if (isHeldBy(touch))
        hold->isTapSpent = true;
}

void VirtualJoystick::letGo() {
    hold.reset();
    stickPosition = {};
    if (onTouchVisible && parent())
        parent()->setVisible(false);
}

// The end of the touch does not reach a joystick outside the scene, so the stick would stay where it is.
void VirtualJoystick::leftScene() {
    letGo();
}

bool VirtualJoystick::isHeldBy(const Touch& touch) const {
    return hold && hold->finger == touch.finger;
}

bool VirtualJoystick::onTouchBegan(const Touch& touch) {
    if (hold)
        return false;
    if (Node* skin = parent(); onTouchVisible && skin && skin->parent()) {
        skin->setVisible(true);
        skin->setPosition(skin->parent()->fromWindow(touch.location));
    }
    const Vec2 point = fromWindow(touch.location);
    if (lengthOf(point) >= joystickRadius)
        return false;
    hold = Hold{touch.finger};
    updateVelocity(point);
    if (grabbed)
        grabbed();
    return true;
}

void VirtualJoystick::onTouchMoved(const Touch& touch) {
    if (isHeldBy(touch))
        updateVelocity(fromWindow(touch.location));
}

void VirtualJoystick::onTouchEnded(const Touch& touch) {
    if (!isHeldBy(touch))
        return;
    const bool counts = touch.isDrag || !hold->isTapSpent;
    letGo();
    if (counts && released)
        released();
}

void VirtualJoystick::updateVelocity(Vec2 point) {
    if (isDPad) {
        const float sector = kFullTurn / numberOfDirections;
        const float angle = std::round(angleOf(point) / sector) * sector;
        stickPosition = Vec2{std::cos(angle), std::sin(angle)} * joystickRadius;
        return;
    }
    const float length = lengthOf(point);
    stickPosition = length > joystickRadius ? point * (joystickRadius / length) : point;
}
