#include "puzzles/pins/PullTheDerudiOut.h"

#include "core/GameApplication.h"
#include "engine/nodes/Skeleton.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "minigames/hub/PlayerSelection.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"

#include <algorithm>
#include <cmath>

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGamePullDerudi;
constexpr Picture kCave{kFolder, "cave.png", {640, 900}};
constexpr int kStepsPerFrame = 24;

// In the cave's pixels.
constexpr Box kRocks[] = {
    {{320, 0}, {640, 135}}, {{195, 0}, {170, 280}},    {{50, 0}, {100, 580}},
    {{540, 0}, {190, 280}}, {{50, 630}, {380, 30}, 6}, {{50, 710}, {150, 180}},
};
constexpr Picture kBarricade{kFolder, "barricade.png", {40, 180}}, kTreasure{kFolder, "coin.png"},
    kSpikes{kFolder, "spike.png"}, kStone{kFolder, "stone.png", {150, 73}};
constexpr Place kBarricadePlace{.at = {505, 230}, .z = 2}, kTreasurePlace{{595, 176}, {0.9f, 0.9f}, 2, -10},
    kSpikesPlace{.at = {360, 115}, .z = 2}, kStonePlace{.at = {360, 620}, .z = 55},
    kCreaturePlace{{200, 150}, {1.1f, 1.1f}, 25};
constexpr Vec2 kOpenBarricade{505, 430};

constexpr Balls kCoins{kCoin, 1.05f, 0};
constexpr int kCoinCount = 10, kCoinsInRow = 4, kCoinsToWin = 7;
constexpr Vec2 kFirstCoin{215, 650}, kNextCoin{-27, 9}, kNextRow{0, 30};
constexpr Vec2 kReach{40, 50}; // how far from its feet the creature collects coins

constexpr Picture kLyingKey{kFolder, "key3.png", {220, 60}}, kUprightKey{kFolder, "key2.png", {60, 260}};
constexpr struct {
    const char* name;
    Picture picture;
    Place place;
    Vec2 way;
    Size besideRod = {};
} kKeys[] = {
    {"keyA", kLyingKey, {.at = {360, 590}, .z = 10}, {240, 0}, {0, 35}},
    {"keyB", kUprightKey, {.at = {255, 750}, .z = 10}, {0, 220}, {30, 0}},
    {"keyC", kLyingKey, {{360, 245}, {1.3f, 1.3f}, 10, -45}, {240, 240}},
};
const Polygon kRamp{{250, 145}, {450, 345}, {550, 345}, {550, 145}};

constexpr Vec2 kWalkToCoins{240, 0}, kWalkOut{250, 0};
constexpr Place kBlastPlace{{200, 240}, {0.25f, 0.25f}, 100}; // over the creature
constexpr float kBlastEndScale = 0.4f;
constexpr int kDust = 7753, kDustLayer = 3;
constexpr float kDustScale = 0.45f;

// Seconds.
constexpr float kPullTime = 0.5f, kPullToCrush = 0.75f, kPullToLoss = 1.85f, kCrushTime = 0.05f;
constexpr float kPullToShatter = 0.9f, kPullToWalk = 1.75f, kWalkTime = 2.25f;
constexpr float kOpenTime = 0.35f, kWalkOutTime = 1.5f;
constexpr float kPatience = 8; // with all keys out, for coins that may never come

// On the background, in titles that play under water.
constexpr Picture kFrontLayer{kFolder, "bg-front-layer.png"}, kFishes{kFolder, "fish-group.png"};
constexpr struct {
    bool swimsLeft;
    float aboveMiddle, wait, seconds;
} kShoals[] = {{false, 150, 0, 15}, {true, 0, 5, 20}, {true, 350, 0, 25}};
constexpr float kShoalPeriod = 25;

} // namespace

bool PullTheDerudiOut::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg.png");
    if (backgroundSprite && (application->isSeaTitle || application->isWaterTitle))
        loadBgFrontLayer();
    loadCave();
    loadThings();
    loadKeys();
    creature = addCreature(*cave, kCreaturePlace);
    startWorld(*cave, kStepsPerFrame);
    cave->eachFrame("coinCollect", [this] { coinCollect(); });
    round.open(*this, GameOverId::kPullTheDerudiOut, "bg-music-minigames-pull.mp3");
    return true;
}

void PullTheDerudiOut::loadBgFrontLayer() {
    addPicture(*backgroundSprite, kFrontLayer, {.at = backgroundSprite->contentSize().center(), .z = 1});
    loadFishes();
    every("loadFishes", kShoalPeriod, [this] { loadFishes(); });
}

void PullTheDerudiOut::loadFishes() {
    const Size water = backgroundSprite->contentSize();
    for (const auto& shoal : kShoals) {
        const auto fishes =
            addPicture(*backgroundSprite, kFishes, {.scale = {shoal.swimsLeft ? -1.f : 1.f, 1}});
        const float half = fishes->contentSize().width / 2, y = water.height / 2 + shoal.aboveMiddle;
        fishes->setPosition(shoal.swimsLeft ? water.width + half : 0, y);
        fishes->run(
            act::sequence({act::delay(shoal.wait),
                           act::moveTo(shoal.seconds, {shoal.swimsLeft ? -half : water.width + half, y}),
                           act::removeSelf()}));
    }
}

