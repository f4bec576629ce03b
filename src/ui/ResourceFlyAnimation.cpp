#include "ui/ResourceFlyAnimation.h"

#include "core/GameApplication.h"
#include "data/IdleResources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Random.h"
#include "ui/Counters.h"

#include <algorithm>
#include <cmath>

// Times count from an icon's own start.
struct ResourceFlight::Course {
    bool bursts;
    float fadeStart; // a little before the icon arrives
};

namespace {

constexpr ResourceFlight::Course kFly{true, 1.45f};
constexpr ResourceFlight::Course kClaim{false, 0.75f};

constexpr char kSpawnTimer[] = "addSprite";
constexpr float kSpawnSeconds = 0.05f;
constexpr float kBurstSeconds = 0.5f, kHoverSeconds = 0.2f, kCurveSeconds = 0.9f, kFadeSeconds = 0.25f;
constexpr float kHalfTurn = 180, kHalfTurnSeconds = 0.5f;

// In design points.
constexpr int kBurstReach = 87;
constexpr int kBendWidth = 50, kBendHeight = 100;

// In whole units of the window.
float randomLength(int lowest, int highest) {
    return std::trunc(GameApplication::sharedApplication()->deviceScale * Random::between(lowest, highest));
}

} // namespace

bool ResourceFlight::init(const Course& way, const std::string& iconFile, int count, Vec2 from, Vec2 to) {
    course = &way;
    iconPath = iconFile;
    iconCount = std::clamp(count, 1, kMostIcons);
    toPoint = to;
    setPosition(from);
    every(kSpawnTimer, kSpawnSeconds, [this] { addSprite(); });
    return true;
}

void ResourceFlight::addSprite() {
    const int index = spawnedCount++;
    if (spawnedCount == iconCount)
        cancel(kSpawnTimer);

    auto icon = Sprite::create();
    icon->setPicture(iconPath);
    icon->setScale(GameApplication::sharedApplication()->deviceScale);
    icon->setRotation(kHalfTurn * index);
    add(icon, index);
    icon->run(act::forever(act::sequence(
        {act::rotateTo(kHalfTurnSeconds, kHalfTurn), act::rotateTo(kHalfTurnSeconds, 2 * kHalfTurn)})));

    const float side = index % 2 == 1 ? 1 : -1;
    const Vec2 bend = Vec2{randomLength(0, kBendWidth - 1), randomLength(0, kBendHeight - 1)} * side;
    std::vector<ActionPtr> way;
    Vec2 start;
    if (course->bursts) {
        start = {randomLength(-kBurstReach, kBurstReach), randomLength(-kBurstReach, kBurstReach)};
        way = {act::moveTo(kBurstSeconds, start), act::delay(kHoverSeconds)};
    }
    way.push_back(act::bezierTo(kCurveSeconds, start, bend, fromWindow(toPoint)));
    icon->run(act::sequence(std::move(way)));
    icon->run(act::sequence(
        {act::delay(course->fadeStart), act::fadeOut(kFadeSeconds), act::call([this] { iconFaded(); })}));
}

void ResourceFlight::iconFaded() {
    if (++fadedCount < iconCount)
        return;
    landed();
    removeFromParent();
}

std::shared_ptr<ResourceFlyAnimation> ResourceFlyAnimation::create(int resourceType, int iconCount, Vec2 from,
                                                                   Vec2 to) {
    return makeNode<ResourceFlyAnimation>(kFly, Counters::icon(resourceType), iconCount, from, to);
}

void ResourceFlyAnimation::landed() {
    if (const auto alive = delegate.lock())
        alive->removeAfterAnimation();
}

std::shared_ptr<ResourceClaimAnimation> ResourceClaimAnimation::create(int resourceType, int iconCount,
                                                                       Vec2 from, Vec2 to) {
    const std::string icon = resourceType == IdleResources::kCash ? Counters::idleIcon(resourceType)
                                                                  : Counters::icon(resourceType);
    return makeNode<ResourceClaimAnimation>(kClaim, icon, iconCount, from, to);
}
