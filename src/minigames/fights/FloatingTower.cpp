/*
 * Runs a game in which the player's creature is set on floating islands to fight the enemies
 * there. `init` builds the field, fills the board with enemies and listens for the player's
 * choice, which `startBattle` turns into one of two chains of actions. The winning chain ends in
 * `updatePlayerNode`, which either allows the next move or stores the win and ends the round. The
 * losing chain throws the creature back to its own island and ends the round at once after a
 * pause.
 */
#include "minigames/fights/FloatingTower.h"

#include "core/Folders.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "minigames/fights/PowerEffects.h"
#include "minigames/fights/PowerRules.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/Analytics.h"

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameFloatingTower;
constexpr char kProgressKey[] = "Float_Minigame_Progress_"; // a copy of the level; nobody reads it

// -- the field; places count from its middle

constexpr Size kField{640, 1040};
constexpr Size kIsland{190, 90};
// From the front to the back. The distances keep the player's number clear of the enemies' numbers, even
// while the islands bob.
constexpr Vec2 kIslands[PowerRules::kIslandCount] = {{30, -300}, {-200, -300}, {-85, -210}, {175, -240},
                                                     {30, -150}, {-135, -90},  {175, -90},  {50, 0},
                                                     {-140, 90}, {0, 300}};
constexpr Vec2 kPlayerIsland{0, -445};
constexpr int kPlayerIslandLayer = 13, kFrontIslandLayer = 12, kPlayerLayer = 14, kThrownLayer = 100;
constexpr float kBossScale = 1.2f; // of the boss's island, and once more of his body

constexpr Vec2 kBob{0, -25};
constexpr float kBobSeconds = 2, kBobPauseStep = 0.1f;
constexpr int kBobPauseSteps = 10;

// -- an island; places count from its middle

constexpr Vec2 kHome{0, -10};
constexpr Vec2 kEnemyPlace{50, 0}, kLanding{-50, 0}, kStrikeWay{30, 0};
constexpr Vec2 kRootsPlace{0, -50}, kCoinPlace{-30, 26};
constexpr float kCoinScale = 0.5f;
constexpr int kEnemyLayer = 2, kGuestLayer = 3, kNumberLayer = 4;
constexpr float kNumberSlide = -55.5556f;

constexpr PowerCreature::Look kEnemyLook{.scale = 0.9f, .adultScale = 0.75f, .numberHeight = 90};
constexpr PowerCreature::Look kPlayerLook{.scale = 0.9f, .adultScale = 0.75f, .hasHeadroom = true};
constexpr float kFireScale = 0.3f;
constexpr PowerTutorial::Hand kHand{Folders::kImagesIdleGame, "tutorial-hand-1.png", {0.95f, 0.5f}};

// -- seconds

constexpr float kSizeUp = 0.5f, kRunUp = 0.3f, kBlow = 0.55f, kRunBack = 0.2f, kBreather = 0.3f;
constexpr float kBurst = 1, kBurn = 0.5f, kAfterLoss = 1, kAfterWin = 0.5f;
constexpr float kHandSeconds = 0.75f;

// Turns a place counted from the middle into the node's own coordinates. In the field of 640 by
// 1040, the player's island at (0, -445) comes to (320, 75).
Vec2 pointOf(const Node& node, Vec2 fromMiddle) {
    return node.contentSize().center() + fromMiddle;
}

void bob(Node& island) {
    // The pause is drawn once, when the action is built, and then repeats. An island with a pause
    // of 0.3 seconds has a round of 4.3, so islands with different pauses drift out of step. The
    // two moves cancel out, which keeps an island from wandering.
    island.run(act::forever(act::sequence({
        act::delay(kBobPauseStep * Random::between(1, kBobPauseSteps)),
        act::moveBy(kBobSeconds, kBob),
        act::moveBy(kBobSeconds, kBob * -1),
    })));
}

} // namespace

bool FloatingTower::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "bg-floatingtower.png");
    PowerEffects::driftClouds(backgroundSprite, Folders::kImagesIdleGameBackground + "cloud.png");
    sendPlainEvent("MiniGameBattlePlay");
    field = addField(kField);

    const PowerLevel level = PowerLevels::floatingTower(kLevel.read());
    // The enemies come first, because the tutorial below asks the board for the weakest of them.
    loadEnemyTower(level);
    // Only the enemies' islands bob. This one stands still, so its stored position still holds
    // when a beaten creature is thrown home.
    playerIsland = addIsland(kPlayerIsland, kPlayerIslandLayer)->position();
    board.placePlayer(
        *field,
        PowerCreature::create(PlayerSelection::getSelectedProductId(), level.power, kPlayerLook, false),
        playerIsland + kHome, kPlayerLayer);
    board.player->face(PowerCreature::kRight);
    board.listen({.takesTaps = false}, [this](PowerBoard::Choice choice) { startBattle(choice.enemy); });
    // The hand is shown on the first level only, and again if that level is retried after a loss.
    if (kLevel.read() <= 1) {
        tutorial = PowerTutorial::addTo(*field);
        tutorial->showHand(*board.player, board.weakest(), kHandSeconds, kHand);
    }

    round.open(*this, GameOverId::kFloatingTower);
    return true;
}

// -- the islands

Weak<Sprite> FloatingTower::addIsland(Vec2 fromMiddle, int z) {
    const auto island =
        PowerEffects::addPiece(*field, kFolder + "tile.png", kIsland, pointOf(*field, fromMiddle), z);
    PowerEffects::addPiece(*island, kFolder + "roots.png", {}, pointOf(*island, kRootsPlace), -1);
    return island;
}

