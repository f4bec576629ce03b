#include "balljump/run/BallBody.h"

#include "balljump/JumpScreen.h"
#include "balljump/NativeInterface.h"
#include "balljump/Universal.h"
#include "balljump/chests/PGBoardKeys.h"
#include "balljump/run/JumpGameScene.h"
#include "balljump/run/RunTag.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Particles.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/physics/Body.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"

namespace {

using JumpScreen::kFolder;
using NativeInterface::Sound;

constexpr Vec2 kSkeletonAt{0, -50}, kShadowAt{0, -40};
constexpr int kShadowLayer = 1;
constexpr PictureSpot kBubble{.folder = kFolder, .file = "bubble.png", .z = 200};
constexpr PictureSpot kFlash{.folder = kFolder, .file = "effect.png", .z = 200, .scale = 0.1f};
constexpr float kFlashGrowSeconds = 0.15f, kFlashStaySeconds = 0.25f;

constexpr float kDamping = 0.05f, kVelocityLimit = 155;

constexpr char kPowerTimer[] = "powerUp", kBlinkTimer[] = "blink";
constexpr float kPowerSeconds = 5, kBlinkSeconds = 2;
constexpr float kBlinkBeatSeconds = 0.2f;
constexpr int kBlinkOpacity = 64, kBlinkAction = 10;

constexpr float kCrashedScale = 0.001f, kScalingSeconds = 0.2f;
constexpr float kBurstScale = 3;
constexpr int kBurstLayer = 4;
const ParticleStyle kBurst{.total = 90,
                           .duration = 1,
                           .life = 1.5f,
                           .speed = 200,
                           .gravity = {0, -260},
                           .startSize = 15,
                           .endColor = {1, 1, 1, 0},
                           .removeWhenFinished = true};

} // namespace

void BallBody::preload() {
    for (const PictureSpot& spot : {kBubble, kFlash})
        Texture::load(spot.folder + spot.file);
    Texture::load(Universal::getCurrentBall().image);
}

bool BallBody::init(JumpGameScene& run, float unit) {
    scene = &run;
    setScale(kScale);
    skeleton = add(Universal::getCurrentBall().getAnimation());
    if (skeleton)
        skeleton->setPosition(kSkeletonAt);
    shadow = add(Sprite::create(), kShadowLayer);
    shadow->setPicture(kFolder + "shadow.png");
    shadow->setPosition(kShadowAt);
    loadPhysicsProperty(unit);
    return true;
}

void BallBody::loadPhysicsProperty(float unit) {
    Body& ball = *setBody(Body::circle(kRadius, {.density = 1, .restitution = 0}));
    ball.setMass(1);
    ball.setDamping(kDamping);
    ball.setVelocityLimit(kVelocityLimit * unit);
    ball.setRotationLocked(true);
    ball.setReported(true);
}

void BallBody::addForce(Vec2 impulse) {
    body()->setVelocity({});
    body()->applyImpulse(impulse);
    shadow->setVisible(false);
}

bool BallBody::collitionResponse(int tag) {
    const bool isNoticed = scene->state.touch(tag);
    switch (tag) {
    case RunTag::kGround:
        shadow->setVisible(true);
        if (isNoticed)
            NativeInterface::playSound(Sound::Land);
        return false;
    case RunTag::kObstacle:
        if (isNoticed)
            scene->state.hasCrashed() ? crash() : recover();
        return false;
    case RunTag::kCoin:
    case RunTag::kKey:
    case RunTag::kShield:
    case RunTag::kBoost:
        if (isNoticed)
            pickUp(tag);
        return true;
    default:
        return false;
    }
}

void BallBody::pickUp(int tag) {
    if (tag == RunTag::kShield || tag == RunTag::kBoost)
        return powerUp(tag);
    NativeInterface::playSound(Sound::Click);
    if (tag == RunTag::kCoin)
        return;
    PGBoardKeys::addUnlockedKeysAmount(1);
    scene->loadUnlockedKeys();
    sendPlainEvent("gaeGameScene_KeysEarn");
}

void BallBody::powerUp(int tag) {
    const Layout layout(*this, Layout::Units::Own);
    removeChild(bubble);
    bubble = layout.picture(kBubble);
    if (bubble)
        Layout(*bubble, Layout::Units::Own)
            .picture({kFolder, tag == RunTag::kBoost ? "boost.png" : "shield.png"});
    if (const auto flash = layout.picture(kFlash))
        flash->run(act::sequence({act::scaleTo(kFlashGrowSeconds, 1), act::delay(kFlashStaySeconds),
                                  act::scaleTo(kFlashGrowSeconds, kFlash.scale), act::removeSelf()}));

    cancel(kPowerTimer);
    once(kPowerTimer, kPowerSeconds, [this] { revive(); });
}

void BallBody::revive() {
    scene->state.revive();
    recover();
}

void BallBody::recover() {
    cancel(kPowerTimer);
    removeChild(bubble);
    run(act::scaleTo(kScalingSeconds, kScale));
    shadow->setVisible(true);
    if (skeleton && !skeleton->isActing(kBlinkAction))
        skeleton->run(act::forever(act::sequence(
                          {act::fadeTo(kBlinkBeatSeconds, kBlinkOpacity), act::fadeIn(kBlinkBeatSeconds)})),
                      kBlinkAction);
    cancel(kBlinkTimer);
    once(kBlinkTimer, kBlinkSeconds, [this] {
        if (skeleton) {
            skeleton->stopTagged(kBlinkAction);
            skeleton->setOpacity(255);
        }
        scene->state.endBlink();
    });
}

void BallBody::crash() {
    NativeInterface::playSound(Sound::Crash);
    Universal::offerScore(scene->state.score);
    Universal::setCoins(scene->state.coins);
    scene->scheduleGameOver();
    death();
}

void BallBody::death() {
    stopActions();
    run(act::scaleTo(kScalingSeconds, kCrashedScale));
    shadow->setVisible(false);

    ParticleStyle style = kBurst;
    style.picture = Universal::getCurrentBall().image;
    if (const auto burst = parent()->add(Particles::create(style), kBurstLayer)) {
        burst->setScale(kBurstScale);
        burst->setPosition(position());
    }
}
