#include "balljump/run/SpawnRules.h"

#include "engine/tree/Random.h"

#include <algorithm>
#include <utility>

const SpawnKind* SpawnRules::advance(float seconds, float speed, int& score) {
    cooldown = std::max(cooldown - seconds, 0.0f);
    gapCountdown -= seconds * speed / kNormalSpeed;
    if (gapCountdown > 0)
        return nullptr;
    if (score > 0 && score % kScoreForKey == 0) {
        forceKey = true;
        ++score;
    }
    if (speed <= 0)
        return nullptr;

    int kind = Random::between(0, cooldown > 0 ? kShield - 1 : kBoost);
    if (kind >= kShield)
        cooldown = kCooldown;
    if (std::exchange(forceKey, false))
        kind = kKey;
    gapCountdown = kKinds[kind].gap;
    return &kKinds[kind];
}
