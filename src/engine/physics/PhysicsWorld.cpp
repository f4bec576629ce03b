#include "engine/physics/PhysicsWorld.h"

#include "engine/physics/Body.h"
#include "engine/tree/EngineState.h"

#include <chipmunk/chipmunk.h>
// For changing a shape in place, so that its contacts last while its node grows or turns.
#include <chipmunk/chipmunk_unsafe.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <map>
#include <numbers>

namespace {

constexpr float kLongestFrame = 1 / 20.0f;
constexpr double kLongestStep = 1 / 60.0 + 1e-6;
constexpr double kDegrees = 180 / std::numbers::pi;

// Bodies on one and the same point would only be pushed apart along a line, and jam between two walls. They
// start on a tiny spiral instead.
constexpr double kSpiralGap = 0.01, kSpiralTurn = 2.4;

const ColorAlpha kDynamicOutline{255, 0, 200}, kStaticOutline{0, 255, 120};
constexpr float kOutlineWidth = 2;
constexpr int kCircleCorners = 24;

bool isDebugDrawingForced = false;

cpVect toLibrary(Vec2 point) {
    return {point.x, point.y};
}

Vec2 fromLibrary(cpVect point) {
    return {static_cast<float>(point.x), static_cast<float>(point.y)};
}

void drawOutline(DrawList& list, const std::vector<Vec2>& corners, ColorAlpha color) {
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vec2 from = corners[i], way = corners[(i + 1) % corners.size()] - from;
        const float length = std::hypot(way.x, way.y);
        if (length == 0)
            continue;
        const Vec2 along = way * (1 / length);
        list.addPicture(nullptr, {along.x, along.y, -along.y, along.x, from.x, from.y},
                        {0, -kOutlineWidth / 2, length, kOutlineWidth}, {}, color);
    }
}

} // namespace

// A body as the library has it. What the game sets stays in the `Body` until the next step begins, as the
// library allows no change during a step.
struct PhysicsWorld::Member {
    explicit Member(Body& body) : body(&body) {}
    ~Member();

    void enter(cpSpace* space);
    void readNode();
    void writeNode();
    std::vector<Vec2> outline(std::size_t shape) const;

    bool hasNodeMoved() const;
    void fitToNode();
    void weigh(const std::vector<BodyShape>& parts);
    static void accelerate(cpBody* solid, cpVect gravity, cpFloat, cpFloat seconds);

    Body* body; // null once the body has left the world
    cpBody* solid = nullptr;
    std::vector<cpShape*> shapes;
    std::vector<bool> isRound;
    Transform known;        // of the node, when node and solid last agreed
    float baseRotation = 0; // of the node, at the solid's angle 0
};

struct PhysicsWorld::Space {
    Space();
    ~Space();

    void readNodes();
    void step(double seconds);
    void spread(Member& newcomer) const;
    void dropLeavers();
    bool report(const Member& first, const Member& second);

    using Pair = std::pair<Member*, Member*>;
    static Pair membersOf(const cpArbiter* arbiter);
    static cpBool begin(cpArbiter* arbiter, cpSpace*, cpDataPointer self);
    static void separate(cpArbiter* arbiter, cpSpace*, cpDataPointer self);

    // Two bodies touch for as long as any two of their shapes do.
    struct Touching {
        int shapePairs = 0;
        bool pushes = false;
    };

    cpSpace* const library = cpSpaceNew();
    std::map<Pair, Touching> touching;
    std::vector<std::unique_ptr<Member>> members; // in the order in which they were added
    bool isStepping = false;
};

// -- a member

PhysicsWorld::Member::~Member() {
    if (!solid)
        return;
    cpSpace* const space = cpBodyGetSpace(solid);
    for (cpShape* shape : shapes) {
        cpSpaceRemoveShape(space, shape);
        cpShapeFree(shape);
    }
    cpSpaceRemoveBody(space, solid);
    cpBodyFree(solid);
}

void PhysicsWorld::Member::enter(cpSpace* space) {
    solid = body->dynamic ? cpBodyNew(1, 1) : cpBodyNewStatic();
    cpBodySetUserData(solid, this);
    cpBodySetVelocityUpdateFunc(solid, accelerate);
    for (const BodyShape& part : body->parts) {
        isRound.push_back(part.corners.empty());
        shapes.push_back(isRound.back() ? cpCircleShapeNew(solid, 1, cpvzero)
                                        : cpBoxShapeNew(solid, 1, 1, 0));
    }
    fitToNode();
    body->hasNewVelocity = true;
    cpSpaceAddBody(space, solid);
    for (cpShape* shape : shapes)
        cpSpaceAddShape(space, shape);
}