// Unlike the background, the cave is not stretched, or the coins would be ellipses.
void PullTheDerudiOut::loadCave() {
    cave = addPicture(*this, kCave, {{panelSize.width / 2, 0}});
    cave->setAnchor({0.5f, 0});
    cave->setScale(std::min(panelSize.width / kCave.size.width, panelSize.height / kCave.size.height));
    for (const Box& rock : kRocks)
        addWall(*cave, rock);
}

void PullTheDerudiOut::loadThings() {
    barricade = addPicture(*cave, kBarricade, kBarricadePlace);
    makeWall(*barricade);
    for (int i = 0; i < kCoinCount; ++i) {
        const Vec2 at = kFirstCoin + kNextCoin * (i % kCoinsInRow) + kNextRow * (i / kCoinsInRow);
        coins.push_back(addBalls(*cave, kCoins, at).front());
    }
    addPicture(*cave, kTreasure, kTreasurePlace);
    spikes = addPicture(*cave, kSpikes, kSpikesPlace);
    stone = addStone(*cave, kStone, kStonePlace);
}

void PullTheDerudiOut::loadKeys() {
    for (const Key key : {kStoneKey, kCoinKey, kRampKey}) {
        keys[key].picture = addPicture(*cave, kKeys[key].picture, kKeys[key].place);
        keys[key].picture->setName(kKeys[key].name);
        if (key == kRampKey)
            keys[key].blocker = addWall(*cave, kRamp);
        else
            makeWall(*keys[key].picture, kKeys[key].besideRod);
    }
}

bool PullTheDerudiOut::onTouchBegan(const Touch& touch) {
    for (const Key key : {kStoneKey, kCoinKey, kRampKey}) {
        if (keys[key].picture->boundingBox().contains(cave->fromWindow(touch.location))) {
            pull(key);
            break;
        }
    }
    return true;
}

void PullTheDerudiOut::pull(Key key) {
    pulled[key] = true;
    keys[key].pull(kKeys[key].way, kPullTime);
    playSound("pin-pull.mp3");
    switch (key) {
    case kStoneKey:
        if (pulled[kRampKey]) {
            once("spikeShatter", kPullToShatter, [this] { spikeShatter(); });
        } else {
            once("comicAnim", kPullToCrush, [this] { comicAnim(); });
            once("gameLoss", kPullToLoss, [this] { round.end(false); });
        }
        break;
    case kCoinKey:
        if (pulled[kStoneKey] && pulled[kRampKey])
            once("derudiMove", kPullToWalk, [this] { derudiMove(); });
        playSound("coin-movement.mp3");
        break;
    case kRampKey:
        stone->body()->setRotationLocked(true);
        break;
    }
    if (!hasWinStarted && std::ranges::count(pulled, false) == 0)
        once("giveUp", kPatience, [this] { round.end(false); });
}

void PullTheDerudiOut::comicAnim() {
    playSound("stone-fall.mp3");
    showBlast(*cave, kBlastPlace, kBlastEndScale);
    creature.holder->run(act::scaleTo(kCrushTime, 0));
}

void PullTheDerudiOut::spikeShatter() {
    if (const auto dust =
            cave->add(Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, kDust), kDustLayer)) {
        dust->setScale(kDustScale);
        dust->setPosition(spikes->position());
        dust->play("1", false);
    }
    playSound("stone-fall.mp3");
    spikes->setVisible(false);
}

void PullTheDerudiOut::derudiMove() {
    creature.play(kWalking);
    creature.holder->run(act::moveBy(kWalkTime, kWalkToCoins));
    once("derudiIdleAnim", kWalkTime, [this] { creature.play(kStanding); });
}

void PullTheDerudiOut::coinCollect() {
    std::erase_if(coins, [this](const Weak<Sprite>& coin) {
        const Vec2 way = coin->position() - creature.holder->position();
        const bool isInReach = std::abs(way.x) <= kReach.x && std::abs(way.y) <= kReach.y;
        if (isInReach)
            coin->removeFromParent();
        return isInReach;
    });
    if (!hasWinStarted && kCoinCount - std::ssize(coins) >= kCoinsToWin)
        startWin();
}

void PullTheDerudiOut::startWin() {
    hasWinStarted = true;
    cancel("giveUp");
    cancel("derudiIdleAnim");
    creature.play(kWalking);
    barricade->run(act::moveTo(kOpenTime, kOpenBarricade));
    creature.holder->run(act::moveBy(kWalkOutTime, kWalkOut));
    once("gameWin", kWalkOutTime, [this] {
        PlayerSelection::updateMinigameProgress();
        round.end(true);
    });
}
