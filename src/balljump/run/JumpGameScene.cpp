#include "balljump/run/JumpGameScene.h"

#include "ads/AdBanner.h"
#include "ads/VideoAdsManager.h"
#include "balljump/JumpGameOver.h"
#include "balljump/JumpScreen.h"
#include "balljump/NativeInterface.h"
#include "balljump/Universal.h"
#include "balljump/chests/PGBoardKeys.h"
#include "balljump/run/BallBody.h"
#include "balljump/run/RevivePanel.h"
#include "balljump/run/SpawnManager.h"
#include "core/GameApplication.h"
#include "engine/physics/Body.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/tree/Input.h"
#include "ui/HudLayers.h"
#include "ui/KeyRow.h"

#include <algorithm>

namespace {

using NativeInterface::Sound;

constexpr Size kRoom{640, 840};
constexpr float kRoadHeight = -75;
constexpr Vec2 kSpawnerAt{1, 0.5f}, kSpawnerShift{0, 25};
constexpr int kBallLayer = 20, kReviveLayer = 100;

constexpr float kGroundTop = -100, kGroundThickness = 548; // `kGroundTop` counts from the field's middle
constexpr float kSweeperX = -775, kSweeperWidth = 200;

constexpr TextSpot kScore{.fontSize = 105, .at = {0.5f, 1 / 1.18f}, .z = 1};
constexpr TextSpot kCoins{60, {1, 1}, {-125, -50}, 1, {150, 100}, Align::Right};
constexpr PictureSpot kCoinIcon{JumpScreen::kFolder, "menuCoin.png", {1, 1}, {-25, -50}};
constexpr Vec2 kKeyRowCorner{25, -40}; // from the panel's top left corner to the row's
constexpr float kKeyRowScale = 0.75f;
constexpr int kKeyRowOpacity = 128;

constexpr Sound kJumpSounds[RunState::kJumps] = {Sound::FirstJump, Sound::SecondJump, Sound::ThirdJump};
constexpr float kGameOverSeconds = 1.5f;

Weak<JumpGameScene> newest;

} // namespace

Weak<JumpGameScene> JumpGameScene::createPhysicsWorld() {
    Node* const hud = GameApplication::sharedApplication()->hud;
    return hud ? hud->add(makeNode<JumpGameScene>(), HudLayers::kButtons) : nullptr;
}

Weak<JumpGameScene> JumpGameScene::sharedManager() {
    return newest;
}

bool JumpGameScene::init() {
    if (!initWithTouch())
        return false;
    Universal::setCoins(0);

    JumpScreen::loadScenery(*this);
    field = addField(kRoom);
    JumpScreen::addRoad(*field, kRoadHeight);
    loadCounters();

    const Layout layout(*field, Layout::Units::Own);
    const Size room = field->contentSize();
    addWall(RunTag::kGround, {room.width, kGroundThickness},
            layout.point({0.5f, 0.5f}, {0, kGroundTop - kGroundThickness / 2}));
    addWall(RunTag::kSweeper, {kSweeperWidth, room.height}, layout.point({0, 0.5f}, {kSweeperX, 0}));
    ball = field->add(BallBody::create(*this, field->scale()), kBallLayer);
    ball->setPosition(layout.point(JumpScreen::kBallAt, {}));
    spawner = field->add(SpawnManager::create(state));
    spawner->setPosition(
        layout.point(kSpawnerAt, kSpawnerShift + Vec2{0, JumpScreen::roadLift(*field, kSpawnerAt.x)}));

    listenContacts([this](Node& first, Node& second) { return onContactBegin(first, second); });
    eachFrame("update", [this](float seconds) { update(seconds); });
    newest = this;
    JumpScreen::open(*this, "JumpGameScene");
    AdBanner::show();
    return true;
}

void JumpGameScene::enteredScene() {
    PhysicsWorld::of(*this).stepByHand({0, kGravity * field->scale()});
}

void JumpGameScene::loadCounters() {
    const Layout layout(*this);
    scoreLabel = layout.text(kScore, "0");
    coinLabel = layout.text(kCoins, "0");
    addLabelShadow(*scoreLabel);
    addLabelShadow(*coinLabel);
    layout.picture(kCoinIcon);

    keyRow = add(KeyRow::create(PGBoardKeys::getUnlockedKeysAmount()));
    keyRow->setPicture(Folders::kImagesMiniGamePuzzleGame + "puzzle-game-unlocked-bg-shadow.png");
    keyRow->setOpacity(kKeyRowOpacity);
    keyRow->setScale(kKeyRowScale * layout.unit());
    keyRow->setAnchor({0, 1});
    keyRow->setPosition(layout.point({0, 1}, kKeyRowCorner));
    // In a low window a long score would reach into the key row.
    scoreLabel->setY(
        std::min(scoreLabel->position().y, keyRow->boundingBox().y - kScore.fontSize / 2 * layout.unit()));
}

void JumpGameScene::loadUnlockedKeys() {
    keyRow->setKeys(PGBoardKeys::getUnlockedKeysAmount());
}

void JumpGameScene::addWall(int tag, Size size, Vec2 middle) {
    const auto wall = field->add(Node::create());
    wall->setTag(tag);
    wall->setPosition(middle);
    Body& body = *wall->setBody(Body::box(size, {.restitution = 0}));
    body.setDynamic(false);
    body.setReported(true);
}

void JumpGameScene::update(float seconds) {
    if (!state.hasCrashed())
        TapRuns::carryOn(); // quick taps are jumps, even right after a window has opened or closed
    // A crash or a boost changes the speed in the middle of a frame.
    PhysicsWorld::of(*this).stepFrame(seconds, [this] { return static_cast<int>(2 * state.speed()); });
    scoreLabel->setText(std::to_string(state.score));
    coinLabel->setText(std::to_string(state.coins));
}

bool JumpGameScene::onTouchBegan(const Touch&) {
    if (state.tap()) {
        NativeInterface::playSound(kJumpSounds[state.jumps - 1]);
        ball->addForce({0, kJumpVelocity * field->scale()});
    }
    return true;
}

bool JumpGameScene::onContactBegin(Node& first, Node& second) {
    for (const auto& [one, other] : {std::pair{&first, &second}, {&second, &first}})
        if (one == ball.get() ? ball->collitionResponse(other->tag()) : one->tag() == RunTag::kSweeper)
            other->removeFromParent();
    return true;
}

void JumpGameScene::scheduleGameOver() {
    once("gameOverCall", kGameOverSeconds, [this] { gameOverCall(); });
}

void JumpGameScene::gameOverCall() {
    AdBanner::remove();
    if (VideoAdsManager::sharedManager()->isVideoAdsAvailable())
        add(RevivePanel::create(*this), kReviveLayer);
    else
        end();
}

void JumpGameScene::revive() {
    ball->revive();
}

void JumpGameScene::end() {
    removeFromParent();
    Universal::SCORE = state.score;
    JumpGameOver::createGameOverScene(state.coins);
}