bool PhysicsWorld::Member::hasNodeMoved() const {
    const Transform now = body->owner->windowTransform();
    return std::memcmp(&now, &known, sizeof now) != 0;
}

void PhysicsWorld::Member::readNode() {
    if (body->hasNewSettings || hasNodeMoved()) {
        fitToNode();
        cpSpaceReindexShapesForBody(cpBodyGetSpace(solid), solid);
    }
    if (std::exchange(body->hasNewVelocity, false) && body->dynamic)
        cpBodySetVelocity(solid, toLibrary(body->motion));
}

// The shapes take over the scale, mirroring and rotation of the node and all its parents, so the solid's
// angle starts again from 0.
void PhysicsWorld::Member::fitToNode() {
    const Node& node = *body->owner;
    const std::vector<BodyShape> parts = body->shapesInWindow();
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (isRound[i]) {
            cpCircleShapeSetRadius(shapes[i], parts[i].radius);
            cpCircleShapeSetOffset(shapes[i], toLibrary(parts[i].center));
        } else {
            std::vector<cpVect> corners(parts[i].corners.size());
            std::ranges::transform(parts[i].corners, corners.begin(), toLibrary);
            cpPolyShapeSetVerts(shapes[i], static_cast<int>(corners.size()), corners.data(),
                                cpTransformIdentity);
        }
        cpShapeSetElasticity(shapes[i], body->material.restitution);
        cpShapeSetFriction(shapes[i], body->material.friction);
    }
    const cpVect before = cpBodyGetPosition(solid);
    if (body->dynamic)
        weigh(parts);
    const Vec2 origin = node.parent() ? node.parent()->toWindow(node.position()) : node.position();
    cpBodySetAngle(solid, 0);
    cpBodySetPosition(solid, std::isfinite(origin.x + origin.y) ? toLibrary(origin) : before);
    known = node.windowTransform();
    baseRotation = node.rotation();
    body->hasNewSettings = false;
}

void PhysicsWorld::Member::weigh(const std::vector<BodyShape>& parts) {
    std::vector<double> areas;
    double area = 0;
    cpVect center = cpvzero;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        areas.push_back(parts[i].area());
        if (areas[i] == 0)
            continue;
        area += areas[i];
        center = cpvlerp(center, cpShapeGetCenterOfGravity(shapes[i]), areas[i] / area);
    }
    const double mass = body->mass();
    double moment = 0;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (areas[i] == 0)
            continue;
        const cpVect middle = cpShapeGetCenterOfGravity(shapes[i]);
        std::vector<cpVect> corners;
        for (int k = 0; !isRound[i] && k < cpPolyShapeGetCount(shapes[i]); ++k)
            corners.push_back(cpPolyShapeGetVert(shapes[i], k));
        const double share = mass * areas[i] / area;
        moment += isRound[i] ? cpMomentForCircle(share, 0, parts[i].radius, cpvsub(middle, center))
                             : cpMomentForPoly(share, static_cast<int>(corners.size()), corners.data(),
                                               cpvneg(center), 0);
    }
    const bool turns = !body->rotationLocked && moment > 0;
    cpBodySetMass(solid, mass);
    cpBodySetMoment(solid, turns ? moment : INFINITY);
    cpBodySetCenterOfGravity(solid, center);
    if (!turns)
        cpBodySetAngularVelocity(solid, 0);
}

void PhysicsWorld::Member::accelerate(cpBody* solid, cpVect gravity, cpFloat, cpFloat seconds) {
    const Body* body = static_cast<Member*>(cpBodyGetUserData(solid))->body;
    if (!body)
        return;
    cpVect velocity = cpvmult(cpBodyGetVelocity(solid), std::max(0.0, 1 - body->damping * seconds));
    if (body->feelsGravity)
        velocity = cpvadd(velocity, cpvmult(gravity, seconds));
    cpBodySetVelocity(solid, body->velocityLimit ? cpvclamp(velocity, *body->velocityLimit) : velocity);
}

