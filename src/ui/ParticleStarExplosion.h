#pragma once

#include "engine/nodes/Particles.h"

#include <memory>

// A burst of yellow stars, over after 1.1 s. The caller places, scales and adds it.
class ParticleStarExplosion : public Particles {
public:
    // Null when the star's picture is missing.
    static std::shared_ptr<ParticleStarExplosion> createWithTotalParticles(int totalParticles);
    static std::shared_ptr<ParticleStarExplosion> create();
};
