#pragma once

#include "engine/tree/Node.h"

#include <memory>

class Sprite;
class VirtualJoystick;

// The looks of a joystick: a ground, and a thumb that follows the stick. Its position is the centre of both.
// Either picture may be null; steering works without them.
class VirtualJoystickSkinnedBase : public Node {
public:
    static std::shared_ptr<VirtualJoystickSkinnedBase> create();
    bool init();

    void setBackgroundSprite(const std::shared_ptr<Sprite>& sprite);
    void setThumbSprite(const std::shared_ptr<Sprite>& sprite);
    // After the ground, whose width it takes.
    void setJoystick(const std::shared_ptr<VirtualJoystick>& stick);
    VirtualJoystick* getJoystick() const { return joystick; }

private:
    void updatePositions();

    Weak<Sprite> backgroundSprite, thumbSprite;
    Weak<VirtualJoystick> joystick;
};
