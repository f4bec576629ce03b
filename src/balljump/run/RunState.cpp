#include "balljump/run/RunState.h"

#include "balljump/run/SpawnRules.h"

#include <utility>

namespace {

constexpr float kBoostSpeed = 36;

} // namespace

bool RunState::tap() {
    if (hasCrashed())
        return false;
    ++score;
    if (jumps == kJumps)
        return false;
    ++jumps;
    return true;
}

bool RunState::touch(int tag) {
    if (tag == RunTag::kGround) {
        jumps = 0;
        return std::exchange(landed, true);
    }
    if (hasCrashed())
        return false;
    switch (tag) {
    case RunTag::kObstacle:
        if (ball == Ball::Blinking || ball == Ball::Boosted)
            return false;
        if (ball == Ball::Shielded)
            revive();
        else
            ball = Ball::Crashed;
        break;
    case RunTag::kCoin:
        ++coins;
        ++score;
        break;
    case RunTag::kKey:
        break;
    case RunTag::kShield:
        ball = Ball::Shielded;
        break;
    case RunTag::kBoost:
        ball = Ball::Boosted;
        break;
    default:
        return false;
    }
    return true;
}

void RunState::revive() {
    ball = Ball::Blinking;
    landed = false;
    jumps = 0;
}

void RunState::endBlink() {
    if (ball == Ball::Blinking)
        ball = Ball::Plain;
}

float RunState::speed() const {
    if (hasCrashed())
        return 0;
    return ball == Ball::Boosted ? kBoostSpeed : SpawnRules::kNormalSpeed;
}
