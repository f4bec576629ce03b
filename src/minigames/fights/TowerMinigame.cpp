#include "minigames/fights/TowerMinigame.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "minigames/fights/PowerEffects.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameTowerMinigame;
constexpr int kGamesReported = 5;

// -- on the field

constexpr float kFieldWidth = 640, kSkyAboveRoof = 10;
constexpr Size kCell{230, 140}, kRoof{240, 80}, kBase{260, 100};
constexpr float kGround = 100, kBesideMiddle = 30;
constexpr std::size_t kFewCells = 3;
constexpr float kFewCellsScale = 1.15f;
constexpr int kPlayerLayer = 2;
constexpr float kTextAboveRoof = 85;

// From the middle of a cell.
constexpr float kFeet = -55;
constexpr float kStandX = -50, kStandBeforeTwinX = -80, kStrikeX = 20, kStrikeTwinX = -40;
constexpr Vec2 kDustShift{0, -50};

// -- in a cell, from its middle

constexpr float kEnemyFeet = -50;
constexpr float kEnemyX = 50, kEnemyOnCoinsX = 20, kTwinX = -10;
constexpr int kEnemyLayer = 2, kNumberLayer = 3;
constexpr float kNumberSlide = -55.5556f;

constexpr PowerCreature::Look kEnemyLook{.scale = 0.9f, .adultScale = 0.75f, .numberHeight = 90};
constexpr PowerCreature::Look kPlayerLook{.scale = 0.9f, .adultScale = 0.75f};
constexpr float kFireScale = 0.3f, kDustScale = 0.35f, kDustPace = 1.25f;

// -- seconds

constexpr float kSizeUp = 0.5f, kRunUp = 0.3f, kBlow = 0.55f, kRunBack = 0.2f, kBreather = 0.3f;
constexpr float kAfterTwin = 0.75f;
constexpr float kSink = 0.3f, kAfterSink = 0.1f, kCellFade = 0.1f, kFurnish = 0.15f;
constexpr float kBurn = 0.5f, kAfterLoss = 1, kAfterWin = 0.5f;
constexpr float kHandSeconds = 0.5f;

Weak<Sprite> addToCell(Node& cell, const char* file) {
    return PowerEffects::addPiece(cell, kFolder + file, cell.contentSize(), cell.contentSize().center());
}

// A lost game counts as completed.
void reportCompletion() {
    const int reported = Settings::getInt(SettingsKeys::kTowerCompleteId);
    if (reported >= kGamesReported)
        return;
    Settings::setInt(SettingsKeys::kTowerCompleteId, reported + 1);
    Settings::flush();
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kTowerComplete(reported + 1));
}

} // namespace

bool TowerMinigame::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "minigame-bg.png");
    PowerEffects::driftClouds(backgroundSprite, Folders::kImagesIdleGameBackground + "cloud.png");

    const PowerLevel level = PowerLevels::tower(kLevel.read());
    cellScale = level.enemies.size() < kFewCells ? kFewCellsScale : 1;
    const float towerHeight = (level.enemies.size() * kCell.height + kRoof.height) * cellScale;
    field = addField({kFieldWidth, kGround + towerHeight + kSkyAboveRoof});
    loadPlayerTower();
    loadEnemyTower(level);

    PowerCreature::Look look = kPlayerLook;
    look.scale *= cellScale;
    board.placePlayer(*field,
                      PowerCreature::create(PlayerSelection::getSelectedProductId(), level.power, look,
                                            application->isWaterTitle),
                      home(), kPlayerLayer);
    board.player->face(PowerCreature::kRight);
    board.listen({}, [this](PowerBoard::Choice choice) { choose(choice.enemy); });
    loadTutorial();

    round.open(*this, GameOverId::kTower);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kTowerStart);
    return true;
}

// -- the towers

Weak<Sprite> TowerMinigame::addPiece(const char* file, Size size, Vec2 place) {
    const auto piece = PowerEffects::addPiece(*field, kFolder + file, size, place);
    piece->setScale(cellScale);
    return piece;
}

Vec2 TowerMinigame::home() const {
    return playerBaseCell->position() + Vec2{0, kFeet};
}

