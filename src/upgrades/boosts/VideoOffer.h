#pragma once

#include "core/Folders.h"
#include "engine/tree/Node.h"

#include <functional>
#include <string>

// The lower part of the 100x and 5x panels: a ribbon "Watch An Ad" from `folder`, the line `promise`, and the
// video button, named "btnWatch".
Weak<Node> addVideoOffer(Node& panel, Folder folder, const std::string& promise,
                         std::function<void()> pressed);
