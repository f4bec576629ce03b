#include "puzzles/pins/PullThePinLevels.h"

#include "core/GameApplication.h"
#include "engine/nodes/Label.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "minigames/StoredCounter.h"
#include "puzzles/pins/PinLevels.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/Objects.h"

using namespace PuzzleParts;

namespace {

constexpr StoredCounter kCounter{"Pull_The_Pin_Levels_Level", 1};
constexpr StoredCounter kTutorialCounter{"Pull_The_Pin_Levels_Tutorial", 1};

constexpr Folder kFolder = Folders::kImagesMiniGamePullThePinLevels;
constexpr Size kNeeded{640, 920};
// The tower stands on the background's ground, at this share of the window's height.
constexpr float kGroundShare = 172 / 1136.f;
constexpr Size kTowerSize{520, 790};
constexpr Vec2 kTowerScale{1, 0.98f};
constexpr float kWallX = 230, kWallWidth = 45, kFloorY = -480, kFloorHeight = 200;

constexpr Picture kUprightPin{kFolder, "pin.png", {90, 460}}, kLyingPin{kFolder, "pin2.png", {500, 90}};
constexpr Size kBesideRod{50, 0};

constexpr float kCreatureScale = 0.9f, kWaterCreatureScale = 0.62f, kCreatureMass = 2000;
constexpr Size kCreatureBox{120, 140};
constexpr int kCreatureLayer = 25;

constexpr Balls kGold{kCoin, 1.05f, 1.5f};
constexpr Balls kRocks{.picture = {kFolder, "stone2.png", {40, 40}}, .scale = 0.85f, .rim = 3, .z = 3};
constexpr int kGoldCount = 12, kRockCount = 7;
// Slows the coins until the first pull. They have no friction, and would slide about on a flat pin for ever.
constexpr float kRestDamping = 0.4f;
constexpr Vec2 kRocksAt{0, -30};
constexpr Picture kFire{kFolder, "fire.png"}, kStone{kFolder, "stone.png", {110, 110}};
constexpr Place kFirePlace{{-107, -326}, {0.9f, 0.9f}, 55};
constexpr Place kStonePlace{{150, 150}, {0.95f, 0.95f}, 55}; // from the middle of the field

constexpr std::size_t kLongTutorial = 25; // characters
constexpr float kTutorialSize = 28, kLongTutorialSize = 24;

constexpr float kPullSeconds = 0.75f, kResultSeconds = 1.25f;
constexpr Vec2 kWiggle{0, -50};
constexpr float kWiggleOutSeconds = 0.15f, kWiggleBackSeconds = 0.1f;
constexpr int kWiggles = 2;

const Picture& pictureOf(const PinLevel::PinRow& pin) {
    return pin.isUpright ? kUprightPin : kLyingPin;
}

// The boxes of slanting pins overlap, so only what is drawn counts.
bool isHit(const Sprite& pin, const Picture& picture, const Touch& touch) {
    return Objects::checkSpriteTouch(pin, touch.location) &&
           (!pin.texture() || Objects::detect_alpha(pin, touch, picture.folder + picture.file));
}

} // namespace

// -- what is stored

int PullThePinLevels::getPullThePinLevelsRawLevel() {
    return kCounter.read();
}

int PullThePinLevels::getPullThePinLevelsLevel() {
    return PinRules::levelOf(kCounter.read());
}

void PullThePinLevels::setPullThePinLevelsLevel(int value) {
    kCounter.writeWin(value % StoredCounter::kRound);
}

void PullThePinLevels::updatePullThePinLevelsLevel() {
    kCounter.write(kCounter.read() + 1);
}

int PullThePinLevels::getTutorialCount() {
    return kTutorialCounter.read();
}

void PullThePinLevels::updateTutorialCount() {
    if (const int count = getTutorialCount(); count <= PinRules::kLevels)
        kTutorialCounter.write(count + 1);
}

// -- the tower

bool PullThePinLevels::init() {
    if (!initWithTouch())
        return false;
    level = getPullThePinLevelsLevel();
    loadBackground(kFolder + "pull-pin-bg-night.png");
    field = addField(kNeeded);
    loadTowerByLevel();
    loadKeys();
    loadDerudi();
    loadGold();
    loadTutorial();
    loadDanger();
    loadPhysicsBodiesByLevel();
    startWorld(*field);
    round.open(*this, GameOverId::kPullThePinLevels, "bg-music-minigames-pull.mp3");
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kPullThePin);
    return true;
}

const PinLevel& PullThePinLevels::layout() const {
    return PinLevel::of(level);
}

void PullThePinLevels::loadTowerByLevel() {
    tower = field->add(Node::create());
    const auto picture = addPicture(*tower, {kFolder, layout().tower, kTowerSize}, {.scale = kTowerScale});
    const float ground = (kGroundShare * Screen::size().height - Screen::safeArea().y) / field->scale();
    tower->setPosition(field->contentSize().width / 2, ground + picture->scaledSize().height / 2);
}

