#pragma once

#include "engine/draw/DrawList.h"
#include "engine/tree/Geometry.h"
#include "engine/tree/Node.h"

#include <memory>
#include <random>
#include <string>
#include <vector>

struct ParticleColor {
    float red = 1, green = 1, blue = 1, alpha = 1;
};

// How a burst looks. Each value varies by plus or minus its variance. What is not set is neutral; a start
// size of -1 is the texture's, an end size of -1 the start size.
struct ParticleStyle {
    std::string picture;
    int total = 0;
    float duration = 0.1f; // how long particles are emitted
    float rate = 0;        // particles per second; 0: all within 0.1 s
    float life = 1, lifeVariance = 0;
    float angle = 0, angleVariance = 360;
    float speed = 0, speedVariance = 0;
    Vec2 gravity;
    float radialAcceleration = 0, radialVariance = 0;
    float tangentialAcceleration = 0, tangentialVariance = 0;
    Vec2 positionVariance;
    float startSize = -1, startSizeVariance = 0;
    float endSize = -1, endSizeVariance = 0;
    ParticleColor startColor, startColorVariance{0, 0, 0, 0};
    ParticleColor endColor, endColorVariance{0, 0, 0, 0};
    Blending blending = Blending::Normal;
    bool removeWhenFinished = false;
};

// When the node moves, its particles stay where they were emitted. The node's scale applies to them.
class Particles : public Node {
public:
    // Null when the picture is missing.
    static std::shared_ptr<Particles> create(const ParticleStyle& style);
    Particles();
    ~Particles() override;
    bool init(const ParticleStyle& style);
    int aliveCount() const;
    void setRemoveWhenFinished(bool value) { style.removeWhenFinished = value; }

    void draw(DrawList& list, const Transform& toWindow) override;
    bool drawnArea(Rect& area) const override;

private:
    struct Particle;
    void advance(float seconds);
    void emit();
    float vary(float value, float variance);

    ParticleStyle style;
    std::shared_ptr<Texture> texture;
    std::vector<Particle> alive;
    float age = 0;
    int emitted = 0;
    std::minstd_rand chance; // takes only its seed from the game's random numbers
};
