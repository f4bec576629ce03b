#pragma once

#include <functional>

class Node;
struct Touch;

// For what a tap brings up right under the finger, where the second half of a double tap would cost the
// player something. Touches that begin within the next moment reach neither `screen` nor what lies below it:
// all of them, or those for which `isMeant` holds.
void ignoreSecondTap(Node& screen, std::function<bool(const Touch&)> isMeant = {});
