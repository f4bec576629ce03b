#include "puzzles/sweeper/MineSweeperInfoPanel.h"

#include "core/GameApplication.h"
#include "engine/nodes/Sprite.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

namespace {

constexpr Vec2 kCrossShift{10, -10}, kTitleShift{0, -10};
constexpr Color kInk{59, 36, 24};
constexpr TextSpot kText{.fontSize = 24, .shift = {0, -35}, .align = Align::Left, .color = kInk};
constexpr Size kTextMargins{80, 150}; // frame, title and cross

constexpr char kRules[] =
    "Tap on any unrevealed square to start the game. The timer starts once the first square has been "
    "revealed.\n"
    "Numbers on the squares indicate the number of surrounding mines (this includes all 8 squares "
    "surrounding it in a 3×3 grid). Based on these numbers and how their 3×3 grids overlap, you can identify "
    "or suspect under which squares mines are hidden.\n\n\n"
    "Place a flag by touching the square longer (Standard Mode) to mark it as dangerous. Reveal all safe "
    "squares without mines to win the game.\n\n\n"
    "Goal of the Game:\n"
    "In order to win, reveal all the safe squares on the board without exploding a mine. For a bigger "
    "challenge try to solve the puzzle as quickly as possible and beat record times.";

} // namespace

bool MineSweeperInfoPanel::init() {
    if (!initWithSmallWindow())
        return false;
    loadBackgroundColor();
    loadSmallBackground(Folders::kImagesIdleGameStoreBuyProduct + "bg-buy-product-panel.png");
    loadCrossButton();
    crossMenu->setPosition(crossMenu->position() + kCrossShift * deviceScale());
    loadTitle(GameApplication::capitalizeWord("How to Play"));
    titleLabel->setPosition(titleLabel->position() + kTitleShift * deviceScale());
    titleLabel->setColor(kInk);
    loadTexts();
    keepWindowBelow(0);
    return true;
}

void MineSweeperInfoPanel::loadTexts() {
    if (!backgroundSprite)
        return;
    const Size window = backgroundSprite->contentSize();
    fitLines(*Layout(*backgroundSprite, Layout::Units::Own).text(kText, kRules),
             {window.width - kTextMargins.width, window.height - kTextMargins.height});
}
