#include "puzzles/pins/PullThePin.h"

#include "core/GameApplication.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "minigames/StoredCounter.h"
#include "puzzles/Burst.h"
#include "puzzles/pins/PullThePinLevels.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/HudLayers.h"

using namespace PuzzleParts;

namespace {

constexpr StoredCounter kWins{"Pull_The_Pin_Level_", 1};
constexpr int kLandscapes = 4;

constexpr Folder kFolder = Folders::kImagesMiniGamePullThePin;
constexpr Size kNeeded{720, 860};

// On the ground, from its lower left corner. The boxes leave a shaft that ends in the cart.
constexpr Picture kCart{kFolder, "cart.png"};
constexpr Place kCartPlace{{420, 180}, {0.95f, 0.95f}, 150};
constexpr Place kCreaturePlace{{600, 160}, {1.45f, 1.45f}, 250};
constexpr Box kGroundBoxes[] = {{{-10, 150}, {740, 620}}, {{430, -15}, {185, 325}}, {{630, 150}, {345, 620}}};
constexpr Vec2 kChuteAt{350, 130}; // the height counts from the field's middle

// In the chute's picture, from its lower left corner.
constexpr Picture kColumn{kFolder, "line.png", {295, 535}};
constexpr Place kColumnPlace{{}, {1.05f, 1.05f}, 200};
constexpr Box kLeftWall{{10, 369.5f}, {26, 350}};
const Polygon kColumnWalls[] = {
    {{121, 155}, {185, 102}, {185, 0}, {121, 0}},
    {{200, 521}, {295, 521}, {295, 180}, {260, 180}},
    {{260, 180}, {295, 180}, {295, 0}, {250, 0}},
};

// From the chute's middle.
constexpr struct {
    Picture picture;
    Vec2 at, way;
} kKeys[] = {
    {{kFolder, "key1.png", {50, 400}}, {0, 85}, {30, 380}},
    {{kFolder, "key2.png", {200, 80}}, {-85, 180}, {-200, 80}},
    {{kFolder, "key3.png", {180, 126}}, {-90, 70}, {-200, 140}},
    {{kFolder, "key4.png", {170, 145}}, {-95, -65}, {-200, 170}},
};
constexpr int kKeyLayer = 100;
constexpr float kHalfTip = 12; // half a blocker's thickness at the pin's tip; at the ring it ends in a point

constexpr Balls kCash{kCoin, 1.05f, 1.5f};
constexpr struct {
    Vec2 at;
    int count;
} kHeaps[] = {{{-65, 190}, 4}, {{-65, 95}, 7}};
constexpr Balls kBombBall{{kFolder, "boom.png", {70, 70}}, 1.05f, 8, {0.05f, 0, 0}, 0};
constexpr Vec2 kBombAt{-65, -35};

constexpr Vec2 kDiscAt{-55, -8}; // the disc throws the coins about
constexpr float kDiscBeyondBomb = 60;
constexpr Vec2 kBlastFromBomb{-20, 150}, kBlastFromCart{-30, 170};
constexpr float kBlastScale = 0.15f, kBlastEndScale = 0.3f;
constexpr int kBlastLayer = 200, kBurstLayer = 250;

// Seconds.
constexpr float kPullTime = 0.5f, kGateToWin = 2.25f, kGateToBlast = 1.5f, kBombToExplosion = 0.25f;
constexpr float kCashToExplosion = 0.45f, kCashToDisc = 0.6f, kDiscTime = 0.2f, kCashToLoss = 0.7f;
constexpr float kShrinkTime = 0.15f, kExplosionToBlast = 0.15f, kBlastToLoss = 0.75f;

Polygon blockerOf(Size key, Vec2 at, bool isUpright) {
    const float x = key.width / 2, y = key.height / 2;
    if (isUpright)
        return {at + Vec2{x - kHalfTip, y}, at + Vec2{-x - kHalfTip, -y}, at + Vec2{kHalfTip - x, -y}};
    return {at + Vec2{-x, y}, at + Vec2{x, kHalfTip - y}, at + Vec2{x, -y - kHalfTip}};
}

} // namespace

bool PullThePin::loadPullThePinLevel() {
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (!hud)
        return false;
    if (!PinRules::isSpecialGameDue(PullThePinLevels::getPullThePinLevelsRawLevel()))
        return hud->add(PullThePinLevels::create(), HudLayers::kButtons) != nullptr;
    // Won or not, the next start is a level again.
    PullThePinLevels::updatePullThePinLevelsLevel();
    return hud->add(create(), HudLayers::kButtons) != nullptr;
}

