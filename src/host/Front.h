#pragma once

#include "engine/tree/Geometry.h"

// What is in front on the simulated phone: the game, an ad, or something else altogether. The game runs and
// gets input only while it is in front itself. Main thread.
namespace Front {

// To be called before and after each frame. `beforeFrame` also lets the host app's time pass.
void beforeFrame(double seconds);
void afterFrame();

// The window is hidden while it is minimised or another app is in front.
void setHidden(bool isHidden);

// Window units, y up.
void touchBegan(int finger, Vec2 location);
void touchMoved(int finger, Vec2 location);
void touchEnded(int finger, Vec2 location);
void back();

} // namespace Front
