#pragma once

#include "engine/tree/Node.h"

#include <memory>

class Sprite;
class VirtualJoystick;

// The looks of a joystick: a background, and a thumb that follows the stick. The node's position is the
// background's centre. Either picture may be null; steering works without them.
class VirtualJoystickSkinnedBase : public Node {
public:
    static std::shared_ptr<VirtualJoystickSkinnedBase> create();
    bool init();

    void setBackgroundSprite(const std::shared_ptr<Sprite>& sprite);
    void setThumbSprite(const std::shared_ptr<Sprite>& sprite);
    // To be called after `setBackgroundSprite`: the joystick takes the background's width.
    void setJoystick(const std::shared_ptr<VirtualJoystick>& stick);
    VirtualJoystick* getJoystick() const { return joystick; }

private:
    void updatePositions();

    Weak<Sprite> backgroundSprite, thumbSprite;
    Weak<VirtualJoystick> joystick;
};