void PullThePinLevels::loadKeys() {
    for (const PinLevel::PinRow& row : layout().pins) {
        Pin pin{addPicture(*tower, pictureOf(row), row.place), {}};
        pin.picture->setName(row.isUpright ? "pin" : "pin2");
        pin.picture->setTag(static_cast<int>(pins.size()));
        if (row.blocker.empty())
            makeWall(*pin.picture, kBesideRod);
        else
            pin.blocker = addWall(*tower, row.blocker);
        pins.push_back(pin);
    }
}

void PullThePinLevels::loadDerudi() {
    const float scale = application->isWaterTitle ? kWaterCreatureScale : kCreatureScale;
    const bool standsOnPin = layout().danger == PinLevel::Danger::Stone;
    const Creature creature =
        addCreature(*tower, {layout().creature, {scale, scale}, kCreatureLayer},
                    {.facesRight = layout().creature.x <= 0, .hasShadow = !standsOnPin});
    if (!standsOnPin)
        return;
    Body& body =
        *creature.holder->setBody(Body::box(kCreatureBox, {.restitution = 0}, {0, kCreatureBox.height / 2}));
    body.setMass(kCreatureMass);
    body.setRotationLocked(true);
}

void PullThePinLevels::loadGold() {
    gold = addBalls(*tower, kGold, layout().gold, kGoldCount);
    for (const auto& coin : gold)
        coin->body()->setDamping(kRestDamping);
}

void PullThePinLevels::loadTutorial() {
    if (getTutorialCount() > PinRules::kLevels)
        return;
    const std::string text = layout().tutorial;
    tutorialLine =
        tower->add(createLabel(text, text.size() > kLongTutorial ? kLongTutorialSize : kTutorialSize));
    tutorialLine->setY(layout().tutorialY);
}

void PullThePinLevels::loadDanger() {
    switch (layout().danger) {
    case PinLevel::Danger::None:
        break;
    case PinLevel::Danger::Rocks:
        addBalls(*tower, kRocks, kRocksAt, kRockCount);
        break;
    case PinLevel::Danger::Fire:
        addPicture(*tower, kFire, kFirePlace);
        break;
    case PinLevel::Danger::Stone:
        const auto stone = addStone(*tower, kStone, kStonePlace);
        stone->setY(stone->position().y + field->contentSize().height / 2 - tower->position().y);
        stone->body()->setRotationLocked(true);
        break;
    }
}

void PullThePinLevels::loadPhysicsBodiesByLevel() {
    const Size room = field->contentSize();
    addWall(*tower, Box{{0, kFloorY}, {room.width, kFloorHeight}});
    for (const float x : {-kWallX, kWallX})
        addWall(*tower, Box{{x, room.height / 2 - tower->position().y}, {kWallWidth, room.height}});
    for (const Polygon& ramp : layout().ramps)
        addWall(*tower, ramp);
    for (const Box& divider : layout().dividers)
        addWall(*tower, divider);
}

// -- playing

bool PullThePinLevels::onTouchBegan(const Touch& touch) {
    for (int index = 0; index < std::ssize(pins); ++index) {
        if (!isHit(*pins[index].picture, pictureOf(layout().pins[index]), touch))
            continue;
        tower->removeChild(tutorialLine);
        if (PinRules::isBlocked(level, index, pulled))
            wiggle(index);
        else
            pull(index);
        break;
    }
    return true;
}

void PullThePinLevels::pull(int index) {
    const PinLevel::PinRow& row = layout().pins[index];
    pulled[index] = true;
    for (const auto& coin : gold)
        coin->body()->setDamping(0);
    if (!pins[index].blocker)
        pins[index].picture->stopActions(); // it may still wiggle
    pins[index].pull(row.way, kPullSeconds);
    for (const char* sound : row.sounds)
        playSound(sound);
    winLossCheck();
}

void PullThePinLevels::wiggle(int index) {
    const Vec2 home = layout().pins[index].place.at;
    Sprite& pin = *pins[index].picture;
    pin.stopActions();
    pin.run(act::repeat(kWiggles, act::sequence({act::moveTo(kWiggleOutSeconds, home + kWiggle),
                                                 act::moveTo(kWiggleBackSeconds, home)})));
    playSound("pull-block.mp3");
}

// A later pull may lead to the other result, but the result that was reached first ends the game.
void PullThePinLevels::winLossCheck() {
    if (PinRules::dropsRocksOnCreature(level, pulled))
        playSound("stone-fall.mp3");
    const Outcome outcome = PinRules::outcome(level, pulled);
    if (outcome == Outcome::Won)
        once("gameWin", kResultSeconds, [this] { gameWin(); });
    else if (outcome == Outcome::Lost)
        once("gameLoss", kResultSeconds, [this] { round.end(false); });
}

void PullThePinLevels::gameWin() {
    updateTutorialCount();
    setPullThePinLevelsLevel(getPullThePinLevelsRawLevel() + 1);
    round.end(true);
}
