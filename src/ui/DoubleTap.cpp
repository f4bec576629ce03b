#include "ui/DoubleTap.h"

#include "engine/tree/Action.h"
#include "engine/tree/Node.h"

#include <limits>

namespace {

constexpr float kDoubleTapSeconds = 0.35f;
constexpr int kAboveAll = std::numeric_limits<int>::max();

} // namespace

void ignoreSecondTap(Node& screen, std::function<bool(const Touch&)> isMeant) {
    const auto shield = screen.add(Node::create(), kAboveAll);
    shield->listenTouches({.began = [isMeant](const Touch& touch) { return !isMeant || isMeant(touch); }});
    shield->run(act::sequence({act::delay(kDoubleTapSeconds), act::removeSelf()}));
}
