#include "ui/ParticleStarExplosion.h"

#include "core/Folders.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Screen.h"

namespace {

constexpr int kUsualTotal = 250;
constexpr float kSeconds = 0.5f;
constexpr float kHeight = 60; // until the caller places it

ParticleStyle starStyle(int total) {
    return {
        .picture = Folders::kImagesParticles + "par-star-five-head.png",
        .total = total,
        .duration = kSeconds,
        .rate = total / kSeconds,
        .life = kSeconds,
        .lifeVariance = 0.1f,
        .angleVariance = 360,
        .speed = 100,
        .gravity = {},
        .radialVariance = 500,
        .tangentialVariance = 500,
        .positionVariance = {40, 20},
        .startSize = 0,
        .startSizeVariance = 20,
        .endSize = 30,
        .startColor = {1, 0.8f, 0, 1},
        .endColor = {0, 0, 0, 1},
        .endColorVariance = {1, 1, 1, 0.5f},
        .blending = Blending::Additive,
    };
}

} // namespace

std::shared_ptr<ParticleStarExplosion> ParticleStarExplosion::createWithTotalParticles(int totalParticles) {
    auto stars = makeNode<ParticleStarExplosion>(starStyle(totalParticles));
    if (stars)
        stars->setPosition(Screen::size().width / 2, kHeight);
    return stars;
}

std::shared_ptr<ParticleStarExplosion> ParticleStarExplosion::create() {
    return createWithTotalParticles(kUsualTotal);
}
