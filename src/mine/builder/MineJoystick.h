#pragma once

#include <memory>

class VirtualJoystickSkinnedBase;

// The joystick as the mine uses it: hidden until a finger comes down, and its release runs the spot on which
// the builder stands. The mine view adds it to the HUD.
namespace MineJoystick {

std::shared_ptr<VirtualJoystickSkinnedBase> create();

} // namespace MineJoystick
