#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>

// A plot of the walk mode: a sign with its price until it is bought, then a nest with a creature. The plot's
// position is the middle of the sign or nest, and its units are design points.
class ProductHabitat : public Node {
public:
    static constexpr int kPlots = 6;

    // From 1 to `kPlots`.
    static std::shared_ptr<ProductHabitat> create(int index) { return makeNode<ProductHabitat>(index); }
    bool init(int index);

    bool isLocked() const { return locked; }
    // In the walk mode's own coins.
    int price() const;
    // Of the sign, later of the nest; in the parent's coordinates.
    Rect getLockedBoundingBox() const;

    // The caller must take the price.
    void unlockHabitat();
    // A ring of coins appears and flies to this point of the parent; then `arrived` is called.
    void showCoinSpawn(Vec2 target, std::function<void()> arrived);

private:
    void loadSign();
    void loadProduct();

    int index = 1;
    bool locked = true;
    Weak<Node> sign, nest;
};
