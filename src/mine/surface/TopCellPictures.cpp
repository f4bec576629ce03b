// The looks of the surface: sky, storage and castle, and the coins that fly between them.

#include "core/Folders.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Random.h"
#include "mine/MineBooks.h"
#include "mine/shaft/Elevator.h"
#include "mine/surface/Cart.h"
#include "mine/surface/Scenery.h"
#include "mine/surface/TopCell.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

using namespace Folders;
using namespace MineParts;

namespace {

// Lengths are pixels of the pictures.
constexpr Vec2 kBottom{0.5f, 0}, kMiddle{0.5f, 0.5f};
constexpr int kCastleZ = 2, kStorageZ = 10, kCoinZ = 11, kGroundZ = 12;
constexpr Place kWire{kBottom, {0, 120}, 11};

constexpr Size kStorageSize{160, 420};
constexpr float kStorageAmountSize = 20, kStorageAmountRoom = 92;
constexpr char kBigStackAbove[] = "10000";

constexpr Size kCastleSize{260, 300};
constexpr Vec2 kCastleFromCorner{15, 32};
constexpr Place kCastlePicture{kMiddle, {0, 12}};
constexpr float kCartFromCastle = 80; // the cart stops half a castle's width plus this from the right edge

// A random shift between two corners.
struct Spread {
    int left, right, bottom, top;

    Vec2 draw() const {
        return {static_cast<float>(Random::between(left, right)),
                static_cast<float>(Random::between(bottom, top))};
    }
};

// Coin flights at the storage. Points named `kFrom...` count from its middle, `kIntoCart` from the cart.
constexpr float kCoinScale = 0.8f;
constexpr Vec2 kFromElevator{0, -140}, kFromElevatorRise1{-5, -140}, kFromElevatorRise2{-75, -120};
constexpr Vec2 kOntoLedge{38, 155}; // from the storage's lower left corner
constexpr Spread kLedgeSpread{-5, 2, -3, 6};
constexpr Vec2 kFromBin{0, 100}, kIntoCart{0, 20};
constexpr int kBinSpreadBottom = -15, kBinSpreadTop = 30;
constexpr Vec2 kThrowRise{40, 60}; // from each end to its control point; at the cart only upwards

// The coins that fly out of the castle after a delivery, in the castle's units.
constexpr int kClaimCoins = 10;
constexpr Spread kClaimSpread{-20, 20, 0, 30};
constexpr Place kClaimEnd{kMiddle, {-50, 350}};
constexpr float kClaimAppearSeconds = 0.2f, kClaimFadeSeconds = 0.1f;
constexpr float kClaimWait = 0.1f, kClaimWaitSpread = 0.2f;
constexpr float kClaimSeconds = 0.7f, kClaimSecondsSpread = 0.3f;

Picture flyingCoin(float scale, int z) {
    return {kImagesIdleGame + "fly-coin.png", {.z = z}, scale};
}

Weak<Sprite> addAtFullWidth(Node& parent, const Picture& picture) {
    const auto sprite = addPicture(parent, picture);
    if (sprite)
        sprite->setScale(parent.contentSize().width / sprite->contentSize().width);
    return sprite;
}

void playOnce(Skeleton* figure) {
    if (!figure)
        return;
    figure->setVisible(true);
    figure->play("1", false);
}

} // namespace

// -- sky

void TopCell::loadBG() {
    skySprite = add(createGround(look->sky.picture, MineLook::kSkySize));
    backgroundScale = contentSize().width / skySprite->contentSize().width;
    skySprite->setScale(backgroundScale);
    skySprite->setPosition(Place{kMiddle}.in(*this));
    addPicture(*skySprite, look->sky.rail);
    addAtFullWidth(*skySprite, {look->sky.wire, kWire});

    const auto ground = addAtFullWidth(*this, {look->sky.ground, {kBottom, {}, kGroundZ}, 1, kBottom});
    addAtFullWidth(*this, {look->sky.frame, {kMiddle, {}, kGroundZ}});
    if (look->sky.hasSea) {
        Scenery::addSea(*this, ground ? ground->scaledSize().height : 0, backgroundScale);
        remove(ground);
    }
    if (look->sky.hasClouds)
        Scenery::startClouds(*skySprite);
}

// -- storage

void TopCell::loadStorage() {
    const MineLook::Storage& style = look->storage;
    const int level = MineBooks::levelOf(MineBooks::storage());
    storageSprite = add(createGround(style.picture.at(level), kStorageSize), kStorageZ);
    storageSprite->setScale(backgroundScale);
    const Size size = storageSprite->scaledSize();
    storageSprite->setPosition(size.width / 2, size.height / 2 - style.drop * backgroundScale);
    doorLayer =
        addPicture(*this, {style.doorLayer.at(level), {{}, {size.width / 2, 0}}, backgroundScale, kBottom});

    addPicture(*storageSprite, style.plate);
    const Place& plate = style.plate.place;
    storageAmountLabel =
        Layout(*storageSprite, Layout::Units::Own).text({kStorageAmountSize, plate.at, plate.shift, 1}, "");
    bigCoinStack = addPicture(*storageSprite, style.bigStack);
    for (std::size_t i = 0; i < smallCoinStacks.size(); ++i)
        smallCoinStacks[i] = addPicture(*storageSprite, style.smallStacks[i]);
    addFigure(*storageSprite, style.manager);
    pipeCoins = addFigure(*storageSprite, style.pipeCoins);
    closeStorageOutlet();
    updateStorageResource();
}

