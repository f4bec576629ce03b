#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Node;

// Draws the nodes, without a parent, into a picture of this size and saves it with its transparency below the
// writable folder; missing folders are made. The callback comes on the main thread in every case, with the
// absolute path or an empty text.
void saveSnapshot(const std::vector<std::shared_ptr<Node>>& nodes, int width, int height,
                  const std::string& name, std::function<void(const std::string& path)> done);
