#pragma once

#include "engine/tree/Geometry.h"

#include <memory>

class Node;

// The ground of the walk mode: grass with a cobbled border, and with small things on it that show the
// walker's movement. It is only a picture, the same at each visit.
namespace Meadow {

// In design points.
inline constexpr Size kSize{1610, 1280};

std::shared_ptr<Node> create();

} // namespace Meadow
