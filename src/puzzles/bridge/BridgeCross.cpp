#include "puzzles/bridge/BridgeCross.h"

#include "core/GameApplication.h"
#include "engine/nodes/Menu.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "minigames/EvolveEffect.h"
#include "minigames/StoredCounter.h"
#include "puzzles/OneFinger.h"
#include "puzzles/bridge/PatternBrick.h"
#include "puzzles/bridge/PatternBrickBtn.h"
#include "puzzles/bridge/PatternBridge.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"
#include "ui/WindowArea.h"

#include <algorithm>

using namespace PuzzleParts;

namespace {

constexpr StoredCounter kLevel{"BridgeCroossLevel", 0};
constexpr StoredCounter kWins{"BridgeCross_Minigame_Level_", 0};

constexpr Folder kFolder = Folders::kImagesMiniGameBridgeCross;
constexpr Size kNeeded{720, 1020};
constexpr Vec2 kGravity{0, -980}; // in the window's units

// Places count from the middle of the safe area.
constexpr Vec2 kBridgeAt{0, 80}, kNearBank{-250, 80}, kFarBank{220, 80}, kGoAt{0, -450};
constexpr Picture kHolder{kFolder, "holder.png", {620, 190}};
constexpr Picture kRewardCoin{Folders::kReplaceFightWinLoose, "win-resource-coin-variant.png"};
constexpr Vec2 kHolderAt{0, -300}, kRewardCoinAt{325, 140};
constexpr float kButtonStep = 200, kGoTextSize = 60;
constexpr float kDragLift = 75; // so that the finger doesn't hide the brick
constexpr int kLayer = 1, kDragLayer = 2, kEffectLayer = 100;

// The creature begins as an adult in even levels and young in odd ones.
struct CreatureSizes {
    float adult, young, evolved;
    Vec2 shift;
};
constexpr CreatureSizes kOnLand{1.25f, 1.25f, 1.25f, {}}, kUnderWater{0.5f, 0.8f, 0.5f, {25, -40}};
constexpr int kWaiting = 5; // the creature's sequence

constexpr float kWalkSeconds = 2, kAfterWalkSeconds = 2, kCollapseSeconds = 1;
constexpr struct {
    float wait = 0.1f, turn = -60, turnSeconds = 0.1f;
    Vec2 hop{0, 20}, slip{0, -50}, fall{0, -485};
    float slipSeconds = 0.5f, fallSeconds = 2;
} kTipOver;

// On the background. A cloud drifts from one x to another; each x is the sum of a share of the background's
// width, a share of the cloud's width, and a shift.
constexpr Picture kCloud{kFolder, "cloud.png"};
struct CloudX {
    float ofSky, ofCloud, shift = 0;
};
constexpr struct {
    float scale, aboveMiddle;
    CloudX from, to;
    float wait, seconds;
} kClouds[] = {
    {0.6f, 250, {-0.5f, -0.3f}, {1, 0.3f}, 0, 40},
    {0.5f, 550, {1, 0.25f, 100}, {-0.5f, -0.25f}, 3, 40},
    {0.8f, 350, {1, 0.4f}, {-0.5f, -0.5f}, 0, 45},
};
constexpr float kCloudPeriod = 43;

const CreatureSizes& creatureSizes() {
    const GameApplication& application = *GameApplication::sharedApplication();
    return application.isWaterTitle || application.isSeaTitle ? kUnderWater : kOnLand;
}

bool startsAdult(int level) {
    return level % 2 == 0;
}

} // namespace

int BridgeCross::getBridgeCrossLevel() {
    return kLevel.read();
}