int PullThePin::getPullThePinLevel() {
    return kWins.read();
}

void PullThePin::setPullThePinLevel(int value) {
    kWins.writeWin(value % StoredCounter::kRound);
}

bool PullThePin::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg" + std::to_string(getPullThePinLevel() % kLandscapes + 1) + ".png");
    const auto field = addField(kNeeded);
    ground = field->add(Node::create());
    ground->setX((field->contentSize().width - kNeeded.width) / 2);
    chute = ground->add(Node::create());
    chute->setPosition(kChuteAt + Vec2{0, field->contentSize().height / 2});
    loadSprites();
    loadPhysicsBodies();
    startWorld(*field);
    round.open(*this, GameOverId::kPullThePin, "bg-music-minigames-pull.mp3");
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kPullThePin);
    return true;
}

void PullThePin::loadSprites() {
    addCreature(*ground, kCreaturePlace, {.facesRight = false});
    addPicture(*ground, kCart, kCartPlace)->setName("cart");
    for (const Key key : {kGate, kUpperCash, kLowerCash, kBomb}) {
        const auto picture = addPicture(*chute, kKeys[key].picture, {.at = kKeys[key].at, .z = kKeyLayer});
        picture->setName("key" + std::to_string(key + 1));
        keys[key] = {picture,
                     addWall(*chute, blockerOf(picture->contentSize(), kKeys[key].at, key == kGate))};
    }
    for (const auto& heap : kHeaps)
        addBalls(*chute, kCash, heap.at, heap.count);
    bomb = addBalls(*chute, kBombBall, kBombAt).front();
}

void PullThePin::loadPhysicsBodies() {
    const auto column = addPicture(*chute, kColumn, kColumnPlace);
    addWall(*column, kLeftWall);
    for (const Polygon& wall : kColumnWalls)
        addWall(*column, wall);
    for (const Box& box : kGroundBoxes)
        addWall(*ground, box);
}

bool PullThePin::onTouchBegan(const Touch& touch) {
    for (const Key key : {kGate, kUpperCash, kLowerCash, kBomb}) {
        if (keys[key].picture->covers(touch.location)) {
            pull(key);
            break;
        }
    }
    return true;
}

void PullThePin::pull(Key key) {
    pulled[key] = true;
    keys[key].pull(kKeys[key].way, kPullTime);
    playSound("pin-pull.mp3");
    switch (key) {
    case kGate:
        if (pulled[kBomb]) {
            once("gameWin", kGateToWin, [this] { gameWin(); });
            playSound("coin-movement.mp3");
        } else if (!pulled[kLowerCash]) {
            once("showBoom", kGateToBlast, [this] { showBoom(); });
        }
        break;
    case kUpperCash:
        playSound("coin-movement.mp3");
        break;
    case kLowerCash:
        if (pulled[kBomb])
            return loseIn(kCashToLoss);
        once("explosion", kCashToExplosion, [this] { explosion(); });
        once("loadBombEx", kCashToDisc, [this] { loadBombEx(); });
        break;
    case kBomb:
        once("explosion", kBombToExplosion, [this] { explosion(); });
        break;
    }
}

void PullThePin::explosion() {
    if (const auto burst = chute->add(Burst::create(), kBurstLayer))
        burst->setPosition(bomb->position());
    bomb->run(act::scaleTo(kShrinkTime, 0));
    playSound("bomb-blast.mp3");
    if (pulled[kLowerCash])
        once("showBoom", kExplosionToBlast, [this] { showBoom(); });
}

void PullThePin::showBoom() {
    const bool isAtBomb = pulled[kBomb] || pulled[kLowerCash];
    const Vec2 at =
        isAtBomb ? chute->position() + bomb->position() + kBlastFromBomb : kCartPlace.at + kBlastFromCart;
    showBlast(*ground, {at, {kBlastScale, kBlastScale}, kBlastLayer}, kBlastEndScale);
    playSound("bomb-blast.mp3");
    loseIn(kBlastToLoss);
}

void PullThePin::loadBombEx() {
    const auto disc = chute->add(Node::create());
    disc->setPosition(kDiscAt);
    makeWall(*disc, Body::circle(bomb->contentSize().height / 2 + kDiscBeyondBomb));
    disc->run(act::sequence({act::delay(kDiscTime), act::removeSelf()}));
}

void PullThePin::loseIn(float seconds) {
    once("gameLoss", seconds, [this] { round.end(false); });
}

void PullThePin::gameWin() {
    setPullThePinLevel(getPullThePinLevel() + 1);
    round.end(true);
}
