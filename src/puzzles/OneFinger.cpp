#include "puzzles/OneFinger.h"

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <limits>

namespace {

class Doorkeeper : public Node {
public:
    bool init() {
        listenTouches({.began = [this](const Touch&) { return isTaken; }});
        // This listener only watches the first finger, whose touch goes on to the game.
        listenTouches({
            .began = [this](const Touch&) { return isTaken = true; },
            .ended = [this](const Touch&) { isTaken = false; },
            .cancelled = [this](const Touch&) { isTaken = false; },
            .swallows = false,
        });
        return true;
    }

private:
    bool isTaken = false;
};

} // namespace

void keepToOneFinger(Node& game) {
    game.add(makeNode<Doorkeeper>(), std::numeric_limits<int>::max());
}
