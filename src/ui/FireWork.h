#pragma once

#include "engine/tree/Geometry.h"

class Node;

// A burst of stars over something that has just been opened; a child of `parent`, which fades and is gone.
void showFireWork(Node& parent, Vec2 position, int z = 0);
