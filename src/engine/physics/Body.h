#pragma once

#include "engine/tree/Geometry.h"

#include <memory>
#include <optional>
#include <vector>

class Node;
class PhysicsWorld;

// A convex part of a body, in the units of the body's node and counted from its anchor point: a polygon when
// it has corners, otherwise a circle.
struct BodyShape {
    std::vector<Vec2> corners; // in either winding
    Vec2 center;
    float radius = 0;

    // 0 for what can't be a shape: too few corners, all on one line, a value that is no number.
    float area() const;
};

// Two shapes that meet take the products of their restitutions and of their frictions.
struct Material {
    float density = 0.1f;
    float restitution = 0.5f;
    float friction = 0.5f;
};

// What makes a node fall, push and be pushed; `Node::setBody` takes it. The body is in the world while its
// node is in the running scene, and may be set up before that or changed at any time. Its shapes follow the
// scales of the node and of all its parents, a circle only the horizontal scale.
//
// A new body is dynamic: it moves and turns its node. A static one is moved by its node. Velocities are
// in window units per second of the world's time, which may run faster than the clock. A value that makes no
// sense is ignored.
class Body {
public:
    // `offset` counts from the node's anchor point. What is too small to be a shape gets the smallest size.
    static std::shared_ptr<Body> circle(float radius, Material material = {}, Vec2 offset = {});
    static std::shared_ptr<Body> box(Size size, Material material = {}, Vec2 offset = {});
    static std::shared_ptr<Body> polygon(std::vector<Vec2> corners, Material material = {});
    static std::shared_ptr<Body> create(std::vector<BodyShape> shapes, Material material = {});

    const std::vector<BodyShape>& shapes() const { return parts; }

    // -- what it is

    void setDynamic(bool value);
    void setMaterial(Material value);
    // Density times the area in the window. A mass that was set is the same at every scale.
    float mass() const;
    void setMass(float value);
    void setGravityEnabled(bool value) { feelsGravity = value; }
    void setRotationLocked(bool value);
    // A step of t seconds multiplies the velocity by 1 - damping x t.
    void setDamping(float value);
    void setVelocityLimit(float value);

    // -- how it moves

    Vec2 velocity() const { return motion; }
    void setVelocity(Vec2 value);
    // At the centre: the velocity changes by impulse / mass.
    void applyImpulse(Vec2 impulse);

    // -- whom it meets

    // Two bodies push each other when both are solid, and `Node::listenContacts` hears of them when both are
    // reported.
    void setSolid(bool value) { isSolid = value; }
    void setReported(bool value) { isReported = value; }

private:
    friend class Node;
    friend class PhysicsWorld;

    Body() = default;
    // In the window's units, counted from the anchor point.
    std::vector<BodyShape> shapesInWindow() const;
    void enterWorld();
    void leaveWorld();

    Node* owner = nullptr;
    PhysicsWorld* world = nullptr;
    std::vector<BodyShape> parts;

    bool dynamic = true;
    bool feelsGravity = true;
    bool rotationLocked = false;
    Material material;
    std::optional<float> fixedMass, velocityLimit;
    float damping = 0;
    Vec2 motion;
    bool isSolid = true, isReported = false;

    // What the world has yet to take over.
    bool hasNewSettings = false, hasNewVelocity = false;
};
