#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/MineParts.h"

class Progress;

// The bar over a carrier that loads or unloads, hidden at first. The carrier's work never waits for it.
class LoadBar : public Node {
public:
    static Weak<LoadBar> addTo(Node& parent, const MineParts::Place& place, float scale);
    bool init();

    void runTo(float percentage, float seconds);
    // Leaves the bar empty and hidden.
    void finish();

private:
    Weak<Progress> fill;
};
