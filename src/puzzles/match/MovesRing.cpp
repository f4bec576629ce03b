#include "puzzles/match/MovesRing.h"

#include "engine/nodes/Progress.h"
#include "engine/tree/Action.h"
#include "puzzles/PuzzleParts.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameMatchThree;
constexpr PictureSpot kDisc{kFolder, "moves-empty-circle.png"};
constexpr TextSpot kCaption{.fontSize = 30, .shift = {0, 42}, .color = kBlack};
constexpr float kCaptionWidth = 118; // inside the ring
constexpr TextSpot kNumber{.fontSize = 65, .shift = {0, -10}, .color = kBlack};
constexpr float kTurnSeconds = 0.4f;

} // namespace

bool MovesRing::init(int moves) {
    levelMoves = left = moves;
    const Layout layout(*this, Layout::Units::Own);
    layout.picture(kDisc);
    if (const auto fill = Sprite::create(kFolder + "moves-fill-circle.png")) {
        ring = add(Progress::create(fill, Progress::Kind::CounterClockwise));
        ring->setPercentage(100);
    }
    fitText(*layout.text(kCaption, "Moves Left"), kCaptionWidth);
    movesLabel = layout.text(kNumber, std::to_string(left));
    movesLabel->setName("lblMoves");
    return true;
}

void MovesRing::spendMove() {
    left = std::max(left - 1, 0);
    movesLabel->setText(std::to_string(left));
    if (!ring)
        return;
    const int percentage = 100 * left / levelMoves;
    ring->stopActions();
    ring->run(act::progressTo(kTurnSeconds, static_cast<float>(percentage)));
}
