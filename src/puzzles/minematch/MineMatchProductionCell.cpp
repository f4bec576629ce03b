#include "puzzles/minematch/MineMatchProductionCell.h"

#include "engine/tree/Action.h"
#include "puzzles/match/MatchBoard.h"
#include "puzzles/minematch/MineMatchLook.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = MineMatchLook::kFolder;
constexpr Picture kLocked{kFolder, "lock-mine-cell.png"};
constexpr Picture kRail{kFolder, "elevatorRail.png"}, kRailEnd{kFolder, "elevatorRailEnd.png"};

// In design points.
constexpr Picture kTray{kFolder, "puzle-board.png", {375, 305}};
constexpr Vec2 kTrayFromMiddle{22, 14};
constexpr float kTrayScale = 1.05f;
constexpr MatchBoard::Style kBoard{.rows = 4,
                                   .columns = 5,
                                   .firstCell = {-148, -111},
                                   .pitch = {72, 74},
                                   .gemScale = 0.75f,
                                   .scanSeconds = 1.25f,
                                   .secondSound = "coin-fly.mp3"};

// In the floor's pixels.
constexpr Picture kJail{kFolder, "jail.png", {116, 290}};
constexpr Vec2 kJailScale{1.05f, 1.05f}, kJailWay{150, 0};
constexpr float kJailSeconds = 0.75f;
constexpr float kFeetHeight = 35, kWidestCreature = 220;
constexpr int kCreatureLayer = 110, kJailLayer = 125;

} // namespace

bool MineMatchProductionCell::init(const MineMatchLook& look, int floorIndex, int floorCount,
                                   int creatureId) {
    setContentSize(look.floorSize);
    const bool isOpen = floorIndex < floorCount;
    addPicture(*this, isOpen ? MineMatchLook::kFloor : kLocked, {})->setAnchor({0, 0});
    const Place railTop{{MineMatchLook::kRailMiddle, look.floorSize.height}};
    if (floorIndex <= floorCount) {
        const auto rail = addPicture(*this, isOpen ? kRail : kRailEnd, railTop);
        rail->setAnchor({0.5f, 1});
        rail->setName(isOpen ? "rail" : "railEnd");
    }
    if (isOpen)
        loadSprites(look.unit, creatureId);
    return true;
}

void MineMatchProductionCell::loadSprites(float unit, int creatureId) {
    const Vec2 middle = Vec2{contentSize().width, contentSize().height} * 0.5f + kTrayFromMiddle * unit;
    const auto tray = addPicture(*this, kTray, {middle, Vec2{unit, unit} * kTrayScale});
    gems = add(MatchBoard::create(kBoard));
    gems->setPosition(middle);
    gems->setScale(unit);

    jail = addPicture(*this, kJail, {.scale = kJailScale, .z = kJailLayer});
    jail->setName("jail");
    const float width = jail->scaledSize().width;
    jail->setPosition(tray->boundingBox().right() + width / 2, middle.y);
    if (const auto body = add(ProductBody::create(creatureId, Objects::kAdult, false), kCreatureLayer)) {
        body->setPosition(jail->position().x, kFeetHeight);
        body->setScale(width / kWidestCreature);
        body->startNewAnimation(kStanding);
    }
}

void MineMatchProductionCell::openJail() {
    if (jail)
        jail->run(act::moveBy(kJailSeconds, kJailWay));
}