void FloatingTower::loadEnemyTower(const PowerLevel& level) {
    const std::vector<bool> isOccupied = PowerRules::drawOccupiedIslands();
    for (int i = 0; i < PowerRules::kIslandCount; ++i) {
        // Layers fall from 12 for the first island to 3 for the tenth, so the nearer islands cover
        // the farther ones.
        const auto island = addIsland(kIslands[i], kFrontIslandLayer - i);
        bob(*island);
        // The number of enemies placed so far is the index of the next one: if islands 0, 3 and 4
        // are occupied, they get enemies 0, 1 and 2. The draw must not occupy more islands than
        // the level has enemies. The boss is whoever stands on the last island.
        if (isOccupied[i])
            loadEnemy(*island, level.enemies[board.enemies.size()], i + 1 == PowerRules::kIslandCount);
    }
}

void FloatingTower::loadEnemy(Sprite& island, const PowerLevel::Enemy& enemy, bool isBoss) {
    const auto glow = PowerEffects::addGlow(island, kFolder + "shadow.png");
    PowerCreature::Look look = kEnemyLook;
    if (isBoss) {
        island.setScale(kBossScale);
        // 0.9 becomes 1.08, and because the creature is a child of the enlarged island, it appears
        // at about 1.3.
        look.scale *= kBossScale;
        look.hasHeadroom = true;
        PowerEffects::addPiece(island, Folders::kReplaceFightWinLoose + "win-resource-coin-variant.png", {},
                               pointOf(island, kCoinPlace))
            ->setScale(kCoinScale);
    }
    const auto creature =
        island.add(PowerCreature::create(enemy.productId, enemy.power, look, false), kEnemyLayer);
    creature->setPosition(pointOf(island, kEnemyPlace));
    creature->showEnemyNumber(island, kNumberLayer);
    // The place in this list is the index that the board's choice and both attack chains use, so
    // the order must not change during a round.
    board.enemies.push_back({creature, &island, glow});
}

// -- a fight

void FloatingTower::startBattle(int index) {
    field->removeChild(tutorial);
    // From here on the player's creature is a child of the island, and its positions count in the
    // island's coordinates until a loss returns it to the field.
    Node& island = *board.enemies[index].area;
    island.addChild(board.player.lock(), kGuestLayer); // so the player's creature bobs with it
    board.player->setPosition(pointOf(island, kLanding));
    board.player->setScale(1);
    board.decide(board.enemy(index)) ? loadPlayerAttackAnimation(index) : loadEnemyAttackAnimation(index);
}

void FloatingTower::loadPlayerAttackAnimation(int index) {
    PowerCreature& player = *board.player;
    // The whole chain is built before any of it runs. `player.position()` in the run back is
    // therefore the landing place, not the place after the strike: the creature goes from 50 left
    // of the middle to 20 left, and back to 50. The enemy's number is taken after its defeat, so
    // `board.enemy(index)` must still be valid then.
    player.run(act::sequence({
        act::delay(kSizeUp),
        player.plays(PowerCreature::kRun),
        act::moveBy(kRunUp, kStrikeWay),
        player.strikes(),
        act::delay(kBlow),
        act::call([this, index] { board.defeat(index); }),
        player.plays(PowerCreature::kRun),
        act::moveTo(kRunBack, player.position()),
        act::call([this, index] { board.player->takeNumber(board.enemy(index), kNumberSlide); }),
        act::delay(kBreather),
        player.rests(),
        act::call([this] { updatePlayerNode(); }),
    }));
}

void FloatingTower::loadEnemyAttackAnimation(int index) {
    PowerCreature& player = *board.player;
    const Node& island = *board.enemies[index].area;
    player.run(act::sequence({
        act::delay(kSizeUp),
        board.enemy(index).strikes(),
        player.rests(),
        act::call([this, index] { PowerEffects::breatheFire(*field, board.enemy(index), kFireScale); }),
        act::delay(kBurn),
        // The island bobs, so the creature's place is read only at this moment.
        act::call([this] {
            // Converted while the creature still hangs on the island, because the conversion goes
            // through its parent. Then it moves to the field, on a layer above all the islands,
            // and gets the converted place so that it doesn't jump.
            const Vec2 place = board.player->toNode(*field, {});
            field->addChild(board.player.lock(), kThrownLayer);
            board.player->setPosition(place);
            board.player->removeShadow();
        }),
        PowerEffects::throwHome(island.position(), playerIsland + kHome, act::delay(0)),
        act::call([this] { PowerEffects::vanish(*field, *board.player); }),
        act::delay(kAfterLoss),
        act::call([this] { round.end(false); }),
    }));
}

void FloatingTower::updatePlayerNode() {
    board.player->showEvolveAnimation();
    // With enemies left, the next move waits a second, so that the burst of light can play first.
    if (!board.isCleared())
        return once("next move", kBurst, [this] { board.allowMoves(); });
    const int level = PowerLevels::nextWithoutEnd(kLevel.read());
    // Set before `writeWin`, whose flush then saves both values.
    Settings::setInt(kProgressKey, level);
    // The level and the hub's progress are stored half a second before the result panel is made.
    // That panel reads the progress when it closes, so this win is already counted in its choice
    // between hub and mine.
    kLevel.writeWin(level);
    once("won", kAfterWin, [this] { round.end(true); });
}
