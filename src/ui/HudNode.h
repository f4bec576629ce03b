#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

// The parent of every pop-up: the main screen's HUD or the gallery's stage. While a child that has called
// `StorePanel::coverMainScreen` is open, everything below it is covered, and so is what the main screen adds
// above it meanwhile: every node up to `HudLayers::kPanel` that is no `StorePanel`, such as a feature button
// or the guide's arrows. Covered nodes run on, but are neither drawn nor touched.
//
// Whenever such a child closes, the pictures that nothing has needed for long are dropped: otherwise a player
// who goes from game to game would gather them all. Half a minute after the last such child has closed, most
// of the other unused pictures follow.
class HudNode : public Node {
public:
    static std::shared_ptr<HudNode> create() { return makeNode<HudNode>(); }

    void updateCover();

    void addChild(const std::shared_ptr<Node>& child, int z = 0) override;
    void removeChild(Node* child, bool cleanup = true) override;
};
