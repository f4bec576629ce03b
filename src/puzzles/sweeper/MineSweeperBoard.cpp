#include "puzzles/sweeper/MineSweeperBoard.h"

#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Progress.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "puzzles/OneFinger.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/sweeper/Block.h"
#include "puzzles/sweeper/MineSweeperInfoPanel.h"
#include "ui/FitText.h"

#include <algorithm>
#include <utility>

using namespace PuzzleParts;

struct MineSweeperBoard::Kind {
    int side, mines;
    float blockScale, gap, lift;
};

const MineSweeperBoard::Kind& MineSweeperBoard::kindOf(int level) {
    static constexpr Kind kKinds[kBoardKinds] = {
        {6, 1, 0.99f, 2.97f, 0},      {6, 2, 0.99f, 2.97f, 0},  {6, 3, 0.99f, 2.97f, 0},
        {7, 5, 0.86f, 2.58f, 10.32f}, {8, 7, 0.75f, 2.25f, 20}, {9, 10, 0.67f, 2.01f, 28},
    };
    return kKinds[level % kBoardKinds];
}

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameMineSweeper;
constexpr Size kNeeded{640, 1090};
constexpr int kBlockLayer = 1, kFrontLayer = 100, kHandLayer = 101, kInfoLayer = 200;

// The shifts count from the middle of the field.
constexpr Picture kBoard{kFolder, "board.png", {600, 680}};
constexpr Vec2 kBoardShift{0, -200}, kBlocksShift{-10, -335};
constexpr float kBlockNarrowing = 0.99f;

// On the board, from the middle of its upper edge.
constexpr char kFont[] = "Baloo2 Bold.ttf";
constexpr float kPlateDistance = 212, kPlateWidth = 130;
constexpr float kHeadingSize = 15, kHeadingDown = 32, kValueSize = 32, kValueDown = 62, kValueOutline = 1;
constexpr Color kValueColor{255, 0, 0};

constexpr Picture kCage{kFolder, "case.png", {300, 360}}, kCageFront{kFolder, "case-up.png"};
constexpr Vec2 kCageScale{0.8f, 0.8f};
constexpr float kFeetBelowCage = 170; // from the cage's middle, in the cage's own units

constexpr Picture kBar{kFolder, "progressBar.png", {400, 50}}, kBarIcon{kFolder, "progressIcon.png"};
constexpr Vec2 kBarFromCage{-30, -20};
constexpr float kIconOverhang = 30;

constexpr Vec2 kInfoMargin{20, 5};

// The hand shows a block, then the info button, then nothing.
constexpr int kAtInfo = 1, kTutorialOver = 2;
constexpr Picture kHand{Folders::kImagesMiniGameTowerMinigame, "tutorial-hand.png"};
constexpr Vec2 kHandFromBlock{-6, 13};
constexpr float kHandScale = 0.8f, kHandGrowSeconds = 0.35f, kHandShrinkSeconds = 0.3f;

constexpr char kHoldTimer[] = "hold";
constexpr float kHoldSeconds = 0.15f;

constexpr float kBlastScale = 0.3f, kBlastDelay = 0.3f, kLossSeconds = 1;

constexpr Picture kKey{kFolder, "Key.png"};
constexpr Vec2 kKeyBend{-100, -100};
constexpr float kKeyScale = 1.2f, kKeyScaleSeconds = 0.35f, kKeyFlightSeconds = 1, kFreeSeconds = 0.75f;

constexpr StoredCounter kBest{"MineSweeper_best_", 0},
    kTutorial{"MineSweeper_tutorial_", 0, 0, kTutorialOver};

// Returns the label of the value.
Weak<Label> addPlateTexts(Node& board, float shift, const char* heading, const std::string& value) {
    const auto addText = [&](const std::string& text, float size, float down) {
        const auto label = board.add(Label::create(text, Folders::kFonts + kFont, size));
        label->setPosition(board.contentSize().width / 2 + shift, board.contentSize().height - down);
        return label;
    };
    addText(heading, kHeadingSize, kHeadingDown);
    const auto label = addText(value, kValueSize, kValueDown);
    label->setColor(kValueColor);
    label->setOutline(kWhite, kValueOutline);
    fitText(*label, kPlateWidth);
    return label;
}

std::string withoutHours(int seconds) {
    const std::string clock = StorePanel::getClockTimeString(seconds);
    return clock.substr(clock.find(':') + 1);
}

} // namespace

void MineSweeperBoard::setMineSweeperLevel(int level) {
    kLevel.writeWin(level);
}

int MineSweeperBoard::getBestScore() {
    return kBest.read();
}