void TowerMinigame::loadPlayerTower() {
    playerBaseCell = addPiece("player-tower-cell-back.png", kCell, {});
    const Size cell = playerBaseCell->scaledSize();
    cellHeight = cell.height;
    const float x = field->contentSize().center().x - kBesideMiddle - cell.width / 2;
    playerBaseCell->setPosition(x, kGround + cellHeight / 2);
    addToCell(*playerBaseCell, "player-tower-cell.png");

    addPiece("player-tower-base.png", kBase, {x, kGround})->setAnchor({0.5f, 1});
    playerRoof = addPiece("player-tower-tomb.png", kRoof, {x, kGround + cellHeight});
    playerRoof->setAnchor({0.5f, 0});
}

void TowerMinigame::loadEnemyTower(const PowerLevel& level) {
    const auto strongest = std::ranges::max_element(level.enemies, {}, &PowerLevel::Enemy::power);
    for (const PowerLevel::Enemy& enemy : level.enemies)
        loadEnemyCell(enemy, &enemy == &*strongest);

    const Vec2 top = board.enemies.back().area->position() + Vec2{0, cellHeight / 2};
    addPiece("enemy-tower-base.png", kBase, {top.x, kGround})->setAnchor({0.5f, 1});
    enemyRoof = addPiece("enemy-tower-tomb.png", kRoof, top);
    enemyRoof->setAnchor({0.5f, 0});
}

void TowerMinigame::loadEnemyCell(const PowerLevel::Enemy& enemy, bool hasCoins) {
    const auto cell = addPiece("tower-cell-back.png", kCell, {});
    cell->setPosition(field->contentSize().center().x + kBesideMiddle + cell->scaledSize().width / 2,
                      kGround + (board.enemies.size() + 0.5f) * cellHeight);
    addToCell(*cell, "tower-cell.png")->setName("imgCell");
    if (hasCoins)
        addToCell(*cell, "cell-coins.png")->setName("imgCellCoins");
    const auto glow = PowerEffects::addGlow(*cell, kFolder + "tower-cell-highlight.png");

    const bool hasTwin = enemy.secondPower != 0;
    const float x = hasCoins && !hasTwin ? kEnemyOnCoinsX : kEnemyX;
    board.enemies.push_back({loadEnemy(*cell, enemy.productId, enemy.power, x), cell, glow});
    twins.push_back(hasTwin ? loadEnemy(*cell, enemy.productId, enemy.secondPower, kTwinX) : nullptr);
    if (hasTwin)
        twins.back()->number().setName("enemyLevelExtra");
}

Weak<PowerCreature> TowerMinigame::loadEnemy(Node& cell, int productId, int power, float x) {
    const auto creature =
        cell.add(PowerCreature::create(productId, power, kEnemyLook, application->isWaterTitle), kEnemyLayer);
    creature->setPosition(cell.contentSize().center() + Vec2{x, kEnemyFeet});
    creature->showEnemyNumber(cell, kNumberLayer);
    return creature;
}

void TowerMinigame::loadTutorial() {
    const int lesson = std::max(kLevel.read(), 1) - 1;
    if (lesson >= PowerTutorial::kLessonCount || !kTutorial.isRunning())
        return;
    tutorial = PowerTutorial::addTo(*field);
    tutorial->showTutorialText(lesson,
                               {playerRoof->position().x, playerRoof->boundingBox().top() + kTextAboveRoof});
    if (lesson == 0)
        tutorial->showHand(*board.player, board.weakest(), kHandSeconds);
}

// -- a move

void TowerMinigame::choose(int index) {
    standPosition =
        board.enemies[index].area->position() + Vec2{twins[index] ? kStandBeforeTwinX : kStandX, kFeet};
    board.player->setPosition(standPosition);
    if (clearedCell < 0)
        return startBattle(index);
    removeEnemyCell(index);
    addPlayerCell();
}

// Everything above the cleared cell sinks by one cell, and so does the player's creature if the next enemy is
// above that cell.
void TowerMinigame::removeEnemyCell(int index) {
    Node& cleared = *board.enemies[clearedCell].area;
    PowerEffects::raiseDust(*field, cleared.position() + kDustShift, kDustScale * cellScale, kDustPace);
    const auto fade = [] { return act::sequence({act::delay(kSink - kCellFade), act::fadeOut(kCellFade)}); };
    cleared.childNamed("imgCell")->run(act::scaleTo(kSink, 0));
    if (Node* const coins = cleared.childNamed("imgCellCoins"))
        coins->run(fade());
    cleared.run(act::sequence({fade(), act::removeSelf()}));

    const Vec2 down{0, -cellHeight};
    enemyRoof->run(act::moveBy(kSink, down));
    for (int above = clearedCell + 1; above < std::ssize(board.enemies); ++above)
        if (board.enemies[above].isStanding)
            board.enemies[above].area->run(act::moveBy(kSink, down));
    if (index > clearedCell)
        standPosition = standPosition + down;
    board.player->run(act::sequence({act::moveTo(kSink, standPosition), act::delay(kAfterSink),
                                     act::call([this, index] { startBattle(index); })}));
}

