#include "minigames/fights/TapTower.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "minigames/fights/PowerEffects.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/WindowArea.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameTapTower;

// -- on the field

constexpr Size kField{640, 1136};
constexpr Size kFloor{640, 125}, kCliff{40, 1100}, kCell{260, 180}, kLedge{260, 100}, kTowerBase{260, 100};
constexpr float kCellHeights[] = {325, 400, 525, 600, 825, 900}; // left, right, left and so on
constexpr int kLedgeLayer = 0, kCellLayer = 1, kPlayerLayer = 2, kNumberLayer = 3;
constexpr float kWindowMargin = 4;
constexpr Vec2 kTextPlace{175, 1050};

// From the middle of a cell; x counts towards the cliff.
constexpr float kLedgeY = -100;
constexpr Vec2 kEnemyPlace{50, -60}, kAquaticEnemyPlace{30, -60};
constexpr float kBossFurther = 67.5f;
constexpr Vec2 kLanding{-50, -55};
constexpr float kBeforeEnemy = 115, kBeforeBoss = 165; // least distances between player and enemy
constexpr float kStrikeWay = 50;
constexpr float kHomeY = -90;

constexpr PowerCreature::Look kEnemyLook{
    .scale = 0.9f, .youngScale = 1.25f, .adultScale = 1.25f, .fontSize = 32, .numberHeight = 90};
constexpr PowerCreature::Look kBossLook{
    .scale = 0.9f, .youngScale = 1.75f, .adultScale = 1.75f, .fontSize = 42, .numberHeight = 262};
constexpr float kAquaticEnemyScale = 0.7f;
constexpr PowerCreature::Look kPlayerLook{
    .scale = 0.9f, .adultScale = 0.75f, .fontSize = 35, .hasHeadroom = true, .hasShadow = false};
constexpr float kFireScale = 0.3f, kDustScale = 0.25f, kDustPace = 1.5f;
constexpr float kKnockDegrees = 60;
constexpr Vec2 kAboveHome{0, 15};

// -- seconds

constexpr float kSizeUp = 0.5f, kRunUp = 0.3f, kBlow = 0.55f, kRunBack = 0.3f, kBreather = 0.3f;
constexpr float kBurn = 0.5f, kFall = 2, kDazed = 0.5f, kGetUp = 0.2f, kTouchDown = 0.05f;
constexpr float kAfterLoss = 3, kAfterWin = 2;
constexpr float kHandSeconds = 0.5f, kBetweenLessons = 2;

// The cliff at which this enemy stands.
float sideOf(std::size_t index) {
    return index % 2 == 0 ? PowerCreature::kLeft : PowerCreature::kRight;
}

Vec2 towards(float side, Vec2 shift) {
    return {shift.x * side, shift.y};
}

} // namespace

bool TapTower::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg-taptower.png");
    PowerEffects::driftClouds(backgroundSprite, Folders::kImagesIdleGameBackground + "cloud.png");
    field = addField(kField);
    loadRavine();

    const PowerLevel level = PowerLevels::tapTower(kLevel.read(), PowerEffects::isAquatic());
    loadPlayerTower(level.power);
    for (const PowerLevel::Enemy& enemy : level.enemies)
        loadLedge(enemy, &enemy == &level.enemies.back());
    board.listen({}, [this](PowerBoard::Choice choice) { startBattle(choice.enemy); });
    loadTutorial();

    round.open(*this, GameOverId::kTapTower);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kTapTower);
    return true;
}

// -- the ravine

// Floor and cliffs reach to the window's edges.
void TapTower::loadRavine() {
    const Rect window = windowIn(*field);
    const auto stretch = [this](const char* file, Rect area) {
        PowerEffects::addPiece(*field, kFolder + file, {}, area.center())
            ->setContentSize({area.width, area.height});
    };
    const float foot = kFloor.height / 2, height = std::max(kCliff.height, window.top() - foot);
    stretch("left.png", {window.x, foot, kCliff.width, height});
    stretch("right.png", {window.right() - kCliff.width, foot, kCliff.width, height});
    stretch("base.png", {window.x, window.y, window.width, kFloor.height - window.y});
}

void TapTower::loadPlayerTower(int power) {
    const float x = field->contentSize().width / 2;
    towerPosition = {x, kFloor.height + kCell.height / 2};
    PowerEffects::addPiece(*field, Folders::kImagesMiniGameTowerMinigame + "player-tower-base.png",
                           kTowerBase, {x, kFloor.height})
        ->setAnchor({0.5f, 1});
    board.placePlayer(*field,
                      PowerCreature::create(PlayerSelection::getSelectedProductId(), power, kPlayerLook,
                                            application->isWaterTitle),
                      towerPosition + Vec2{0, kHomeY}, kPlayerLayer);
    board.player->face(PowerCreature::kRight);
}