bool BridgeCross::init() {
    if (!initWithTouch())
        return false;
    crossLevel = getBridgeCrossLevel();
    loadBackground(kFolder + "bg-bridgecross.png");
    if (backgroundSprite) {
        loadCloud();
        every("loadCloud", kCloudPeriod, [this] { loadCloud(); });
    }
    const auto field = addField(kNeeded);
    gorge = field->add(Node::create());
    gorge->setPosition(field->contentSize().center());
    const Rect window = windowIn(*field);
    const Vec2 toCorner = Vec2{window.x, window.y} - gorge->position() - kBridgeAt;
    bridge = gorge->add(PatternBridge::create(crossLevel, toCorner), kLayer);
    bridge->setPosition(kBridgeAt);
    loadBtnPattern();
    loadPlayer();
    keepToOneFinger(*this);
    round.open(*this, GameOverId::kBridgeCross, "BridgeCross/bg-music-bridge-cross.mp3");
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kBridgeCross);
    return true;
}

void BridgeCross::loadCloud() {
    const Size sky = backgroundSprite->contentSize();
    for (const auto& row : kClouds) {
        const auto cloud = addPicture(*backgroundSprite, kCloud, {{}, {row.scale, row.scale}, kLayer});
        const auto place = [&](CloudX x) {
            return Vec2{x.ofSky * sky.width + x.ofCloud * cloud->contentSize().width + x.shift,
                        sky.height / 2 + row.aboveMiddle};
        };
        cloud->setPosition(place(row.from));
        cloud->run(act::sequence(
            {act::delay(row.wait), act::moveTo(row.seconds, place(row.to)), act::removeSelf()}));
    }
}

void BridgeCross::loadBtnPattern() {
    holder = addPicture(*gorge, kHolder, {.at = kHolderAt, .z = kLayer});
    const std::vector<Btn>& stocks = BridgeCrossGameLevel::of(crossLevel).btnInfo;
    const Size size = holder->contentSize();
    float x = (size.width - kButtonStep * (stocks.size() - 1)) / 2;
    for (const Btn& stock : stocks) {
        buttons.push_back(holder->add(PatternBrickBtn::create(stock)));
        buttons.back()->setPosition(x, size.height / 2);
        x += kButtonStep;
    }
}

void BridgeCross::enteredScene() {
    PhysicsWorld& world = PhysicsWorld::of(*this);
    world.setGravity(kGravity);
    world.setAutomaticStepping(true);
    world.setDebugDrawing(false);
}

void BridgeCross::loadPlayer() {
    const CreatureSizes& sizes = creatureSizes();
    const bool isAdult = startsAdult(crossLevel);
    const float scale = isAdult ? sizes.adult : sizes.young;
    creature = addCreature(
        *gorge, {kNearBank + sizes.shift, {scale, scale}, kLayer},
        {.hasShadow = false, .age = isAdult ? Objects::kAdult : Objects::kYoung, .sequence = kWaiting});

    if (application->isWaterTitle)
        return;
    const auto coin = addPicture(*gorge, kRewardCoin, {kRewardCoinAt});
    const float rightEdge = gorge->position().x;
    coin->setX(std::min(kRewardCoinAt.x, rightEdge - coin->contentSize().width / 2));
}

// -- building

bool BridgeCross::onTouchBegan(const Touch& touch) {
    const auto button = std::ranges::find_if(buttons, [&](const auto& card) {
        return card->isAvailable() && card->containsTouchLocation(touch.location);
    });
    if (button == buttons.end())
        return true;
    draggedBrick = gorge->add(PatternBrick::create((*button)->brickType()), kDragLayer);
    draggedBrick->getOnlyStucture();
    draggedBrick->setPosition(dragPoint(touch));
    playSound("BridgeCross/element-pick.mp3");
    return true;
}

void BridgeCross::onTouchMoved(const Touch& touch) {
    if (!draggedBrick)
        return;
    draggedBrick->setPosition(dragPoint(touch));
    bridge->showWhitePattern(dragPoint(touch), draggedBrick->brickType());
}

void BridgeCross::onTouchEnded(const Touch& touch) {
    if (!draggedBrick)
        return;
    const BrickType type = draggedBrick->brickType();
    endDrag();
    if (bridge->checkProperbrick(dragPoint(touch), type))
        useBrick(type);
}

