#pragma once

#include "engine/tree/Geometry.h"

class Node;

// A burst of stars over something that has just been opened. It is a child of `parent`, fades and removes
// itself.
void showFireWork(Node& parent, Vec2 position, int z = 0);