void TapTower::loadLedge(const PowerLevel::Enemy& enemy, bool isBoss) {
    const float side = sideOf(board.enemies.size()), width = field->contentSize().width;
    const float cliff = side == PowerCreature::kLeft ? 0 : width;
    const Vec2 middle{cliff - side * kCell.width / 2, kCellHeights[board.enemies.size()]};

    // The pictures show a ledge of the right cliff.
    const auto ledge = PowerEffects::addPiece(*field, kFolder + (isBoss ? "boss-line.png" : "line.png"),
                                              kLedge, {cliff, middle.y + kLedgeY}, kLedgeLayer);
    ledge->setAnchor({1, 0.5f});
    ledge->setScale(side, 1);
    const auto cell =
        PowerEffects::addPiece(*field, kFolder + "tower-cell-back.png", kCell, middle, kLedgeLayer);
    const auto glow = PowerEffects::addGlow(*cell, kFolder + "tower-cell-highlight.png");

    const bool isAquatic = PowerEffects::isAquatic();
    PowerCreature::Look look = isBoss ? kBossLook : kEnemyLook;
    look.scale *= isAquatic ? kAquaticEnemyScale : 1;
    const auto creature = field->add(
        PowerCreature::create(enemy.productId, enemy.power, look, application->isWaterTitle), kCellLayer);
    const Vec2 place = (isAquatic ? kAquaticEnemyPlace : kEnemyPlace) + Vec2{isBoss ? kBossFurther : 0, 0};
    creature->setPosition(middle + towards(side, place));
    creature->face(-side);
    creature->keepBetween(kWindowMargin, width - kWindowMargin, *field);
    creature->showEnemyNumber(*field, kNumberLayer);
    board.enemies.push_back({creature, cell, glow});
}

// -- the tutorial: a lesson for each of the first fights

void TapTower::loadTutorial() {
    if (kLevel.read() > 1 || !kTutorial.isRunning())
        return;
    tutorial = PowerTutorial::addTo(*field);
    tutorial->showTutorialText(0, kTextPlace);
    tutorial->showHand(*board.player, board.weakest(), kHandSeconds);
}

void TapTower::updateTutorial() {
    if (!tutorial)
        return;
    tutorial->removeHand();
    if (++tutorialStep < PowerTutorial::kLessonCount)
        tutorial->changeText(tutorialStep, kBetweenLessons);
    else
        field->removeChild(tutorial);
}

// -- a fight

void TapTower::startBattle(int index) {
    const float side = sideOf(index);
    const bool isBoss = index + 1 == std::ssize(board.enemies);
    Vec2 landing = board.enemies[index].area->position() + towards(side, kLanding);
    // The enemy may have been moved inwards to fit into the window.
    const float gap = (board.enemy(index).position().x - landing.x) * side;
    landing.x -= side * std::max(0.f, (isBoss ? kBeforeBoss : kBeforeEnemy) - gap);
    board.player->setPosition(landing);
    board.player->face(side);

    if (board.decide(board.enemy(index))) {
        updateTutorial();
        loadPlayerAttackAnimation(index);
    } else {
        field->removeChild(tutorial);
        loadEnemyAttackAnimation(index);
    }
}

void TapTower::loadPlayerAttackAnimation(int index) {
    PowerCreature& player = *board.player;
    player.run(act::sequence({
        act::delay(kSizeUp),
        player.plays(PowerCreature::kRun),
        act::moveBy(kRunUp, {kStrikeWay * sideOf(index), 0}),
        player.strikes(),
        act::delay(kBlow),
        act::call([this, index] {
            board.defeat(index);
            board.enemy(index).number().removeFromParent();
        }),
        player.plays(PowerCreature::kRun),
        act::moveTo(kRunBack, player.position()),
        act::delay(kBreather),
        player.rests(),
        act::call([this] { updatePlayerNode(); }),
    }));
}

void TapTower::loadEnemyAttackAnimation(int index) {
    PowerCreature& enemy = board.enemy(index);
    enemy.run(act::sequence({
        act::delay(kSizeUp),
        enemy.strikes(),
        act::call([this, index] {
            PowerEffects::breatheFire(*field, board.enemy(index), kFireScale);
            showDropAnimation(sideOf(index));
        }),
        act::delay(kBlow),
        enemy.rests(),
        act::delay(kAfterLoss),
        act::call([this] { round.end(false); }),
    }));
}

// The boss cheers until the player falls.
void TapTower::showDropAnimation(float side) {
    PowerCreature& player = *board.player;
    PowerCreature& boss = *board.enemies.back().creature;
    const Vec2 home = towerPosition + Vec2{0, kHomeY};
    player.number().setVisible(false);
    boss.play(PowerCreature::kStrike);
    player.run(act::sequence({
        player.rests(),
        act::delay(kBurn),
        PowerEffects::knockBack(player.position(), -side, kKnockDegrees),
        boss.rests(),
        act::moveTo(kFall, home + kAboveHome),
        player.plays(PowerCreature::kStand),
        act::call([this, home] { PowerEffects::raiseDust(*field, home, kDustScale, kDustPace); }),
        act::delay(kDazed),
        act::together({act::rotateTo(kGetUp, 0), act::moveTo(kTouchDown, home)}),
    }));
}

void TapTower::updatePlayerNode() {
    board.allowMoves();
    board.player->updateNumber();
    board.player->showEvolveAnimation();
    if (!board.isCleared())
        return;
    kLevel.writeWin(PowerLevels::nextFromZero(kLevel.read()));
    kTutorial.advance();
    once("won", kAfterWin, [this] { round.end(true); });
}
