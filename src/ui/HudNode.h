#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

// The parent of every pop-up: the main screen's HUD or the gallery's stage. While a child that has called
// `StorePanel::coverMainScreen` is open, it covers everything below it, and also the main screen's own nodes
// above it: those up to `HudLayers::kPanel` that are no `StorePanel`, such as a feature button or the guide's
// arrows. Covered nodes run on, but are neither drawn nor touched.
//
// Whenever such a child closes, unused pictures are dropped, the oldest first, until few enough are left:
// otherwise the pictures of all games that a player visits would stay in memory. Half a minute after the last
// such child has closed, more unused pictures are dropped.
class HudNode : public Node {
public:
    static std::shared_ptr<HudNode> create() { return makeNode<HudNode>(); }

    void updateCover();

    void addChild(const std::shared_ptr<Node>& child, int z = 0) override;
    void removeChild(Node* child, bool cleanup = true) override;
};
