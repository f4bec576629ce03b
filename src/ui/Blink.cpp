#include "ui/Blink.h"

#include "engine/tree/Action.h"
#include "engine/tree/Node.h"

namespace {

constexpr int kBlinkTag = 7001;
constexpr float kPulseGrowth = 1.2f;

} // namespace

void startBlinking(Node& node, const Blink& blink) {
    if (node.isActing(kBlinkTag))
        return;
    const Color dark{blink.gray, blink.gray, blink.gray};
    node.run(act::forever(act::sequence({act::delay(blink.rest), act::tintTo(blink.seconds, dark),
                                         act::tintTo(blink.seconds, kWhite)})),
             kBlinkTag);
}

void stopBlinking(Node& node) {
    node.stopTagged(kBlinkTag);
    node.setColor(kWhite);
}

void startPulsing(Node& node, float scale) {
    node.run(act::forever(act::sequence({act::delay(kStrongBlink.rest),
                                         act::scaleTo(kStrongBlink.seconds, scale * kPulseGrowth),
                                         act::scaleTo(kStrongBlink.seconds, scale)})));
}
