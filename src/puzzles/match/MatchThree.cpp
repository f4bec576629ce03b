#include "puzzles/match/MatchThree.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "engine/nodes/Skeleton.h"
#include "mine/MineParts.h"
#include "minigames/EvolveEffect.h"
#include "puzzles/OneFinger.h"
#include "puzzles/match/MatchBoard.h"
#include "puzzles/match/MovesRing.h"
#include "puzzles/match/TargetBoard.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

#include <algorithm>
#include <utility>

using namespace PuzzleParts;

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameMatchThree;
constexpr Size kNeeded{640, 1090};

constexpr Picture kTray{kFolder, "board2.png", {600, 570}};
constexpr Vec2 kTrayScale{1, 0.95f};
constexpr float kTrayBelowMiddle = 270;
constexpr float kTrayRim = 50; // at the tray's top and bottom; new gems come out from under the rim
constexpr MatchBoard::Style kBoard{.rows = 5,
                                   .columns = 6,
                                   .firstCell = {-235, -185},
                                   .pitch = {95, 90},
                                   .gemScale = 0.95f,
                                   .scanSeconds = 1.15f};

constexpr Picture kCage{kFolder, "case.png", {320, 470}}, kCageFront{kFolder, "case-up.png"};
constexpr int kCageFrontLayer = 100, kBubbleLayer = 101;

// The cage fills the upper right corner, or stands above the tray. `feet` and `targetHeight` count from the
// cage's middle.
struct CageLook {
    float fromRight;
    std::optional<float> aboveTray;
    Vec2 feet;
    float targetHeight;
};
constexpr CageLook kUsualCage{0, {}, {5, -220}, -50}, kBoneCage{25, 80, {5, -110}, 10};

constexpr Vec2 kCreatureScale{1.05f, 1.05f};
constexpr Picture kBubble{kFolder, "speechBubble.png"};
constexpr Vec2 kBubbleScale{0.65f, 0.65f}, kBubbleFromFeet{-100, 70};

constexpr TargetBoard::Style kTargets{.iconHeight = 270, .iconScale = 0.5f, .fontSize = 22};
constexpr float kTargetScale = 1.05f, kTargetLeftOfMiddle = 200;
constexpr Vec2 kMovesFromTarget{0, -115};

constexpr int kEvolveLayer = 100;
constexpr Vec2 kEvolvePlace{-15, -40};
constexpr float kEvolveScale = 0.85f;

// `aboveMiddle` is in the background's own units.
constexpr int kWaterLine = 7756, kWaterLayer = 15;
constexpr struct {
    float aboveMiddle;
    int opacity;
} kWaves[] = {{158, 255}, {143, 180}};

constexpr float kEvolveSeconds = 0.25f, kWinSeconds = 1.05f, kLossSeconds = 0.25f;

} // namespace

void MatchThree::setMatchThreeLevel(int level) {
    kLevel.writeWin(level);
}

bool MatchThree::init() {
    if (!initWithTouch())
        return false;
    levelNumber = getMatchThreeLevel();
    loadBackground(kFolder + (levelNumber % 2 == 1 || application->isWaterTitle ? "bg1.png" : "bg2.png"));
    field = addField(kNeeded);
    loadScoreBoard(loadCage(loadBoard()));
    loadWaterLine();
    keepToOneFinger(*this);
    round.open(*this, GameOverId::kMatchThree, MinigameRound::kMineMusic);
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kMatchThree);
    return true;
}

// -- layout

float MatchThree::loadBoard() {
    const Size room = field->contentSize();
    const auto tray =
        addPicture(*field, kTray, {{room.width / 2, room.height / 2 - kTrayBelowMiddle}, kTrayScale});
    const float width = tray->scaledSize().width,
                height = tray->scaledSize().height - 2 * kTrayRim * kTrayScale.y;
    const auto board = field->add(MatchBoard::create(kBoard, Rect{-width / 2, -height / 2, width, height}));
    board->setPosition(tray->position());
    board->swapped = [this] { spendMove(); };
    board->matched = [this](Ore ore) { collect(ore); };
    return tray->boundingBox().top();
}

