#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Node;

// Draws nodes that have no parent into a picture of this size, and saves it, with its transparency, as the
// PNG file `name` below the writable folder; missing folders are made. `done` is called on the main thread in
// every case: with the absolute path, or with an empty text after a failure.
void saveSnapshot(const std::vector<std::shared_ptr<Node>>& nodes, int width, int height,
                  const std::string& name, std::function<void(const std::string& path)> done);
