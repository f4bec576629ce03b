#include "engine/physics/Body.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/tree/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float kSmallestSide = 1;
constexpr float kSmallestScale = 1e-4f;
constexpr float kSmallestMass = 1e-9f;

bool isAmount(float value) {
    return std::isfinite(value) && value >= 0;
}

float atLeast(float value, float least) {
    return std::isfinite(value) ? std::max(value, least) : least;
}

BodyShape rectangle(Size size, Vec2 center) {
    const float x = atLeast(size.width, kSmallestSide) / 2, y = atLeast(size.height, kSmallestSide) / 2;
    return {{center + Vec2{-x, -y}, center + Vec2{x, -y}, center + Vec2{x, y}, center + Vec2{-x, y}}};
}

// The node's transform to the window, without the shift, and never so flat that a shape would lose its area.
Transform stretchOf(const Node* node) {
    Transform stretch = node ? node->windowTransform() : Transform{};
    stretch.tx = stretch.ty = 0;
    const float areaFactor = std::abs(stretch.a * stretch.d - stretch.b * stretch.c);
    if (!std::isfinite(areaFactor) || areaFactor < kSmallestScale * kSmallestScale)
        return {kSmallestScale, 0, 0, kSmallestScale};
    return stretch;
}

} // namespace

float BodyShape::area() const {
    double sum = 0;
    if (corners.empty() && radius > 0 && std::isfinite(center.x + center.y))
        sum = std::numbers::pi * radius * radius;
    for (std::size_t i = 2; i < corners.size(); ++i) {
        const Vec2 a = corners[i - 1] - corners[0], b = corners[i] - corners[0];
        sum += (a.x * b.y - a.y * b.x) / 2;
    }
    return atLeast(static_cast<float>(std::abs(sum)), 0);
}

std::shared_ptr<Body> Body::circle(float radius, Material material, Vec2 offset) {
    return create({{{}, offset, atLeast(radius, kSmallestSide / 2)}}, material);
}

std::shared_ptr<Body> Body::box(Size size, Material material, Vec2 offset) {
    return create({rectangle(size, offset)}, material);
}

std::shared_ptr<Body> Body::polygon(std::vector<Vec2> corners, Material material) {
    return create({{std::move(corners)}}, material);
}

std::shared_ptr<Body> Body::create(std::vector<BodyShape> shapes, Material material) {
    std::erase_if(shapes, [](const BodyShape& shape) { return shape.area() == 0; });
    if (shapes.empty())
        shapes.push_back(rectangle({}, {}));
    std::shared_ptr<Body> body(new Body);
    body->parts = std::move(shapes);
    body->setMaterial(material);
    return body;
}

void Body::setDynamic(bool value) {
    if (std::exchange(dynamic, value) == value || !world)
        return;
    leaveWorld();
    enterWorld();
}

void Body::setMaterial(Material value) {
    if (!isAmount(value.density) || !isAmount(value.restitution) || !isAmount(value.friction))
        return;
    material = value;
    hasNewSettings = true;
}

float Body::mass() const {
    if (fixedMass)
        return *fixedMass;
    float area = 0;
    for (const BodyShape& shape : shapesInWindow())
        area += shape.area();
    return atLeast(material.density * area, kSmallestMass);
}

void Body::setMass(float value) {
    if (!isAmount(value) || value < kSmallestMass)
        return;
    fixedMass = value;
    hasNewSettings = true;
}

void Body::setRotationLocked(bool value) {
    rotationLocked = value;
    hasNewSettings = true;
}

void Body::setDamping(float value) {
    if (isAmount(value))
        damping = value;
}

void Body::setVelocityLimit(float value) {
    if (!isAmount(value))
        return;
    velocityLimit = value;
    setVelocity(motion);
}

void Body::setVelocity(Vec2 value) {
    const float pace = std::hypot(value.x, value.y);
    if (!std::isfinite(pace))
        return;
    motion = velocityLimit && pace > *velocityLimit ? value * (*velocityLimit / pace) : value;
    hasNewVelocity = true;
}

void Body::applyImpulse(Vec2 impulse) {
    setVelocity(motion + impulse * (1 / mass()));
}

std::vector<BodyShape> Body::shapesInWindow() const {
    const Transform stretch = stretchOf(owner);
    std::vector<BodyShape> result = parts;
    for (BodyShape& shape : result) {
        for (Vec2& corner : shape.corners)
            corner = stretch.apply(corner);
        shape.center = stretch.apply(shape.center);
        shape.radius *= std::hypot(stretch.a, stretch.b);
    }
    return result;
}

void Body::enterWorld() {
    if (world)
        return;
    world = &PhysicsWorld::of(*owner);
    world->add(*this);
}

void Body::leaveWorld() {
    if (world)
        std::exchange(world, nullptr)->remove(*this);
}
