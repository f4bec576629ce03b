#include "puzzles/PuzzleParts.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Engine.h"
#include "engine/tree/MakeNode.h"
#include "minigames/hub/PlayerSelection.h"
#include "ui/ProductBody.h"

#include <algorithm>
#include <cmath>

namespace PuzzleParts {

namespace {

constexpr float kGravity = -40.81f;
// Timers decide when a game is won or lost, so the world keeps up with the clock down to ten frames a second.
constexpr float kLongestFrame = 0.1f;
constexpr Material kWall{.restitution = 0};
constexpr Material kStone{.density = 0.5f, .restitution = 0};

constexpr Picture kBlast{Folders::kImagesMiniGamePullDerudi, "BOOM.png"};
constexpr float kSwellSeconds = 0.25f, kFadeSeconds = 0.35f;

template <class T> Weak<T> put(Node& parent, const std::shared_ptr<T>& node, const Place& place) {
    node->setPosition(place.at);
    node->setScale(place.scale.x, place.scale.y);
    node->setRotation(place.rotation);
    return parent.add(node, place.z);
}

// Steps the physics world of the scene that holds the game.
class Stepper : public Node {
public:
    bool init(int steps) {
        // Steps of one length, however long the frames are: if their length changed, the things in a heap
        // would kick each other away.
        eachFrame("physicsUpdate", [this, steps, due = 0.f](float seconds) mutable {
            due += steps * std::min(seconds, kLongestFrame) / Engine::kNominalFrame;
            const int count = static_cast<int>(std::lround(due));
            due -= count;
            PhysicsWorld::of(*this).stepFrame(Engine::kNominalFrame, count);
        });
        return true;
    }

    void enteredScene() override { PhysicsWorld::of(*this).stepByHand({0, kGravity * parent()->scale()}); }
};

} // namespace

Weak<Sprite> addPicture(Node& parent, const Picture& picture, const Place& place) {
    auto sprite = Sprite::create(picture.folder + picture.file);
    if (!sprite) {
        sprite = Sprite::create();
        sprite->setContentSize(picture.size);
    }
    return put(parent, sprite, place);
}

void showBlast(Node& parent, const Place& place, float endScale) {
    addPicture(parent, kBlast, place)
        ->run(act::sequence(
            {act::scaleTo(kSwellSeconds, endScale), act::fadeOut(kFadeSeconds), act::removeSelf()}));
}

void playSound(const char* file) {
    if (file)
        Audio::playEffect(Folders::kReplaceSoundMinigame + file);
}

void Creature::play(int sequence) const {
    if (body)
        body->startNewAnimation(sequence);
}

Creature addCreature(Node& parent, const Place& place, const CreatureLook& look) {
    const auto holder = put(parent, Node::create(), place);
    holder->setName("creature");
    const auto body =
        holder->add(ProductBody::create(PlayerSelection::getSelectedProductId(), look.age, false));
    if (body) {
        body->setScale(look.facesRight ? -1 : 1, 1);
        body->startNewAnimation(look.sequence);
        if (look.hasShadow)
            body->addShadow();
    }
    return {holder, body};
}

void startWorld(Node& field, int stepsPerFrame) {
    field.add(makeNode<Stepper>(stepsPerFrame));
}

Weak<Node> addWall(Node& parent, const Box& box) {
    const auto wall = put(parent, Node::create(), {.at = box.center, .rotation = box.rotation});
    makeWall(*wall, Body::box(box.size));
    return wall;
}

Weak<Node> addWall(Node& parent, const Polygon& corners) {
    const auto wall = parent.add(Node::create());
    makeWall(*wall, Body::polygon(corners));
    return wall;
}

void makeWall(Sprite& picture, Size inset) {
    const Size size = picture.contentSize();
    makeWall(picture, Body::box({size.width - inset.width, size.height - inset.height}));
}

void makeWall(Node& node, const std::shared_ptr<Body>& shape) {
    shape->setMaterial(kWall);
    shape->setDynamic(false);
    node.setBody(shape);
}

std::vector<Weak<Sprite>> addBalls(Node& parent, const Balls& kind, Vec2 at, int count) {
    std::vector<Weak<Sprite>> balls;
    for (int i = 0; i < count; ++i) {
        const auto ball = addPicture(parent, kind.picture, {at, {kind.scale, kind.scale}, kind.z});
        ball->setName(kind.picture.file);
        ball->setBody(Body::circle(ball->contentSize().height / 2 - kind.rim, kind.material));
        balls.push_back(ball);
    }
    return balls;
}

Weak<Sprite> addStone(Node& parent, const Picture& picture, const Place& place) {
    const auto stone = addPicture(parent, picture, place);
    stone->setBody(Body::box(stone->contentSize(), kStone));
    return stone;
}

void Pin::pull(Vec2 way, float seconds) const {
    picture->run(act::sequence({act::moveBy(seconds, way), act::fadeOut(kFadeSeconds)}));
    if (blocker)
        blocker->run(act::moveBy(seconds, way));
}

} // namespace PuzzleParts
