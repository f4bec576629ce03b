/*
 * Prepares jigsaw, wheel and walk mode for the gallery. Most samples first write keys, times and
 * pieces to the settings and then create the game's own node, so the order of these steps matters.
 * jigsaw() serves the pop-up, the keys and the gems with different arguments, and sheet() arranges
 * many nodes in one scaled grid.
 */
#include "host/gallery/GiftSamples.h"

#include "core/GameApplication.h"
#include "data/RewardQueue.h"
#include "engine/system/Settings.h"
#include "engine/tree/Screen.h"
#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawBoard.h"
#include "features/jigsaw/JigsawGameHudButton.h"
#include "features/jigsaw/JigsawMainNode.h"
#include "features/walk/GameScene.h"
#include "features/walk/ProductHabitat.h"
#include "features/wheel/LuckyGifts.h"
#include "features/wheel/LuckyGiftsGameHudButton.h"
#include "features/wheel/LuckyGiftsPanel.h"
#include "host/HostTable.h"
#include "ui/Layout.h"

namespace {

using JigsawProgress::kPuzzles;

constexpr int kHour = 3600;

void storeClaims(int left, int secondsToNext) {
    // Stores the time from which one hour ends in `secondsToNext`. For 2345 that is 3600 - 2345 =
    // 1255 seconds ago.
    Settings::setInt(FreeClaims::kClockKey, GameApplication::getTime() - kHour + secondsToNext);
    FreeClaims::setKeys(left);
}

// The third puzzle, with two of every seven pieces open. The creature of the second puzzle waits on its card.
std::shared_ptr<Node> jigsaw(bool isPopUp, int claimType, int freeClaims) {
    std::string list;
    // The rest by 7, taken by 3 again, is 2 for the rests 2 and 5. So pieces 2, 5, 9 and 12 are
    // open, and the list begins "0-0_1-0_2-1_".
    for (int piece = 0; piece < kPuzzles[2].pieces(); ++piece)
        list += std::to_string(piece) + (piece % 7 % 3 == 2 ? "-1_" : "-0_");
    Settings::setInt(JigsawProgress::kPieceCountKey, kPuzzles[2].pieces());
    Settings::setText(JigsawProgress::kPieceListKey, list);
    RewardQueue::setJigsawCollectedProductActiveId(kPuzzles[1].productId, 1);
    storeClaims(freeClaims, 2345);
    HostTable::setRemote("jigsawClaimType", std::to_string(claimType));
    // Written for both values, so that a pop-up opened earlier in the same run does not affect a
    // plain jigsaw.
    GameApplication::sharedApplication()->jigsawOpenedAtStart = isPopUp;
    return JigsawMainNode::create();
}

// Row by row from the top left, on a sheet that fits the safe area.
std::shared_ptr<Node> sheet(const std::vector<std::shared_ptr<Node>>& things, int columns, Size cell) {
    // Rounds up, so a last row that is only partly filled still counts: 7 things in 3 columns take
    // (7 + 2) / 3 = 3 rows.
    const int rows = (std::ssize(things) + columns - 1) / columns;
    const Rect area = Screen::safeArea();
    const auto page = Node::create();
    page->setScale(StorePanel::unitToFit({cell.width * columns, cell.height * rows}));
    page->setPosition(area.center());
    for (int i = 0; const auto& thing : things) {
        // Positions are counted from the middle of the page. Six columns of 590 run from -2.5 *
        // 590 = -1475 to 1475. `i / columns` must stay an integer division, as it gives the row.
        page->add(thing)->setPosition((i % columns - (columns - 1) / 2.f) * cell.width,
                                      ((rows - 1) / 2.f - i / columns) * cell.height);
        ++i;
    }
    return page;
}

} // namespace

std::shared_ptr<Node> GiftSamples::jigsawPopUp(int freeClaims) {
    return jigsaw(true, 1, freeClaims);
}

std::shared_ptr<Node> GiftSamples::jigsawWithKeys(int keys) {
    return jigsaw(false, 1, keys);
}

std::shared_ptr<Node> GiftSamples::jigsawWithGems() {
    return jigsaw(false, 0, 0);
}

std::shared_ptr<Node> GiftSamples::jigsawBoards() {
    std::vector<std::shared_ptr<Node>> boards;
    for (const auto& puzzle : kPuzzles)
        for (const int coveredOfFour : {4, 2, 0}) {
            std::vector<int> covered;
            // Row plus column, taken by 4, forms diagonal stripes. 4 covers every piece, 2 covers
            // the stripes with rest 0 or 1, and 0 covers none.
            for (int piece = 0; piece < puzzle.pieces(); ++piece)
                if ((piece / puzzle.columns + piece % puzzle.columns) % 4 < coveredOfFour)
                    covered.push_back(piece);
            boards.push_back(JigsawBoard::create(puzzle, covered));
        }
    // Three boards for each puzzle, so a row of six holds two puzzles.
    return sheet(boards, 6, {590, 450});
}

std::shared_ptr<Node> GiftSamples::countdownButtons() {
    storeClaims(0, 12);
    // Leaves 65 seconds of the hour, as the stored time is 3535 seconds ago. The jigsaw's claim
    // above has 12 seconds left.
    Settings::setInt(LuckyGifts::kFreeSpinTimeKey, GameApplication::getTime() - kHour + 65);
    const auto jigsaw =
        JigsawGameHudButton::create(Folders::kImagesMiniGameJigsaw + "btn-mini-game-jigsaw.png");
    jigsaw->startCountdown();
    return sheet({jigsaw, LuckyGiftsGameHudButton::create(Folders::kImagesMiniGamePuzzleGame +
                                                          "btn-free-rewards.png")},
                 2, {200, 200});
}

std::shared_ptr<Node> GiftSamples::wheel(bool isSpinFree) {
    // 0 puts the stored time far into the past, so no wait is left; the current time lets the wait
    // begin just now.
    Settings::setInt(LuckyGifts::kFreeSpinTimeKey, isSpinFree ? 0 : GameApplication::getTime());
    return LuckyGiftsPanel::create();
}

std::shared_ptr<Node> GiftSamples::walk() {
    const auto scene = GameScene::create();
    // The stage's ground starts at the corner of the safe area. Moving the scene back by that
    // offset puts its origin on the window's corner, so it also covers the strips outside.
    scene->setPosition(-Screen::safeArea().x, -Screen::safeArea().y);
    return scene;
}

std::shared_ptr<Node> GiftSamples::walkPlots() {
    std::vector<std::shared_ptr<Node>> plots;
    // Plots are numbered from 1, so the last index is kPlots itself.
    for (int index = 1; index <= ProductHabitat::kPlots; ++index) {
        const auto plot = ProductHabitat::create(index);
        plot->unlockHabitat();
        plots.push_back(plot);
    }
    return sheet(plots, 2, {400, 300});
}
