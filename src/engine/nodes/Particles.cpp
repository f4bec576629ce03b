#include "engine/nodes/Particles.h"

#include "engine/draw/Texture.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Random.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float kBurst = 0.1f; // without a rate all particles have come out after this time

std::uint8_t channel(float value) {
    return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

} // namespace

struct Particles::Particle {
    Vec2 origin; // where the node lay in its parent when it sent the particle out
    Vec2 place;  // from `origin`, in the node's own units
    Vec2 velocity;
    float radial, tangential;
    float age, life;
    float startSize, endSize;
    ParticleColor startColor, endColor;
};

std::shared_ptr<Particles> Particles::create(const ParticleStyle& style) {
    return makeNode<Particles>(style);
}

Particles::Particles() = default;

Particles::~Particles() = default;

bool Particles::init(const ParticleStyle& wanted) {
    style = wanted;
    texture = Texture::load(style.picture);
    if (!texture)
        return false;
    alive.reserve(std::max(0, style.total));
    chance.seed(Random::next());
    eachFrame("particles", [this](float seconds) { advance(seconds); });
    return true;
}

int Particles::aliveCount() const {
    return static_cast<int>(alive.size());
}

float Particles::vary(float value, float variance) {
    return value + variance * std::uniform_real_distribution<float>(-1, 1)(chance);
}

void Particles::emit() {
    auto color = [this](const ParticleColor& value, const ParticleColor& variance) -> ParticleColor {
        return {vary(value.red, variance.red), vary(value.green, variance.green),
                vary(value.blue, variance.blue), vary(value.alpha, variance.alpha)};
    };
    float startSize = style.startSize < 0 ? texture->size().width : style.startSize;
    float endSize = style.endSize < 0 ? startSize : style.endSize;
    float direction = vary(style.angle, style.angleVariance) * std::numbers::pi_v<float> / 180;

    Particle particle;
    particle.origin = position();
    particle.place = {vary(0, style.positionVariance.x), vary(0, style.positionVariance.y)};
    particle.velocity =
        Vec2{std::cos(direction), std::sin(direction)} * vary(style.speed, style.speedVariance);
    particle.radial = vary(style.radialAcceleration, style.radialVariance);
    particle.tangential = vary(style.tangentialAcceleration, style.tangentialVariance);
    particle.age = 0;
    particle.life = std::max(0.01f, vary(style.life, style.lifeVariance));
    particle.startSize = std::max(0.0f, vary(startSize, style.startSizeVariance));
    particle.endSize = std::max(0.0f, vary(endSize, style.endSizeVariance));
    particle.startColor = color(style.startColor, style.startColorVariance);
    particle.endColor = color(style.endColor, style.endColorVariance);
    alive.push_back(particle);
}

void Particles::advance(float seconds) {
    for (auto& particle : alive) {
        Vec2& place = particle.place;
        float distance = std::hypot(place.x, place.y);
        Vec2 outward = distance > 0 ? place * (1 / distance) : Vec2{};
        Vec2 across{-outward.y, outward.x};
        particle.velocity =
            particle.velocity +
            (style.gravity + outward * particle.radial + across * particle.tangential) * seconds;
        place = place + particle.velocity * seconds;
        particle.age += seconds;
    }
    std::erase_if(alive, [](const Particle& particle) { return particle.age >= particle.life; });

    float rate = style.rate > 0 ? style.rate : style.total / kBurst;
    float lasting = style.rate > 0 ? style.duration : kBurst;
    age += seconds;
    int wanted = static_cast<int>(rate * std::min(age, lasting) + 0.01f);
    for (; emitted < wanted; ++emitted)
        if (aliveCount() < style.total)
            emit();

    if (age >= std::max(style.duration, lasting) && alive.empty()) {
        cancel("particles");
        if (style.removeWhenFinished)
            removeFromParent();
    }
}

void Particles::draw(DrawList& list, const Transform& toWindow) {
    Transform fromParent = toParent().inverse();
    Vec2 center = toParent().apply(Vec2{});
    for (auto& particle : alive) {
        float share = particle.age / particle.life;
        auto mix = [share](float from, float to) { return from + (to - from) * share; };
        const auto& [red, green, blue, alpha] = particle.startColor;
        const ParticleColor& end = particle.endColor;
        ColorAlpha color(channel(mix(red, end.red)), channel(mix(green, end.green)),
                         channel(mix(blue, end.blue)), channel(mix(alpha, end.alpha)));
        float size = mix(particle.startSize, particle.endSize);
        // The node may have moved since it sent the particle out.
        Vec2 place = particle.place + fromParent.apply(center + particle.origin - position());
        list.addPicture(texture.get(), toWindow, {place.x - size / 2, place.y - size / 2, size, size},
                        {0, 0, 1, 1}, color * colorAlpha(), style.blending);
    }
}

bool Particles::drawnArea(Rect&) const {
    return false;
}
