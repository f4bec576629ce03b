#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <optional>

// Turns a finger's distance from the centre into a velocity. It has no looks of its own: its parent is the
// skin. It swallows no touch, and follows one finger at a time.
class VirtualJoystick : public Node {
public:
    // The radius is half the rectangle's width; the centre is the rectangle's origin.
    static std::shared_ptr<VirtualJoystick> create(const Rect& rect);
    bool initWithRect(const Rect& rect);

    // At most 1 long; zero while no finger holds the stick.
    Vec2 getVelocity() const { return stickPosition * (1 / joystickRadius); }
    Vec2 getStickPosition() const { return stickPosition; }
    // Counter-clockwise from the right, 0 to below 360.
    float getDegrees() const;

    float getJoystickRadius() const { return joystickRadius; }
    void setJoystickRadius(float radius) { joystickRadius = radius; }
    // As a direction pad the stick lies on the rim, in one of a few directions.
    void setIsDPad(bool value) { isDPad = value; }
    void setNumberOfDirections(int count) { numberOfDirections = count; }
    // The skin appears wherever the finger comes down, and hides when the finger lifts.
    void setOnTouchVisible(bool value) { onTouchVisible = value; }

    void setGrabbed(std::function<void()> call) { grabbed = std::move(call); }
    // `call` runs after a drag, and after a tap for which `spendTap` was not called.
    void setReleased(std::function<void()> call) { released = std::move(call); }

    // To be called by whatever lies below and answers the same touch. The release is then reported only after
    // a drag.
    void spendTap(const Touch& touch);
    // Takes the stick out of the finger's hold without reporting a release.
    void letGo();

    void leftScene() override;

private:
    struct Hold {
        int finger;
        bool isTapSpent = false;
    };

    bool isHeldBy(const Touch& touch) const;
    bool onTouchBegan(const Touch& touch);
    void onTouchMoved(const Touch& touch);
    void onTouchEnded(const Touch& touch);
    void updateVelocity(Vec2 point);

    std::function<void()> grabbed, released;
    std::optional<Hold> hold;
    Vec2 stickPosition;
    float joystickRadius = 1;
    int numberOfDirections = 4;
    bool isDPad = false;
    bool onTouchVisible = false;
};