// What a listener has set during the step wins over what the step has worked out.
void PhysicsWorld::Member::writeNode() {
    if (!body->hasNewVelocity)
        body->motion = fromLibrary(cpBodyGetVelocity(solid));
    Node& node = *body->owner;
    const Transform outer = node.parent() ? node.parent()->windowTransform() : Transform{};
    if (hasNodeMoved() || outer.isFlat())
        return;
    const bool isMirrored = outer.a * outer.d < outer.b * outer.c;
    node.setPosition(outer.inverse().apply(fromLibrary(cpBodyGetPosition(solid))));
    node.setRotation(baseRotation +
                     static_cast<float>(cpBodyGetAngle(solid) * (isMirrored ? kDegrees : -kDegrees)));
    known = node.windowTransform();
}

std::vector<Vec2> PhysicsWorld::Member::outline(std::size_t index) const {
    const cpShape* shape = shapes[index];
    std::vector<Vec2> corners;
    for (int i = 0; i < (isRound[index] ? kCircleCorners : cpPolyShapeGetCount(shape)); ++i) {
        const cpVect corner = isRound[index]
                                  ? cpvadd(cpCircleShapeGetOffset(shape),
                                           cpvmult(cpvforangle(2 * std::numbers::pi * i / kCircleCorners),
                                                   cpCircleShapeGetRadius(shape)))
                                  : cpPolyShapeGetVert(shape, i);
        corners.push_back(fromLibrary(cpBodyLocalToWorld(solid, corner)));
    }
    return corners;
}

// -- the space

PhysicsWorld::Space::Space() {
    // The library's own filters stay unused, as they would also hide the contacts of bodies that don't push
    // each other.
    cpCollisionHandler* const handler = cpSpaceAddDefaultCollisionHandler(library);
    handler->beginFunc = begin;
    handler->separateFunc = separate;
    handler->userData = this;
}

PhysicsWorld::Space::~Space() {
    members.clear();
    cpSpaceFree(library);
}

void PhysicsWorld::Space::readNodes() {
    for (const auto& member : members) {
        if (!member->solid) {
            member->enter(library);
            spread(*member);
        }
        member->readNode();
    }
}

void PhysicsWorld::Space::spread(Member& newcomer) const {
    const cpVect place = cpBodyGetPosition(newcomer.solid);
    const auto neighbours = std::ranges::count_if(members, [&](const auto& other) {
        return other.get() != &newcomer && other->solid && other->body->dynamic &&
               cpvnear(cpBodyGetPosition(other->solid), place, kSpiralGap * members.size());
    });
    if (newcomer.body->dynamic && neighbours > 0)
        cpBodySetPosition(newcomer.solid, cpvadd(place, cpvmult(cpvforangle(kSpiralTurn * neighbours),
                                                                kSpiralGap * std::sqrt(neighbours))));
}

void PhysicsWorld::Space::step(double seconds) {
    readNodes();
    isStepping = true;
    cpSpaceStep(library, seconds);
    isStepping = false;
    dropLeavers();
    for (const auto& member : members)
        if (member->solid && member->body->dynamic)
            member->writeNode();
}

void PhysicsWorld::Space::dropLeavers() {
    std::erase_if(members, [](const auto& member) { return !member->body; });
}

PhysicsWorld::Space::Pair PhysicsWorld::Space::membersOf(const cpArbiter* arbiter) {
    CP_ARBITER_GET_BODIES(arbiter, first, second);
    return {static_cast<Member*>(cpBodyGetUserData(first)), static_cast<Member*>(cpBodyGetUserData(second))};
}

cpBool PhysicsWorld::Space::begin(cpArbiter* arbiter, cpSpace*, cpDataPointer self) {
    Space& space = *static_cast<Space*>(self);
    const auto [first, second] = membersOf(arbiter);
    Touching& touch = space.touching[std::minmax(first, second)];
    if (touch.shapePairs++ == 0 && first->body && second->body) {
        const Body &a = *first->body, &b = *second->body;
        const bool collides = a.isSolid && b.isSolid, isReported = a.isReported && b.isReported;
        const bool isKept = !isReported || space.report(*first, *second);
        touch.pushes = collides && isKept;
    }
    return touch.pushes && first->body && second->body;
}

