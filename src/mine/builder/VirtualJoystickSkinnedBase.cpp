#include "mine/builder/VirtualJoystickSkinnedBase.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/MakeNode.h"
#include "mine/builder/VirtualJoystick.h"

namespace {

enum Z { kGroundZ, kThumbZ, kStickZ };

} // namespace

std::shared_ptr<VirtualJoystickSkinnedBase> VirtualJoystickSkinnedBase::create() {
    return makeNode<VirtualJoystickSkinnedBase>();
}

bool VirtualJoystickSkinnedBase::init() {
    eachFrame("thumb", [this] { updatePositions(); });
    return true;
}

void VirtualJoystickSkinnedBase::setBackgroundSprite(const std::shared_ptr<Sprite>& sprite) {
    removeChild(backgroundSprite);
    backgroundSprite = add(sprite, kGroundZ);
}

void VirtualJoystickSkinnedBase::setThumbSprite(const std::shared_ptr<Sprite>& sprite) {
    removeChild(thumbSprite);
    thumbSprite = add(sprite, kThumbZ);
}

void VirtualJoystickSkinnedBase::setJoystick(const std::shared_ptr<VirtualJoystick>& stick) {
    removeChild(joystick);
    joystick = add(stick, kStickZ);
    if (backgroundSprite)
        joystick->setJoystickRadius(backgroundSprite->boundingBox().width / 2);
}

void VirtualJoystickSkinnedBase::updatePositions() {
    if (joystick && thumbSprite)
        thumbSprite->setPosition(joystick->getStickPosition());
}
