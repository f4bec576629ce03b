#include "puzzles/minematch/MineMatchTopCell.h"

#include "engine/nodes/Progress.h"
#include "engine/nodes/Skeleton.h"
#include "engine/tree/Random.h"
#include "engine/tree/Screen.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/surface/Scenery.h"
#include "puzzles/match/MovesRing.h"
#include "puzzles/match/TargetBoard.h"
#include "puzzles/minematch/MineMatchLook.h"

using namespace PuzzleParts;

struct MineMatchTopCell::Flight {
    struct Seconds {
        float least, most;

        float pick() const { return least + (most - least) * Random::unit(); }
    };
    float delay, scale;
    Seconds hover, way;
};

namespace {

constexpr Folder kFolder = MineMatchLook::kFolder, kIdleFolder = Folders::kImagesIdleGame;
constexpr int kCartLayer = 2, kDoorLayer = 3, kStorageLayer = 10, kGroundLayer = 12, kFrontLayer = 100;

// -- in the pixels of the sky

constexpr float kGroundOffset = 25;
constexpr Picture kRailLine{kFolder, "rail-line.png"}, kGroundLine{kFolder, "line-thick.png"};
constexpr float kRailLineShift = 60;
constexpr Picture kStorage{kFolder, "storage.png", {200, 200}}, kDoor{kFolder, "door-layer.png"};

constexpr Vec2 kWarehouseFromCorner{15, kGroundOffset + 7}; // from the sky's lower right corner
constexpr float kWarehouseLift = 12;
constexpr int kWarehouseCoins = 7752; // a skeleton
constexpr MineParts::Place kWarehouseCoinsPlace{{0.5f, 0}, {-10, 0}};

constexpr Picture kCart{kIdleFolder, "cart.png"}, kCartCoin{kIdleFolder, "cart-coin.png"};
constexpr Vec2 kCartScale{1.1f, 1.1f};
constexpr float kCartLeftOfWarehouse = 80, kCartHeight = kGroundOffset + 10, kCartIntoStorage = 20;
constexpr float kCartSeconds = 1, kCartWaitSeconds = 0.75f, kCartCoinSeconds = 0.35f;

// -- in design points

constexpr TargetBoard::Style kTargets{.iconHeight = 280, .iconScale = 0.65f, .fontSize = 24};
constexpr float kScoreScale = 0.8f, kTargetAboveStorage = 150;
constexpr float kMovesAboveStorage = 90; // the cart passes below

constexpr Picture kBar{kFolder, "progress-bar.png", {360, 50}};
constexpr float kBarScale = 1.05f, kFillNarrowing = 0.15f, kFillShift = -20;
constexpr float kBarGoalFromEnd = 50; // in the bar's own units

constexpr Picture kFlyCoin{kIdleFolder, "fly-coin.png"};
constexpr int kCoinCount = 10, kCoinSpreadAcross = 20, kCoinSpreadUp = 30;
constexpr float kCoinShowSeconds = 0.1f, kCoinFadeSeconds = 0.015f;
constexpr Vec2 kCoinsFromElevator{0, -70}, kCoinsOnCart{-20, 20}, kCoinsFromWarehouse{8, -120};

Weak<Sprite> addStanding(Node& parent, const Picture& picture, const Place& foot) {
    const auto sprite = addPicture(parent, picture, foot);
    sprite->setAnchor({0.5f, 0});
    return sprite;
}

} // namespace

bool MineMatchTopCell::init(const MineMatchLook& look, const MatchRules::Level& level) {
    unit = look.unit;
    setContentSize(look.skySize);
    loadBG(look);
    loadStorage(look);
    loadWarehouse(look);
    loadTransporter(look);
    loadScoreBoard(level);
    loadProgressBar(look);
    return true;
}

// -- layout

void MineMatchTopCell::loadBG(const MineMatchLook& look) {
    const float middle = contentSize().width / 2;
    const auto sky = addStanding(*this, MineMatchLook::kSky, {{middle, 0}});
    addStanding(*sky, kRailLine, {{middle + kRailLineShift, kGroundOffset}});
    Scenery::startClouds(*sky);
    const auto ground = addStanding(*this, kGroundLine, {.at = {middle, 0}, .z = kGroundLayer});
    ground->setVisible(!look.hasSea);
    if (look.hasSea)
        Scenery::addSea(*this, ground->contentSize().height, 1);
}

void MineMatchTopCell::loadStorage(const MineMatchLook& look) {
    storageSprite = addPicture(*this, kStorage, {.z = kStorageLayer});
    storageSprite->setAnchor({0, 0});
    MineParts::addFigure(*storageSprite, look.storageKeeper);
    if (!look.hasSea)
        addStanding(*this, kDoor, {.at = {storageSprite->contentSize().width / 2, 0}, .z = kDoorLayer});
}

void MineMatchTopCell::loadWarehouse(const MineMatchLook& look) {
    warehouseNode = add(Node::create(), kCartLayer);
    const auto picture = addPicture(*warehouseNode, look.warehouse, {{0, kWarehouseLift}});
    picture->setAnchor({0, 0});
    warehouseNode->setContentSize(picture->contentSize());
    warehouseNode->setAnchor({1, 0});
    warehouseNode->setPosition(Vec2{contentSize().width, 0} + kWarehouseFromCorner);
    warehouseCoinAnimation =
        MineParts::addFigure(*warehouseNode, {MineParts::figureFile(kWarehouseCoins), kWarehouseCoinsPlace});
    MineParts::setShown(warehouseCoinAnimation, false);
    MineParts::addFigure(*warehouseNode, look.warehouseKeeper);
}

