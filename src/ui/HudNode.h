#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

// The parent of every pop-up: the main screen is one, and so is the gallery's stage. While a child has called
// `StorePanel::coverMainScreen`, it covers all that lies below that child, and also what the main screen adds
// above it meanwhile: every node up to `HudLayers::kPanel` that is no `StorePanel`, such as a feature button
// or the guide's arrows. What is covered works on, unseen and untouched.
//
// Whenever a full screen closes, it lets go of the pictures that nothing has needed for long: players who go
// from game to game would gather them all. A while after the last one has closed, nearly all others follow.
class HudNode : public Node {
public:
    static std::shared_ptr<HudNode> create() { return makeNode<HudNode>(); }

    void updateCover();

    void addChild(const std::shared_ptr<Node>& child, int z = 0) override;
    void removeChild(Node* child, bool cleanup = true) override;
};
