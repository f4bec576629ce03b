#include "features/walk/GameView.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Random.h"
#include "features/walk/GameScene.h"
#include "features/walk/Meadow.h"
#include "features/walk/ProductHabitat.h"
#include "features/walk/Walker.h"
#include "ui/Layout.h"
#include "ui/PathArrows.h"

#include <algorithm>
#include <cmath>

namespace {

using Meadow::kSize;

constexpr int kPlot = 1;
constexpr Vec2 kPlotPlace{805, 640}, kPlayerStart{805, 340}, kStashPlace{1005, 980};
constexpr PictureSpot kStash{
    .folder = Folders::kImagesIdleHabitat, .file = "foodStash.png", .at = {}, .scale = 1.5f};
constexpr int kPlayerZ = 1;

constexpr float kSpeed = 5;    // per frame, as seen in the window
constexpr float kMargin = 100; // the player stays this far from the edges
constexpr float kLeastZoom = 1, kMostZoom = 1.4f;

// Food flies piece by piece.
constexpr float kFoodScale = 0.8f;
constexpr float kFoodInterval = 0.1f, kFoodFlightSeconds = 0.15f, kFoodFadeSeconds = 0.01f;
constexpr int kFoodSpreadX = 10, kFoodSpreadY = 30;
constexpr Vec2 kFoodLanding{0, 40};

constexpr int kFeedingReward = 100;

// A step that would take the player into the margin is not made.
float stepWithin(float from, float step, float length) {
    return from + step < kMargin || from + step >= length - kMargin ? 0 : step;
}

Weak<Sprite> addFood(Node& world, Vec2 place) {
    const auto food = world.add(Sprite::create());
    food->setPicture(Folders::kImagesIdleHabitat + "food.png");
    food->setScale(kFoodScale);
    food->setPosition(place);
    return food;
}

} // namespace

bool GameView::init(GameScene* owner) {
    scene = owner;
    setContentSize(kSize);
    add(Meadow::create());
    plot = add(ProductHabitat::create(kPlot));
    plot->setPosition(kPlotPlace);
    loadStash();
    arrows = add(PathArrows::create(1));
    arrows->lead({}, {kSize.width, kSize.height}); // makes as many arrows as any walk needs
    player = add(Walker::create(), kPlayerZ);
    player->setPosition(kPlayerStart);
    updatePathSprites();

    setZoomScale(kMostZoom);
    run(act::follow(*player, {0, 0, kSize.width, kSize.height}));
    listenToPinches();
    return true;
}

// The stash's position is the lower left corner of its box, but the middle of the drawn cart.
void GameView::loadStash() {
    stash = add(Node::create());
    stash->setPosition(kStashPlace);
    if (const auto cart = Layout(*stash, Layout::Units::Own).picture(kStash))
        stash->setContentSize(cart->scaledSize());
}

// -- the errand

void GameView::steer(Vec2 velocity) {
    const Vec2 from = player->position(), wanted = velocity * (kSpeed / zoom);
    const Vec2 step{stepWithin(from.x, wanted.x, kSize.width), stepWithin(from.y, wanted.y, kSize.height)};
    if (step == Vec2{})
        return checkPlayerCollision();
    player->setPosition(from + step);
    player->face(velocity.x > 0);
    updatePathSprites();
}

void GameView::checkPlayerCollision() {
    const Rect goal = currentStage == Stage::GoToStash ? stash->boundingBox() : plot->getLockedBoundingBox();
    if (!player->hitBox().intersects(goal))
        return;
    switch (currentStage) {
    case Stage::GoToPlot:
        if (scene->coins() < plot->price())
            return;
        scene->addToCoinRes(-plot->price());
        plot->unlockHabitat();
        currentStage = Stage::GoToStash;
        break;
    case Stage::GoToStash:
        showFoodCollectAnimation();
        currentStage = Stage::CarryFood;
        break;
    case Stage::CarryFood:
        showFoodFeedingAnimation();
        currentStage = Stage::Fed;
        break;
    case Stage::Fed:
        return;
    }
    updatePathSprites();
}

void GameView::updatePathSprites() {
    if (currentStage == Stage::Fed)
        return arrows->clear();
    arrows->lead(player->position(), currentStage == Stage::GoToStash ? kStashPlace : kPlotPlace);
}

void GameView::showFoodCollectAnimation() {
    for (int i = 0; i < Walker::kMostFood; ++i) {
        const Vec2 spread{static_cast<float>(Random::between(-kFoodSpreadX, kFoodSpreadX)),
                          static_cast<float>(Random::between(0, kFoodSpreadY))};
        const auto food = addFood(*this, kStashPlace + spread);
        food->setOpacity(0);
        food->run(act::sequence({act::delay(i * kFoodInterval), act::fadeIn(kFoodFadeSeconds),
                                 act::moveTo(kFoodFlightSeconds, player->position() + kFoodLanding),
                                 act::call([this, i] { player->showFood(i, true); }), act::removeSelf()}));
    }
}

// Each piece swings back before it flies. The first one to arrive brings the coins.
void GameView::showFoodFeedingAnimation() {
    const Vec2 from = player->position(), back = from + (from - kPlotPlace) * 0.5f;
    for (int i = 0; i < Walker::kMostFood; ++i) {
        const auto arrive = [this, i] {
            player->showFood(i, false);
            if (i == 0)
                plot->showCoinSpawn(player->position(), [this] { scene->addToCoinRes(kFeedingReward); });
        };
        addFood(*this, from)
            ->run(act::sequence({act::delay(i * kFoodInterval + kFoodFadeSeconds),
                                 act::bezierTo(kFoodFlightSeconds, from, back, kPlotPlace), act::call(arrive),
                                 act::removeSelf()}));
    }
}

// -- zoom

void GameView::setZoomScale(float value) {
    zoom = std::clamp(value, kLeastZoom, kMostZoom);
    setScale(zoom * deviceScale());
}

// The joystick hears the same fingers, so the first finger of a pinch also steers.
void GameView::listenToPinches() {
    const auto lifted = [this](const Touch& touch) {
        fingers.erase(touch.finger);
        fingersChanged();
    };
    listenTouches({
        .began =
            [this](const Touch& touch) {
                fingers[touch.finger] = touch.location;
                fingersChanged();
                return true;
            },
        .moved =
            [this](const Touch& touch) {
                fingers[touch.finger] = touch.location;
                if (const float distance = fingerDistance(); distance > 0 && pinchDistance > 0)
                    setZoomScale(pinchZoom * distance / pinchDistance);
            },
        .ended = lifted,
        .cancelled = lifted,
        .swallows = false,
    });
}

void GameView::fingersChanged() {
    pinchDistance = fingerDistance();
    pinchZoom = zoom;
}

// 0 unless exactly two fingers are down.
float GameView::fingerDistance() const {
    if (fingers.size() != 2)
        return 0;
    const Vec2 way = fingers.begin()->second - fingers.rbegin()->second;
    return std::hypot(way.x, way.y);
}