void MineMatchTopCell::loadTransporter(const MineMatchLook& look) {
    cartHome = {contentSize().width - warehouseNode->contentSize().width / 2 - kCartLeftOfWarehouse,
                kCartHeight};
    cartSprite = addStanding(*this, kCart, {cartHome, kCartScale, kCartLayer});
    cartSprite->setName("cart");
    const Size cart = cartSprite->contentSize();
    cartCoin = addStanding(*cartSprite, kCartCoin, {{cart.width / 2, cart.height - look.cartCoinSink}});
    cartCoin->setName("cartCoin");
    cartCoin->setVisible(false);
}

void MineMatchTopCell::loadScoreBoard(const MatchRules::Level& level) {
    const auto put = [this](Node& node, float aboveStorage) {
        node.setScale(kScoreScale * unit);
        node.setPosition(contentSize().width / 2,
                         storageSprite->contentSize().height / 2 + aboveStorage * unit);
    };
    targetBoard = add(TargetBoard::create(level.targets, kTargets));
    put(*targetBoard, kTargetAboveStorage);
    movesRing = add(MovesRing::create(level.moves));
    put(*movesRing, kMovesAboveStorage);
}

void MineMatchTopCell::loadProgressBar(const MineMatchLook& look) {
    const float cutOut = (Screen::size().height - Screen::safeArea().top()) / look.widthScale;
    const Vec2 place{contentSize().width / 2, contentSize().height - cutOut - look.barBelowTop * unit};
    progressBar = addPicture(*this, kBar, {place, Vec2{unit, unit} * kBarScale, kFrontLayer});
    if (const auto fill = Sprite::create(kFolder + "progress-bar-green.png")) {
        progressFill = add(Progress::create(fill), kFrontLayer);
        progressFill->setName("progressFill");
        progressFill->setScale((kBarScale - kFillNarrowing) * unit, kBarScale * unit);
        progressFill->setPosition(place + Vec2{kFillShift * unit, 0});
    }
}

// -- a delivery

void MineMatchTopCell::transporterAnimation() {
    const Vec2 storage{storageSprite->boundingBox().right() - kCartIntoStorage, cartHome.y};
    cartSprite->run(act::sequence({act::moveTo(kCartSeconds, storage), act::delay(kCartWaitSeconds),
                                   act::moveTo(kCartSeconds, cartHome)}));
}

void MineMatchTopCell::coinFlyToCartAnimation(Vec2 elevator) {
    constexpr Flight kFlight{.delay = 0, .scale = 1.25f, .hover = {0.1f, 0.1f}, .way = {0.4f, 0.4f}};
    flyCoins(kFlight, elevator + kCoinsFromElevator * unit, cartSprite->position() + kCoinsOnCart * unit);
    cartCoin->run(act::sequence({act::delay(kCartCoinSeconds), act::show()}));
}

void MineMatchTopCell::coinFlyAnimation() {
    constexpr Flight kFlight{.delay = 0.3f, .scale = 1.5f, .hover = {0.1f, 0.3f}, .way = {0.7f, 1}};
    cartCoin->setVisible(false);
    if (warehouseCoinAnimation) {
        warehouseCoinAnimation->setVisible(true);
        warehouseCoinAnimation->play("1", false);
    }
    const Size bar = progressBar->contentSize();
    flyCoins(kFlight, warehouseNode->boundingBox().center() + kCoinsFromWarehouse * unit,
             progressBar->toNode(*this, {bar.width - kBarGoalFromEnd, bar.height / 2}));
}

void MineMatchTopCell::flyCoins(const Flight& flight, Vec2 from, Vec2 to) {
    for (int number = 1; number <= kCoinCount; ++number) {
        const Vec2 spread{static_cast<float>(Random::between(-kCoinSpreadAcross, kCoinSpreadAcross)),
                          static_cast<float>(Random::between(0, kCoinSpreadUp))};
        const auto coin = addPicture(*this, kFlyCoin, {from + spread * unit, {0, 0}, kFrontLayer});
        coin->setOpacity(0);
        coin->run(act::sequence({
            act::delay(flight.delay),
            act::together(
                {act::scaleTo(kCoinShowSeconds, flight.scale * unit), act::fadeIn(kCoinShowSeconds)}),
            act::delay(flight.hover.pick()),
            act::easeBackIn(act::moveTo(flight.way.pick(), to)),
            act::fadeOut(kCoinFadeSeconds * Random::below(2)),
            act::call([number] {
                if (number == kCoinCount)
                    IdleScoreBar::sharedManager()->animateScoreBarCoinIcon();
            }),
            act::removeSelf(),
        }));
    }
}

void MineMatchTopCell::showScore(float percentage, const OreCounts& collected) {
    if (progressFill)
        progressFill->setPercentage(percentage);
    targetBoard->showCounts(collected);
}