void MineSweeperBoard::setBestScore(int seconds) {
    kBest.write(seconds);
}

bool MineSweeperBoard::init() {
    if (!initWithTouch())
        return false;
    const int level = getMineSweeperLevel();
    loadBackground(kFolder + (level % 2 == 0 ? "bg-1.png" : "bg-2.png"));
    field = addField(kNeeded);
    loadDerudi();
    createBoard(kindOf(level));
    loadProgressBar();
    loadInfoButton();
    tutorialCount = kTutorial.read();
    loadTutorial();
    keepToOneFinger(*this);
    round.open(*this, GameOverId::kMineSweeper, "bg-music-mine-sweeper.mp3");
    return true;
}

// -- layout

// The gap above the cage is as high as the strip below the safe area, if the board leaves room for it.
void MineSweeperBoard::loadDerudi() {
    const Size room = field->contentSize();
    const float spare = (room.height - kNeeded.height) / 2;
    const float top = room.height - std::min(Screen::safeArea().y / field->scale(), spare);
    cage = addPicture(*field, kCage, {.scale = kCageScale});
    cage->setPosition(room.width / 2, top - cage->scaledSize().height / 2);
    addCreature(*field, {cage->position() - Vec2{0, kFeetBelowCage * kCageScale.y}, kCageScale},
                {.facesRight = false});
    cageFront = addPicture(*field, kCageFront, {cage->position(), kCageScale});
}

void MineSweeperBoard::createBoard(const Kind& kind) {
    const Vec2 middle = field->contentSize().center();
    loadPlates(*addPicture(*field, kBoard, {middle + kBoardShift}), kind.mines);

    minefield.emplace(kind.side, kind.mines);
    for (int column = 0; column < kind.side; ++column) {
        for (int row = 0; row < kind.side; ++row) {
            const auto block = field->add(Block::create(), kBlockLayer);
            block->setScale(kind.blockScale);
            const float width = block->scaledSize().width * kBlockNarrowing,
                        height = block->scaledSize().height;
            const Vec2 first = middle + kBlocksShift + Vec2{-width, height} * (kind.side / 2.f);
            block->setPosition(first +
                               Vec2{column * (width + kind.gap), kind.lift - row * (height + kind.gap)});
            blocks.push_back(block);
        }
    }
}

void MineSweeperBoard::loadPlates(Node& board, int mines) {
    const int best = getBestScore();
    addPlateTexts(board, -kPlateDistance, "BEST", best > 0 ? getTimeString(best) : "__");
    timeLabel = addPlateTexts(board, 0, "TIME", withoutHours(0));
    timeLabel->setName("lblTime");
    addPlateTexts(board, kPlateDistance, "BOMBS", std::to_string(mines))->setName("lblBombs");
}

void MineSweeperBoard::loadProgressBar() {
    const auto bar = addPicture(*field, kBar, {.z = kFrontLayer});
    const Size size = bar->contentSize();
    bar->setPosition(Vec2{cage->position().x, cage->boundingBox().y - size.height / 2} + kBarFromCage);
    if (const auto fill = Sprite::create(kFolder + "progressFill.png")) {
        progressFill = bar->add(Progress::create(fill));
        progressFill->setPosition(size.center());
    }
    progressIcon = addPicture(*bar, kBarIcon, {});
    progressIcon->setPosition(size.width - progressIcon->contentSize().width / 2 + kIconOverhang,
                              size.height / 2);
}

void MineSweeperBoard::loadInfoButton() {
    const auto button = createButton(Folders::kReplaceStore + "btn-info.png");
    button->setName("btnInfo");
    button->setCallback([this](MenuItem&) { infoCallback(); });
    const Size room = field->contentSize(), half = button->contentSize() * 0.5f;
    infoMenu = field->add(Menu::create({button}), kBlockLayer);
    infoMenu->setPosition(Vec2{room.width - half.width, room.height - half.height} - kInfoMargin);
}

// -- tutorial

// If the player taps a second block instead of the info button, a last hand appears and stays until the game
// ends.
void MineSweeperBoard::loadTutorial() {
    if (tutorialCount >= kTutorialOver)
        return;
    if (field->hasChild(tutorialHand)) {
        tutorialHand->removeFromParent();
        updateTutorialCount();
    }
    const bool isAtInfo = tutorialCount == kAtInfo;
    const float direction = isAtInfo ? -1 : 1;
    const Block& block = *blocks[(blocks.size() - 1) / 4];
    const Vec2 tip = isAtInfo ? infoMenu->position() : block.boundingBox().center() + kHandFromBlock;
    tutorialHand = addPicture(*field, kHand, {tip, {direction * kHandScale, kHandScale}, kHandLayer});
    tutorialHand->setName("tutorialHand");
    tutorialHand->setAnchor({0, 1});
    tutorialHand->run(
        act::forever(act::sequence({act::scaleTo(kHandGrowSeconds, direction, 1),
                                    act::scaleTo(kHandShrinkSeconds, direction * kHandScale, kHandScale)})));
}

