#pragma once

#include "ui/StorePanel.h"

#include <memory>

// Darkens the screen and takes every touch while something loads. Whoever adds the layer must remove it.
// No screen of this title uses it.
class LoadingLayer : public StorePanel {
public:
    enum class Look { Sparkles, Ring };

    static std::shared_ptr<LoadingLayer> create() { return makeNode<LoadingLayer>(Look::Sparkles); }
    static std::shared_ptr<LoadingLayer> createLoading() { return makeNode<LoadingLayer>(Look::Ring); }
    bool init(Look look);

private:
    void loadSparkles();
    void loadRing();
};
