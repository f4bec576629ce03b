#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

// The parent of panels: the main screen's HUD or the gallery's stage. A child that has called
// `StorePanel::coverMainScreen` covers all that lies below it, and also every child up to
// `HudLayers::kPanel` that is no `StorePanel`, as those belong to the main screen. Covered nodes run on, but
// are neither drawn nor touched.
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
