#pragma once

#include <memory>

class VirtualJoystickSkinnedBase;

// The joystick as the mine uses it: hidden until a finger comes down. Its release triggers the circle on
// which the builder stands. The mine view adds it to the HUD.
namespace MineJoystick {

std::shared_ptr<VirtualJoystickSkinnedBase> create();

} // namespace MineJoystick
