#include "minigames/fights/PillarMinigame.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Sprite.h"
#include "minigames/fights/PowerEffects.h"
#include "minigames/fights/PowerRules.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/WindowArea.h"

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGamePillarMinigame;

// -- on the field

constexpr Size kField{640, 880};
constexpr Size kPillar{216, 287}, kPillarTop{140, 100}, kCloudLayer{640, 200};
constexpr float kPillarScale = 0.7f;
constexpr float kFootInClouds = 0.5f; // as a share of the clouds' height
constexpr int kFrontRowLayer = 4, kPlayerLayer = 20, kNumberLayer = 21, kCloudsLayer = 100;
constexpr float kWindowMargin = 4;
constexpr float kTextX = 180, kTextAbovePillar = 200;

constexpr float kStepAside = 28, kBeforeEnemy = 49, kBeforeBoss = 85;
constexpr float kDropReach = 50;
constexpr float kNumberSlide = -17.5f;

// A fall to the right: a curve from where the player stood, then a straight way to below the window.
constexpr Vec2 kTumble[] = {{75, 50}, {125, 100}, {200, 0}};
constexpr float kFallenAside = 250, kFallenBelow = -150, kTumbleDegrees = 90;

// -- in a pillar, from the middle of its upper edge

constexpr Vec2 kFeet{0, -45}, kTreasurePlace{0, -15};
constexpr Vec2 kBossBeside{308, -45}, kBossAbove{80, 80};
constexpr float kCloudTopInset = 50; // feet sink this deep into the cloud
constexpr float kTreasureScale = 0.6f;
constexpr float kShaftStrip = 4; // the picture's lowest strip; its upper half is stretched to the ground

constexpr PowerCreature::Look kEnemyLook{.scale = kPillarScale,
                                         .fontSize = 38 * kPillarScale,
                                         .numberHeight = 70,
                                         .restSequence = PowerCreature::kBusy};
constexpr PowerCreature::Look kBossLook{.scale = 1.6f * kPillarScale,
                                        .fontSize = 48 * kPillarScale,
                                        .hasHeadroom = true,
                                        .restSequence = PowerCreature::kBusy};
constexpr PowerCreature::Look kPlayerLook{
    .scale = kPillarScale, .fontSize = 45, .restSequence = PowerCreature::kBusy, .hasShadow = false};
constexpr float kFireScale = 0.9f * kPillarScale;

// -- seconds

constexpr float kSizeUp = 0.5f, kBlow = 0.5f, kGuard = 0.3f, kBreather = 0.3f;
constexpr float kBurn = 0.5f, kHit = 0.1f, kTumbleSeconds = 0.5f, kTurnSeconds = 0.3f, kFall = 2;
constexpr float kAfterLoss = 2.5f, kAfterWin = 0.5f;
constexpr float kHandSeconds = 0.75f;

Vec2 pointOf(const Node& pillar, Vec2 fromTop) {
    return Vec2{pillar.contentSize().width / 2, pillar.contentSize().height} + fromTop;
}

// Pillars of the upper rows show through the gaps between the lower ones, so every pillar has to reach the
// ground.
void lengthenToGround(Sprite& pillar) {
    if (!pillar.texture())
        return;
    const Size size = pillar.contentSize();
    const auto shaft = pillar.add(
        Sprite::create(pillar.texture(), {0, size.height - kShaftStrip, size.width, kShaftStrip / 2}), -1);
    shaft->setAnchor({0, 1});
    shaft->setY(kShaftStrip);
    shaft->setContentSize({size.width, pillar.boundingBox().y / kPillarScale});
}

} // namespace

bool PillarMinigame::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg-1.png");
    PowerEffects::driftClouds(backgroundSprite, Folders::kImagesMiniGameTapTower + "cloud.png");
    field = addField(kField);
    loadContents(PowerLevels::ladder(kLevel.read(), PowerEffects::isAquatic()));
    board.listen({.dropReach = kDropReach}, [this](PowerBoard::Choice choice) { placePlayer(choice); });
    showTutorial();

    round.open(*this, GameOverId::kPillar);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kPillar);
    return true;
}

// -- the pyramid

// Returns the y of the pyramid's foot.
float PillarMinigame::loadCloudLayer() {
    const Rect window = windowIn(*field);
    const auto clouds = PowerEffects::addPiece(*field, kFolder + "cloud-layer.png", kCloudLayer,
                                               {window.center().x, window.y}, kCloudsLayer);
    clouds->setAnchor({0.5f, 0});
    clouds->setScale(window.width / clouds->contentSize().width);
    return window.y + clouds->scaledSize().height * kFootInClouds;
}

void PillarMinigame::loadContents(const PowerLevel& level) {
    const Vec2 foot{field->contentSize().width / 2, loadCloudLayer()};
    boss = static_cast<int>(level.enemies.size()) - 1;
    for (const PowerRules::Pillar& spot : PowerRules::pyramid(boss + 1)) {
        const auto pillar = PowerEffects::addPiece(
            *field, kFolder + (spot.isPlayers ? "player-pillar.png" : "enemy-pillar.png"), kPillar,
            foot + spot.place, kFrontRowLayer - spot.row);
        pillar->setScale(kPillarScale);
        lengthenToGround(*pillar);
        if (spot.isPlayers)
            board.placePlayer(*field,
                              PowerCreature::create(PlayerSelection::getSelectedProductId(), level.power,
                                                    kPlayerLook, application->isWaterTitle),
                              pillar->toNode(*field, pointOf(*pillar, kFeet)), kPlayerLayer);
        else
            loadEnemy(*pillar, level.enemies[board.enemies.size()], std::ssize(board.enemies) == boss);
    }
}

