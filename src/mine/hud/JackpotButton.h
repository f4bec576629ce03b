#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class MenuItem;

// The old dragon who floats in for ten seconds of every 160, while the mine earns. A tap on him opens the
// jackpot. The HUD adds this node once, at its start, so that every screen which comes later lies above him.
class JackpotButton : public Node {
public:
    static std::shared_ptr<JackpotButton> create() { return makeNode<JackpotButton>(); }
    bool init();

private:
    void showJackpotButton();
    void hideJackpotButton();
    void btnJackPotCallback(MenuItem& button);
};
