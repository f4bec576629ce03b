#include "minigames/fights/RescueMission.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "minigames/fights/PowerEffects.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/WindowArea.h"

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameRescueMission;

// -- in the scene

constexpr Size kField{640, 960};
constexpr int kWindowsWide = 3;
constexpr float kScrollWay = 300;
constexpr int kGroundLayer = 1, kEnemyLayer = 2, kBarsLayer = 3, kPlayerLayer = 20, kNumberLayer = 101;
constexpr Vec2 kTextPlace{180, 135}; // from the middle of the left edge
constexpr float kDropReach = 50;

// -- at a slot; all places count from it

constexpr Size kArea{200, 200}, kCage{260, 280};
constexpr Vec2 kAreaPlace{0, 40}, kLanding{-70, 0}, kStepAside{40, 0};
constexpr Vec2 kPrisonerPlace{0, -45}, kCagePlace{0, 45}, kCageLanding{-190, -45};
constexpr Vec2 kBubblePlace{-110, 160};
constexpr float kBubbleScale = 0.6f;
constexpr Vec2 kStonePlace{-220, -115}; // of the stone's upper left corner

constexpr PowerCreature::Look kEnemyLook{
    .fontSize = 38, .hasHeadroom = true, .restSequence = PowerCreature::kBusy};
constexpr PowerCreature::Look kPrisonerLook{
    .scale = 1.4f, .fontSize = 48, .numberHeight = 255, .restSequence = PowerCreature::kBusy};
constexpr PowerCreature::Look kPlayerLook{
    .fontSize = 45, .hasHeadroom = true, .restSequence = PowerCreature::kBusy};
constexpr float kFireScale = 0.9f;

// -- the number's flight

constexpr Vec2 kBesideOwnNumber{40, 0}, kMakeRoom{-15, 0};
constexpr float kSwollen = 1.75f, kOwnSwollen = 1.3f;
constexpr float kTick = 0.1f, kSwell = 0.15f, kFlight = 0.15f, kFade = 0.05f, kUntilArrival = 0.3f;

// -- seconds

constexpr float kSizeUp = 0.5f, kBlow = 0.5f, kGuard = 0.3f, kBreather = 0.3f, kScroll = 0.5f;
constexpr float kBurn = 0.5f, kHit = 0.1f, kAfterLoss = 0.5f, kAfterWin = 0.5f;
constexpr float kHandSeconds = 0.75f;

// The one title whose creatures swim in this game.
bool isTankTitle() {
    return GameApplication::sharedApplication()->packageId == "com.kibrot.lazytank";
}

std::shared_ptr<PowerCreature> createCreature(int productId, int power, PowerCreature::Look look) {
    look.hasShadow = !GameApplication::sharedApplication()->isWaterTitle;
    return PowerCreature::create(productId, power, look, isTankTitle());
}

} // namespace

bool RescueMission::init() {
    if (!initWithTouch())
        return false;
    field = addField(kField);
    scene = field->add(ClipNode::create(windowIn(*field)))->add(Node::create());
    loadBG();
    loadContents(PowerLevels::ladder(kLevel.read(), application->isSeaTitle || isTankTitle()));
    board.listen({.dropReach = kDropReach}, [this](PowerBoard::Choice choice) { placePlayer(choice.enemy); });
    showTutorial();

    round.open(*this, GameOverId::kRescueMission);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kRescueMission);
    return true;
}

// -- the dungeon

void RescueMission::loadBG() {
    const Rect window = windowIn(*field);
    for (int i = 0; i < kWindowsWide; ++i)
        PowerEffects::addPiece(*scene, kFolder + "bg.png", {}, window.center() + Vec2{window.width * i, 0})
            ->setContentSize({window.width, window.height});
}

void RescueMission::loadContents(const PowerLevel& level) {
    caged = static_cast<int>(level.enemies.size()) - 1;
    slots = PowerRules::columns(caged + 1);
    for (PowerRules::Slot& slot : slots)
        slot.place.y += field->contentSize().height / 2;

    board.placePlayer(*scene,
                      createCreature(PlayerSelection::getSelectedProductId(), level.power, kPlayerLook),
                      slots.front().place, kPlayerLayer);
    board.player->face(PowerCreature::kRight);
    slots.erase(slots.begin());

    for (int i = 0; i < caged; ++i) {
        const Vec2 place = slots[i].place;
        board.enemies.push_back(
            {addEnemy(level.enemies[i], kEnemyLook, place),
             PowerEffects::addPiece(*scene, kFolder + "layer.png", kArea, place + kAreaPlace, kGroundLayer)});
    }
    loadCage(level.enemies[caged], slots[caged].place);
}

Weak<PowerCreature> RescueMission::addEnemy(const PowerLevel::Enemy& enemy, const PowerCreature::Look& look,
                                            Vec2 place) {
    const auto creature = scene->add(createCreature(enemy.productId, enemy.power, look), kEnemyLayer);
    creature->setPosition(place);
    creature->showEnemyNumber(*scene, kNumberLayer);
    return creature;
}