void PillarMinigame::loadEnemy(Sprite& pillar, const PowerLevel::Enemy& enemy, bool isBoss) {
    const auto top = PowerEffects::addPiece(*field, kFolder + "layer.png", kPillarTop,
                                            pillar.toNode(*field, pointOf(pillar, kFeet)), pillar.z());
    const auto creature =
        field->add(PowerCreature::create(enemy.productId, enemy.power, isBoss ? kBossLook : kEnemyLook,
                                         application->isWaterTitle),
                   pillar.z());
    if (isBoss) {
        seatBoss(pillar, *creature);
    } else {
        creature->setPosition(top->position());
        const bool isRightOfMiddle = pillar.position().x > field->contentSize().width / 2;
        creature->face(isRightOfMiddle ? PowerCreature::kLeft : PowerCreature::kRight);
    }
    creature->showEnemyNumber(*field, kNumberLayer);
    board.enemies.push_back({creature, top});
}

// The boss sits to the right of his pillar, or above it if the pillar is the rightmost in a row of three.
void PillarMinigame::seatBoss(Sprite& pillar, PowerCreature& creature) {
    const float width = field->contentSize().width;
    const bool isFarOut = pillar.position().x > width / 2 + PowerRules::kPillarStep.width * 0.75f;
    creature.setPosition(pillar.toNode(*field, pointOf(pillar, isFarOut ? kBossAbove : kBossBeside)));
    creature.keepBetween(kWindowMargin, width - kWindowMargin, *field);

    // The cloud has room for the player's creature too.
    const Vec2 place = field->toNode(pillar, creature.position() - Vec2{kBeforeBoss / 3, 0});
    const auto cloud = PowerEffects::addPiece(pillar, kFolder + "cloud.png", {}, place, 1);
    if (!application->isDerudiTitle && application->packageId != "com.ozu.emberhamlet")
        cloud->setY(place.y + kCloudTopInset - cloud->contentSize().height / 2);
    PowerEffects::addPiece(pillar, kFolder + "treasure.png", {}, pointOf(pillar, kTreasurePlace))
        ->setScale(kTreasureScale);
}

void PillarMinigame::showTutorial() {
    if (!kTutorial.isRunning())
        return;
    tutorial = PowerTutorial::addTo(*field);
    tutorial->showTutorialText(kTutorial.lesson(),
                               {kTextX, board.enemies[boss].area->position().y + kTextAbovePillar});
    if (kLevel.read() == 1)
        tutorial->showHand(*board.player, board.weakest(), kHandSeconds);
}

// -- a fight

void PillarMinigame::placePlayer(PowerBoard::Choice choice) {
    PowerCreature& enemy = board.enemy(choice.enemy);
    const float front = enemy.facing();
    Vec2 landing = board.enemies[choice.enemy].area->position();
    if (choice.enemy != boss) {
        enemy.setX(enemy.position().x - front * kStepAside);
        landing.x += front * kBeforeEnemy;
    } else if (choice.isOnCreature) {
        landing = enemy.position() + Vec2{front * kBeforeBoss, 0};
    }
    board.player->setPosition(landing);
    board.player->face(-front);
    startBattle(choice.enemy);
}

void PillarMinigame::startBattle(int index) {
    const bool isWon = board.decide(board.enemy(index));
    if (isWon || kLevel.read() == 1)
        field->removeChild(tutorial);
    isWon ? loadPlayerAttackAnimation(index) : loadEnemyAttackAnimation(index);
}

void PillarMinigame::loadPlayerAttackAnimation(int index) {
    PowerCreature& player = *board.player;
    player.run(act::sequence({
        act::delay(kSizeUp),
        player.strikes(),
        act::delay(kBlow),
        act::call([this, index] {
            board.defeat(index);
            board.enemies[index].area->removeFromParent();
            board.player->takeNumber(board.enemy(index), kNumberSlide);
        }),
        player.guards(),
        act::delay(kGuard),
        player.rests(),
        act::delay(kBreather),
        act::call([this] { updatePlayerNode(); }),
    }));
}

void PillarMinigame::loadEnemyAttackAnimation(int index) {
    board.player->run(act::sequence({
        act::delay(kSizeUp),
        board.enemy(index).strikes(),
        board.player->guards(),
        act::call([this, index] {
            if (index == boss)
                PowerEffects::breatheFire(*field, board.enemy(boss), kFireScale);
        }),
        act::delay(index == boss ? kBurn : kHit),
        act::call([this] { showPlayerDeathAnimation(); }),
        act::delay(kAfterLoss),
        act::call([this] { round.end(false); }),
    }));
}

// The player's creature falls backwards off the pillar and down through the clouds.
void PillarMinigame::showPlayerDeathAnimation() {
    PowerCreature& player = *board.player;
    const float back = -player.facing();
    const Vec2 home = player.position();
    const auto point = [&](int i) { return home + Vec2{kTumble[i].x * back, kTumble[i].y}; };
    player.bodyNode().pause(); // a restart of the body's sequence would stop the rotation
    player.bodyNode().run(act::rotateBy(kTurnSeconds, kTumbleDegrees * back));
    player.run(act::sequence({
        act::bezierTo(kTumbleSeconds, point(0), point(1), point(2)),
        act::call([this] { board.player->startCountDown(); }),
        act::moveTo(kFall, {home.x + kFallenAside * back, windowIn(*field).y + kFallenBelow}),
    }));
}

void PillarMinigame::updatePlayerNode() {
    board.allowMoves();
    board.player->showEvolveAnimation();
    if (!board.isCleared())
        return;
    kLevel.writeWin(PowerLevels::nextFromOne(kLevel.read()));
    once("won", kAfterWin, [this] {
        kTutorial.advance();
        round.end(true);
    });
}