void PhysicsWorld::Space::separate(cpArbiter* arbiter, cpSpace*, cpDataPointer self) {
    auto& touching = static_cast<Space*>(self)->touching;
    const auto [first, second] = membersOf(arbiter);
    if (const auto touch = touching.find(std::minmax(first, second));
        touch != touching.end() && --touch->second.shapePairs == 0)
        touching.erase(touch);
}

bool PhysicsWorld::Space::report(const Member& first, const Member& second) {
    bool isKept = true;
    // A copy, as a listener may add others.
    for (const auto& entry : std::vector(engineState().contactListeners)) {
        const auto listener = entry.lock();
        if (listener && !listener->ended && listener->node.isRunning() && first.body && second.body)
            isKept &= listener->contact(*first.body->owner, *second.body->owner);
    }
    return isKept;
}

// -- the world

PhysicsWorld& PhysicsWorld::of(const Node& node) {
    const Node* root = &node;
    while (root->parent())
        root = root->parent();
    const auto* scene = dynamic_cast<const Scene*>(root);
    if (!scene)
        scene = Screen::scene();
    ASSERT(scene, "a world belongs to a scene");
    if (!scene->physics)
        scene->physics = std::make_shared<PhysicsWorld>();
    return *scene->physics;
}

float PhysicsWorld::frameTime(float seconds) {
    return std::min(seconds, kLongestFrame);
}

void PhysicsWorld::forceDebugDrawing(bool value) {
    isDebugDrawingForced = value;
}

void PhysicsWorld::hideGreeting() {
    std::fflush(stdout);
    const int output = dup(STDOUT_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDOUT_FILENO);
    close(nowhere);
    cpSpaceFree(cpSpaceNew());
    std::fflush(stdout);
    dup2(output, STDOUT_FILENO);
    close(output);
}

PhysicsWorld::PhysicsWorld() = default;
PhysicsWorld::~PhysicsWorld() = default;

void PhysicsWorld::setGravity(Vec2 value) {
    if (std::isfinite(value.x + value.y))
        pull = value;
}

void PhysicsWorld::setSpeed(float value) {
    if (std::isfinite(value) && value >= 0)
        speed = value;
}

void PhysicsWorld::stepByHand(Vec2 gravity) {
    setGravity(gravity);
    setAutomaticStepping(false);
    setDebugDrawing(false);
}

void PhysicsWorld::step(float seconds) {
    if (!std::isfinite(seconds) || seconds <= 0)
        return;
    ASSERT(!space || !space->isStepping, "a listener can't step the world");
    const double parts = std::ceil(seconds / kLongestStep);
    for (double i = 0; i < parts && space; ++i) {
        cpSpaceSetGravity(space->library, toLibrary(pull));
        space->step(seconds / parts);
        ++stepsDone;
        dropEmptySpace();
    }
}

void PhysicsWorld::stepFrame(float seconds, int steps) {
    stepFrame(seconds, [steps] { return steps; });
}

void PhysicsWorld::stepFrame(float seconds, const std::function<int()>& steps) {
    for (int done = 0; done < steps(); ++done)
        step(frameTime(seconds) / 2);
}

void PhysicsWorld::finishFrame(float seconds) {
    if (automatic)
        step(frameTime(seconds) * speed);
}

void PhysicsWorld::draw(DrawList& list) {
    if (!space || !(outlined || isDebugDrawingForced))
        return;
    space->readNodes();
    for (const auto& member : space->members)
        for (std::size_t i = 0; i < member->shapes.size(); ++i)
            drawOutline(list, member->outline(i), member->body->dynamic ? kDynamicOutline : kStaticOutline);
}

int PhysicsWorld::bodyCount() const {
    const auto isHere = [](const auto& member) { return member->body != nullptr; };
    return space ? static_cast<int>(std::ranges::count_if(space->members, isHere)) : 0;
}

void PhysicsWorld::add(Body& body) {
    if (!space)
        space = std::make_unique<Space>();
    space->members.push_back(std::make_unique<Member>(body));
}

void PhysicsWorld::remove(const Body& body) {
    for (const auto& member : space->members)
        if (member->body == &body)
            member->body = nullptr;
    if (space->isStepping)
        return;
    space->dropLeavers();
    dropEmptySpace();
}

// The order in which the library solves contacts depends on all that a space has ever held. With a new
// space for each game, a level plays the same way whatever was played before.
void PhysicsWorld::dropEmptySpace() {
    if (space->members.empty())
        space.reset();
}
