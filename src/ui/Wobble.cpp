#include "ui/Wobble.h"

#include "engine/tree/Action.h"
#include "engine/tree/Node.h"

namespace {

constexpr float kDegrees[] = {-7, 7, -4, 0};
constexpr float kSwingSeconds = 0.07f;

} // namespace

void wobble(Node& node) {
    std::vector<ActionPtr> swings;
    for (const float degrees : kDegrees)
        swings.push_back(act::rotateTo(kSwingSeconds, degrees));
    node.stopActions();
    node.run(act::sequence(std::move(swings)));
}
