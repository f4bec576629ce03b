#pragma once

#include "engine/tree/Geometry.h"

#include <memory>

class Node;

// The ground of the walk mode: grass with a cobbled border, and enough strewn over it that the walker is seen
// to move. It is only a picture, the same at each visit.
namespace Meadow {

// In design points.
inline constexpr Size kSize{1610, 1280};

std::shared_ptr<Node> create();

} // namespace Meadow