void RescueMission::loadCage(const PowerLevel::Enemy& prisoner, Vec2 place) {
    board.enemies.push_back(
        {addEnemy(prisoner, kPrisonerLook, place + kPrisonerPlace),
         PowerEffects::addPiece(*scene, kFolder + "cage.png", kCage, place + kCagePlace, kGroundLayer)});
    cageFront =
        PowerEffects::addPiece(*scene, kFolder + "cage-front.png", kCage, place + kCagePlace, kBarsLayer);
    speechBubble = PowerEffects::addPiece(*scene, Folders::kImagesMiniGameMatchThree + "speechBubble.png", {},
                                          place + kBubblePlace, kBarsLayer);
    speechBubble->setScale(kBubbleScale);
    if (application->isWaterTitle)
        PowerEffects::addPiece(*scene, kFolder + "stone.png", {}, place + kStonePlace)->setAnchor({0, 1});
}

void RescueMission::showTutorial() {
    if (!kTutorial.isRunning())
        return;
    tutorial = PowerTutorial::addTo(*scene);
    tutorial->showTutorialText(kTutorial.lesson(), kTextPlace + Vec2{0, field->contentSize().height / 2});
    tutorial->showHand(*board.player, board.weakest(), kHandSeconds);
}

// -- a fight

void RescueMission::placePlayer(int index) {
    // While the scene scrolls, a guard of an earlier column can still be chosen. A fight with him would take
    // place outside the window.
    if (slots[index].column < columnReached)
        return board.allowMoves();
    const Vec2 slot = slots[index].place;
    if (index != caged)
        board.enemy(index).setPosition(slot + kStepAside);
    board.player->setPosition(slot + (index == caged ? kCageLanding : kLanding));
    startBattle(index);
}

void RescueMission::startBattle(int index) {
    const bool isWon = board.decide(board.enemy(index));
    if (isWon || kLevel.read() == 1)
        scene->removeChild(tutorial);
    isWon ? loadPlayerAttackAnimation(index) : loadEnemyAttackAnimation(index);
}

void RescueMission::loadPlayerAttackAnimation(int index) {
    PowerCreature& player = *board.player;
    player.run(act::sequence({
        act::delay(kSizeUp),
        player.strikes(),
        act::delay(kBlow),
        act::call([this, index] { showEnemyDeathAnimation(index); }),
        player.guards(),
        act::delay(kGuard),
        player.rests(),
        act::delay(kBreather),
        act::call([this, index] { updatePlayerNode(index); }),
    }));
}

void RescueMission::showEnemyDeathAnimation(int index) {
    PowerBoard::Enemy& enemy = board.enemies[index];
    if (index == caged) {
        // The prisoner stays; only his cage goes up in smoke.
        enemy.isStanding = false;
        PowerEffects::puff(*scene, *enemy.creature);
        scene->removeChild(cageFront);
        scene->removeChild(speechBubble);
        Audio::playEffect(Folders::kReplaceSoundMinigame + "power-up-derudi.mp3");
    } else {
        board.defeat(index);
    }
    scene->removeChild(enemy.area);
    flyNumber(enemy.creature->number());
}

void RescueMission::flyNumber(Label& won) {
    Label& own = board.player->number();
    won.run(act::sequence({
        act::delay(kTick),
        act::call([&won] { won.setText("+" + won.text()); }),
        act::scaleTo(kSwell, kSwollen),
        act::together({act::moveTo(kFlight, board.player->toNode(*scene, own.position() + kBesideOwnNumber)),
                       act::scaleTo(kTick, 1)}),
        act::fadeOut(kFade),
        act::removeSelf(),
    }));
    own.run(act::sequence({
        act::moveBy(kTick, kMakeRoom),
        act::delay(kUntilArrival),
        act::call([this] { board.player->updateNumber(); }),
        act::together({act::scaleTo(kTick, kOwnSwollen), act::moveBy(kTick, kMakeRoom * -1)}),
        act::scaleTo(kTick, 1),
    }));
}

void RescueMission::loadEnemyAttackAnimation(int index) {
    board.player->run(act::sequence({
        act::delay(kSizeUp),
        board.enemy(index).strikes(),
        board.player->guards(),
        act::call([this, index] {
            if (index == caged)
                PowerEffects::breatheFire(*scene, board.enemy(caged), kFireScale,
                                          PowerEffects::isAquatic() || isTankTitle());
        }),
        act::delay(index == caged ? kBurn : kHit),
        act::call([this] { PowerEffects::vanish(*scene, *board.player); }),
        act::delay(kAfterLoss),
        act::call([this] { round.end(false); }),
    }));
}

void RescueMission::updatePlayerNode(int index) {
    board.player->showEvolveAnimation();
    if (index == caged) { // won, even if guards still stand
        kLevel.writeWin(PowerLevels::nextFromOne(kLevel.read()));
        return once("won", kAfterWin, [this] {
            kTutorial.advance();
            round.end(true);
        });
    }
    board.allowMoves();
    if (slots[index].column > columnReached) {
        columnReached = slots[index].column;
        scene->run(act::moveTo(kScroll, {-kScrollWay * columnReached, 0}));
    }
}
