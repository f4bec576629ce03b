#include "balljump/run/SpawnManager.h"

#include "balljump/JumpScreen.h"
#include "balljump/Universal.h"
#include "balljump/run/RunState.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Sprite.h"
#include "engine/physics/Body.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/ShapeFiles.h"

namespace {

constexpr Vec2 kVelocity{-36.24f, -10.344f};              // per second of the physics world's time
constexpr float kGroundOffsets[] = {83, 124.36f, 91.14f}; // by screen class
constexpr float kWidthsBeyondEdge = 2;

constexpr char kRingBack[] = "ringback";
constexpr int kRingBackLayer = 19; // just below the ball

Weak<SpawnManager> newest;

std::string pictureOf(const std::string& name) {
    return JumpScreen::kFolder + name + ".png";
}

} // namespace

Weak<SpawnManager> SpawnManager::sharedManager() {
    return newest;
}

void SpawnManager::preload() {
    for (const char* file : {"multiple.plist", "multiple2.plist"})
        ShapeFiles::load(JumpScreen::kFolder + file);
    for (const SpawnKind& kind : SpawnRules::kKinds)
        Texture::load(pictureOf(kind.name));
    Texture::load(pictureOf(kRingBack));
}

bool SpawnManager::init(RunState& run) {
    state = &run;
    groundOffset = kGroundOffsets[static_cast<int>(Universal::DEVICE)];
    eachFrame("update", [this](float seconds) { update(seconds); });
    newest = this;
    return true;
}

void SpawnManager::update(float seconds) {
    if (const SpawnKind* kind = rules.advance(PhysicsWorld::frameTime(seconds), state->speed(), state->score))
        addObstacle(*kind);
}

void SpawnManager::addObstacle(const SpawnKind& kind) {
    if (!send(kind.name, kind.height, kind.tag, 0))
        return;
    if (&kind == &SpawnRules::kKinds[SpawnRules::kRing])
        send(kRingBack, kind.height, RunTag::kRingBack, kRingBackLayer);
}

Node* SpawnManager::send(const std::string& name, float height, int tag, int z) {
    const auto thing = parent()->add(Sprite::create(pictureOf(name)), z);
    if (!thing)
        return nullptr;
    thing->setName(name);
    thing->setTag(tag);
    thing->setPosition(position() +
                       Vec2{kWidthsBeyondEdge * thing->contentSize().width, groundOffset + height});

    Body& body = *thing->setBody(ShapeFiles::createBody(name, thing->contentSize()));
    body.setMass(1);
    body.setGravityEnabled(false);
    body.setVelocity(kVelocity * parent()->scale());
    // The ball hears of the contact, but is never pushed.
    body.setSolid(false);
    body.setReported(true);
    return thing;
}