// The new cell rises out of the topmost one.
void TowerMinigame::addPlayerCell() {
    Audio::playEffect(Folders::kReplaceSoundMinigame + "floor-raised.mp3");
    const Vec2 up{0, cellHeight};
    const auto cell = addPiece("player-tower-cell-back.png", kCell,
                               playerBaseCell->position() + up * (playerCellCount++ - 1));
    cell->run(act::moveBy(kSink, up));
    playerRoof->run(act::moveBy(kSink, up));

    const auto room = addToCell(*cell, "player-tower-cell.png");
    room->setScale(0);
    room->run(act::sequence({act::delay(kSink), act::scaleTo(kFurnish, 1)}));
}

// -- a fight

void TowerMinigame::startBattle(int index) {
    twins[index] ? fightTwin(index) : fightMainEnemy(index, kSizeUp);
}

// The action ends when the blow has struck.
ActionPtr TowerMinigame::charge(int index, float x) {
    return act::sequence({
        board.player->plays(PowerCreature::kRun),
        act::moveTo(kRunUp, board.enemies[index].area->position() + Vec2{x, kFeet}),
        board.player->strikes(),
        act::delay(kBlow),
    });
}

void TowerMinigame::fightTwin(int index) {
    if (!board.decide(*twins[index]))
        return loadEnemyAttackAnimation(*twins[index]);
    board.player->run(act::sequence({
        act::delay(kSizeUp),
        charge(index, kStrikeTwinX),
        act::call([this, index] {
            PowerEffects::puff(*field, *twins[index]);
            twins[index]->removeBody();
            board.player->takeNumber(*twins[index], kNumberSlide);
        }),
        board.player->rests(),
        act::delay(kAfterTwin),
        act::call([this, index] { fightMainEnemy(index, 0); }),
    }));
}

void TowerMinigame::fightMainEnemy(int index, float wait) {
    if (!board.decide(board.enemy(index)))
        return loadEnemyAttackAnimation(board.enemy(index));
    field->removeChild(tutorial);
    board.player->run(act::sequence({
        act::delay(wait),
        charge(index, kStrikeX),
        act::call([this, index] {
            board.defeat(index);
            clearedCell = index;
        }),
        board.player->plays(PowerCreature::kRun),
        act::moveTo(kRunBack, standPosition),
        act::call([this, index] { board.player->takeNumber(board.enemy(index), kNumberSlide); }),
        act::delay(kBreather),
        board.player->rests(),
        act::call([this] { updatePlayerNode(); }),
    }));
}

void TowerMinigame::loadEnemyAttackAnimation(PowerCreature& attacker) {
    board.player->run(act::sequence({
        act::delay(kSizeUp),
        attacker.strikes(),
        board.player->rests(),
        act::call([this, from = Weak<PowerCreature>(&attacker)] {
            PowerEffects::breatheFire(*field, *from, kFireScale);
        }),
        act::delay(kBurn),
        act::call([this] { board.player->removeShadow(); }),
        PowerEffects::throwHome(standPosition, home(), act::call([this] { board.player->startCountDown(); })),
        act::call([this] {
            board.player->stopCountDown();
            PowerEffects::vanish(*field, *board.player);
        }),
        act::delay(kAfterLoss),
        act::call([this] { loadGameOverPanel(false); }),
    }));
}

void TowerMinigame::updatePlayerNode() {
    board.allowMoves();
    board.player->showEvolveAnimation();
    if (!board.isCleared())
        return;
    kLevel.writeWin(PowerLevels::nextFromOne(kLevel.read()));
    kTutorial.advance();
    once("won", kAfterWin, [this] { loadGameOverPanel(true); });
}

void TowerMinigame::loadGameOverPanel(bool isWon) {
    reportCompletion();
    round.end(isWon);
}