void BridgeCross::onTouchCancelled(const Touch&) {
    if (draggedBrick)
        endDrag();
}

Vec2 BridgeCross::dragPoint(const Touch& touch) const {
    return gorge->fromWindow(touch.location) + Vec2{0, kDragLift};
}

void BridgeCross::endDrag() {
    draggedBrick->removeFromParent();
    draggedBrick = nullptr;
    bridge->hideWhitePattern();
}

void BridgeCross::useBrick(BrickType type) {
    for (const auto& button : buttons)
        if (BridgeRules::checkPatternType(button->brickType(), type))
            button->decreaseAmount();
    playSound("BridgeCross/element-placed.mp3");
    reArrangeBtn();
    if (buttons.empty())
        loadGoBtn();
}

// Removes a card that is used up; the cards after it close the gap.
void BridgeCross::reArrangeBtn() {
    const auto empty = std::ranges::find_if(buttons, [](const auto& card) { return !card->isAvailable(); });
    if (empty == buttons.end())
        return;
    (*empty)->removeFromParent();
    for (auto later = buttons.erase(empty); later != buttons.end(); ++later)
        (*later)->setX((*later)->position().x - kButtonStep);
}

void BridgeCross::loadGoBtn() {
    holder->removeFromParent();
    const auto button = createButtonOrText(kFolder + "play-txt.png", "GO", kGoTextSize);
    button->setName("btnGo");
    button->setCallback([this](MenuItem& sender) { checkGameOver(sender); });
    gorge->add(Menu::create({button}), kLayer)->setPosition(kGoAt);
}

// -- crossing

void BridgeCross::checkGameOver(MenuItem& goButton) {
    playSound("BridgeCross/go-button.mp3");
    goButton.setVisible(false);
    switch (bridge->crossing()) {
    case BridgeRules::Crossing::Holds:
        walkTo(kFarBank);
        once("evolve", kWalkSeconds, [this] { evolveAnimation(); });
        once("gameWin", kWalkSeconds + kAfterWalkSeconds, [this] { gameWin(); });
        break;
    case BridgeRules::Crossing::TipsOver:
        walkTo(kBridgeAt);
        once("tipOver", kWalkSeconds, [this] { tipOver(); });
        once("gameLoss", kWalkSeconds + kAfterWalkSeconds, [this] { round.end(false); });
        break;
    case BridgeRules::Crossing::Collapses:
        bridge->showAnimation();
        once("gameLoss", kCollapseSeconds, [this] { round.end(false); });
        break;
    }
}

void BridgeCross::walkTo(Vec2 place) {
    creature.play(kWalking);
    creature.holder->run(act::moveTo(kWalkSeconds, place));
}

// The result comes while the creature still falls.
void BridgeCross::tipOver() {
    bridge->showAnimation();
    creature.holder->run(act::sequence({
        act::delay(kTipOver.wait),
        act::together({act::rotateBy(kTipOver.turnSeconds, kTipOver.turn),
                       act::bezierTo(kTipOver.slipSeconds, kBridgeAt, kBridgeAt + kTipOver.hop,
                                     kBridgeAt + kTipOver.slip)}),
        act::moveTo(kTipOver.fallSeconds, kBridgeAt + kTipOver.fall),
    }));
}

void BridgeCross::evolveAnimation() {
    creature.holder->removeFromParent();
    const float scale = creatureSizes().evolved;
    creature = addCreature(*gorge, {kFarBank, {scale, scale}, kLayer},
                           {.age = startsAdult(crossLevel) ? Objects::kLegendary : Objects::kAdult});
    if (const auto effect = gorge->add(createEvolveEffect(), kEffectLayer)) {
        effect->setPosition(kFarBank);
        effect->startNewAnimation(0);
    }
    playSound("BridgeCross/get-treasure.mp3");
}

void BridgeCross::gameWin() {
    kLevel.write(crossLevel + 1);
    kWins.writeWin((kWins.read() + 1) % StoredCounter::kRound);
    round.end(true);
}
