#pragma once

#include <memory>
#include <utility>

class Node;

// Deletes the node between two frames, not at once: one of its callbacks may still be running.
void retireNode(Node* node);

// What a node's `create` does: a new T whose `init(arguments...)` has run, or null when `init` returns false.
template <class T, class... Arguments> std::shared_ptr<T> makeNode(Arguments&&... arguments) {
    std::shared_ptr<T> node(new T, retireNode);
    return node->init(std::forward<Arguments>(arguments)...) ? node : nullptr;
}