void MineSweeperBoard::updateTutorialCount() {
    if (tutorialCount == kAtInfo)
        field->removeChild(tutorialHand);
    if (tutorialCount < kTutorialOver)
        kTutorial.write(++tutorialCount);
}

void MineSweeperBoard::infoCallback() {
    updateTutorialCount();
    add(MineSweeperInfoPanel::create(), kInfoLayer);
    playSound("i-button.mp3");
}

// -- touches

bool MineSweeperBoard::onTouchBegan(const Touch& touch) {
    touchedBlock.reset();
    for (int index = 0; index < minefield->cellCount() && !minefield->isCleared(); ++index)
        if (blocks[index]->covers(touch.location))
            touchedBlock = index;
    if (touchedBlock)
        once(kHoldTimer, kHoldSeconds, [] {}); // a press that outlasts this timer is a long one
    return true;
}

void MineSweeperBoard::onTouchEnded(const Touch&) {
    if (touchedBlock && isPending(kHoldTimer))
        blockTapCallback(*touchedBlock);
    else if (touchedBlock)
        toggleFlag(*touchedBlock);
    cancel(kHoldTimer);
}

void MineSweeperBoard::onTouchCancelled(const Touch&) {
    cancel(kHoldTimer);
}

// -- play

void MineSweeperBoard::toggleFlag(int index) {
    minefield->toggleFlag(index);
    blocks[index]->setFlagged(minefield->at(index).isFlagged);
    if (minefield->at(index).isFlagged)
        playSound("flag-shown.mp3");
}

void MineSweeperBoard::blockTapCallback(int index) {
    playSound("block-tap.mp3");
    const bool isFirst = !minefield->hasStarted();
    const Minefield::Tap result = minefield->tap(index);
    if (result == Minefield::Tap::Ignored)
        return;
    if (isFirst)
        every("timer", 1, [this] { countSecond(); });
    showRevealedBlocks();
    if (result == Minefield::Tap::Exploded)
        showMineExplosion(*blocks[index]);
    else if (minefield->isCleared())
        showKeyAnimation();
    loadTutorial();
}

void MineSweeperBoard::countSecond() {
    timeLabel->setText(withoutHours(++timerSeconds));
}

void MineSweeperBoard::showRevealedBlocks() {
    for (int index = 0; index < minefield->cellCount(); ++index) {
        if (const Minefield::Cell& cell = minefield->at(index); cell.isRevealed) {
            blocks[index]->uncover(cell.value);
            blocks[index]->setFlagged(cell.isFlagged);
        }
    }
    if (progressFill)
        progressFill->setPercentage(minefield->percentage());
}

void MineSweeperBoard::showMineExplosion(const Block& block) {
    for (int index = 0; index < minefield->cellCount(); ++index)
        if (minefield->at(index).value == Minefield::kMine)
            blocks[index]->uncover(Minefield::kMine);
    playSound("bomb-shown.mp3");
    const Place place{block.boundingBox().center(), {0, 0}, kFrontLayer};
    run(act::sequence(
        {act::delay(kBlastDelay), act::call([this, place] { showBlast(*field, place, kBlastScale); })}));
    once("gameLoss", kLossSeconds, [this] { callGameOver(false); });
}

void MineSweeperBoard::showKeyAnimation() {
    const Vec2 start = progressIcon->parent()->toNode(*field, progressIcon->position());
    const Vec2 lock = cageFront->position();
    const auto openCage = [this] {
        cage->setVisible(false);
        cageFront->setVisible(false);
    };
    addPicture(*field, kKey, {.at = start, .z = kFrontLayer})
        ->run(act::sequence({
            act::together({act::scaleTo(kKeyScaleSeconds, kKeyScale),
                           act::bezierTo(kKeyFlightSeconds, lock, lock + kKeyBend, lock)}),
            act::scaleTo(kKeyScaleSeconds, 0),
            act::call(openCage),
            act::delay(kFreeSeconds),
            act::call([this] { callGameOver(true); }),
        }));
}

void MineSweeperBoard::callGameOver(bool isWon) {
    if (isWon) {
        setMineSweeperLevel(getMineSweeperLevel() + 1);
        if (const int best = getBestScore(); best == 0 || timerSeconds < best)
            setBestScore(timerSeconds);
    }
    round.end(isWon);
}