void TopCell::updateStorageResource() {
    storageAmountLabel->setText(ClickerCalculation::getAbbreviationForValue(storageAmount));
    fitText(*storageAmountLabel, kStorageAmountRoom);
    for (Sprite* stack : smallCoinStacks)
        setShown(stack, !ClickerCalculation::isNumberZero(storageAmount));
    setShown(bigCoinStack, ClickerCalculation::isSmaller(kBigStackAbove, storageAmount));
}

void TopCell::updateStorageImage() {
    const int level = MineBooks::levelOf(MineBooks::storage());
    shine(*storageSprite, look->storage.shine);
    storageSprite->setPicture(look->storage.picture.at(level));
    if (doorLayer)
        doorLayer->setPicture(look->storage.doorLayer.at(level));
    Elevator::sharedManager()->updateElevatorImage();
    playSound("confetti.mp3");
}

void TopCell::coinFlyToStorage() {
    const Vec2 middle = storageSprite->position();
    const auto at = [&](Vec2 shift) { return middle + shift * backgroundScale; };
    for (int i = 0; i < kCoinsInFlight; ++i) {
        const Vec2 spread = kLedgeSpread.draw();
        flyCoin(*this, flyingCoin(kCoinScale * backgroundScale, look->storage.arrivingCoinsZ), i,
                {at(kFromElevator + spread), at(kFromElevatorRise1), at(kFromElevatorRise2),
                 storageSprite->toNode(*this, kOntoLedge + spread)});
    }
}

void TopCell::coinFlyToWarehouseDerudi() {
    const MineLook::Storage& style = look->storage;
    if (!style.throwsCoins)
        return playOnce(pipeCoins);
    for (int i = 0; i < kCoinsInFlight; ++i) {
        const Vec2 spread = Spread{style.throwFrom, style.throwTo, kBinSpreadBottom, kBinSpreadTop}.draw();
        const Vec2 from = storageSprite->position() + (kFromBin + spread) * backgroundScale;
        const Vec2 to = cart->position() + (kIntoCart + spread) * backgroundScale;
        const Vec2 rise = kThrowRise * backgroundScale;
        flyCoin(*this, flyingCoin(kCoinScale * backgroundScale, kCoinZ), i,
                {from, from + rise, to + Vec2{0, rise.y}, to}, [this, i] { cart->catchCoin(i); });
    }
}

void TopCell::closeStorageOutlet() {
    setShown(pipeCoins, false);
}

// -- castle

void TopCell::loadWarehouse() {
    const MineLook::Castle& style = look->castle;
    warehouseNode = add(Node::create(), kCastleZ);
    warehouseNode->setContentSize(measure(style.measured, kCastleSize));
    warehouseNode->setScale(backgroundScale);
    warehouseNode->setAnchor({1, 0});
    warehouseNode->setPosition(Place{{1, 0}, kCastleFromCorner * backgroundScale}.in(*this));

    warehouseSprite = addPicture(
        *warehouseNode, {style.picture.at(MineBooks::levelOf(MineBooks::warehouse())), kCastlePicture});
    if (warehouseSprite)
        warehouseSprite->setContentSize(warehouseNode->contentSize());
    castleDoor = addFigure(*warehouseNode, style.door);
    playOnce(castleDoor);
    castleCoinStack = addHiddenPicture(*warehouseNode, style.coinStack);
    castleCoins = addFigure(*warehouseNode, style.coins);
    setShown(castleCoins, false);
    if (castleCoins && style.fillsStack)
        castleCoins->setCompletion([this](Skeleton&) { setShown(castleCoinStack, true); });
    warehouseManagerSkeleton = addFigure(*warehouseNode, style.manager);
    setShown(warehouseManagerSkeleton, style.isManagerShown);
}

void TopCell::loadTransporter() {
    const Vec2 atCastle{contentSize().width - warehouseNode->scaledSize().width / 2 -
                            kCartFromCastle * backgroundScale,
                        look->cart.height * backgroundScale};
    const Vec2 atStorage =
        Vec2{storageSprite->boundingBox().right(), atCastle.y} + look->cart.storageStop * backgroundScale;
    cart = add(Cart::create(*this, atCastle, atStorage), look->cart.z);
}

void TopCell::updateWarehouseImage() {
    if (!warehouseSprite)
        return;
    warehouseSprite->setPicture(look->castle.picture.at(MineBooks::levelOf(MineBooks::warehouse())));
    warehouseSprite->setContentSize(warehouseNode->contentSize());
    shine(*warehouseSprite, look->castle.shine);
    playSound("confetti.mp3");
}

void TopCell::coinFlyToCastle() {
    if (look->castle.showsEachStep)
        playOnce(castleCoins);
}

float TopCell::flyCoinsOutOfCastle() {
    const MineLook::Castle& style = look->castle;
    if (!style.fillsStack)
        playOnce(castleCoins);
    float arrival = 0;
    for (int i = 0; i < kClaimCoins; ++i) {
        const float wait = kClaimWait + kClaimWaitSpread * Random::unit();
        const float seconds = kClaimSeconds + kClaimSecondsSpread * Random::unit();
        arrival = kClaimAppearSeconds + wait + seconds;
        const auto coin = addPicture(*warehouseNode, flyingCoin(0, style.claimStart.z));
        if (!coin)
            continue;
        coin->setPosition(style.claimStart.in(*warehouseNode) + kClaimSpread.draw());
        coin->setOpacity(0);
        coin->run(act::sequence({
            act::together({act::scaleTo(kClaimAppearSeconds, 1), act::fadeIn(kClaimFadeSeconds)}),
            act::delay(wait),
            act::call([this] { setShown(castleCoinStack, false); }),
            act::easeBackIn(act::moveTo(seconds, kClaimEnd.in(*warehouseNode))),
            act::removeSelf(),
        }));
    }
    return arrival;
}