float MatchThree::loadCage(float boardTop) {
    const CageLook& look =
        application->isBoneTitle && TagManager::isNewVisual() == 1 ? kBoneCage : kUsualCage;
    const auto cage = addPicture(*field, kCage, {});
    const Size room = field->contentSize(), half = cage->contentSize() * 0.5f;
    cage->setPosition(room.width - half.width - look.fromRight,
                      look.aboveTray ? boardTop + *look.aboveTray + half.height : room.height - half.height);
    cageFront = addPicture(*field, kCageFront, {.at = cage->position(), .z = kCageFrontLayer});
    creatureFeet = cage->position() + look.feet;
    loadDerudi(Objects::kYoung);
    speechBubble = addPicture(*field, kBubble, {creatureFeet + kBubbleFromFeet, kBubbleScale, kBubbleLayer});
    speechBubble->setAnchor({0.5f, 0});
    return cage->position().y + look.targetHeight;
}

void MatchThree::loadDerudi(int age) {
    field->removeChild(creature.holder);
    creature = addCreature(*field, {creatureFeet, kCreatureScale}, {.hasShadow = false, .age = age});
}

void MatchThree::loadScoreBoard(float height) {
    const MatchRules::Level& level = MatchRules::level(levelNumber);
    const Size room = field->contentSize();
    targetBoard = field->add(TargetBoard::create(level.targets, kTargets));
    targetBoard->setScale(kTargetScale);
    targetBoard->setPosition(room.width / 2 - kTargetLeftOfMiddle,
                             std::min(height, room.height - targetBoard->scaledSize().height / 2));
    movesRing = field->add(MovesRing::create(level.moves));
    movesRing->setPosition(targetBoard->position() + kMovesFromTarget);
}

void MatchThree::loadWaterLine() {
    if (!application->isWaterTitle || !backgroundSprite)
        return;
    for (const auto& wave : kWaves) {
        const MineParts::Place place{{0.5f, 0.5f}, {0, wave.aboveMiddle}, kWaterLayer};
        if (const auto figure = MineParts::addFigure(*backgroundSprite,
                                                     {MineParts::figureFile(kWaterLine), place, {1, 1}, "1"}))
            figure->setOpacity(wave.opacity);
    }
}

// -- play

void MatchThree::collect(Ore ore) {
    collected[ore] += MatchRules::kLineLength;
    targetBoard->showCounts(collected);
    winCheckByLevel();
}

void MatchThree::winCheckByLevel() {
    if (!MatchRules::level(levelNumber).isReachedBy(collected) || std::exchange(isGameOver, true))
        return;
    cageFront->setVisible(false);
    once("dragEvolve", kEvolveSeconds, [this] { dragEvolve(); });
    once("gameWin", kWinSeconds, [this] { gameWin(); });
}

// The last move loses, even when its line would have won.
void MatchThree::spendMove() {
    movesRing->spendMove();
    if (movesRing->movesLeft() == 0 && !std::exchange(isGameOver, true))
        once("gameLoss", kLossSeconds, [this] { round.end(false); });
}

void MatchThree::dragEvolve() {
    loadDerudi(Objects::kLegendary);
    field->removeChild(speechBubble);
    playSound("power-up-derudi.mp3");
    const auto effect = createEvolveEffect();
    if (!effect || !creature.body)
        return;
    effect->setPosition(kEvolvePlace);
    effect->setScale(kEvolveScale);
    effect->startNewAnimation(0);
    creature.body->add(effect, kEvolveLayer);
}

void MatchThree::gameWin() {
    setMatchThreeLevel(MatchRules::nextLevel(levelNumber));
    round.end(true);
}
