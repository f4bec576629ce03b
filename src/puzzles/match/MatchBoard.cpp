#include "puzzles/match/MatchBoard.h"

#include "engine/nodes/Shapes.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "puzzles/Burst.h"

#include <algorithm>
#include <utility>

using namespace PuzzleParts;

namespace {

constexpr Size kGemSize{94, 94};
constexpr Picture kGems[] = {
    {Folders::kImagesMiniGameMatchThree, "Diamond.png", kGemSize},
    {Folders::kImagesMiniGameMatchThree, "Sapphire.png", kGemSize},
    {Folders::kImagesMiniGameMatchThree, "gold.png", kGemSize},
};

// A swipe that is long enough in two directions counts as the one that is listed first.
constexpr struct Swipe {
    MatchGrid::Cell step;
    float reach; // from the middle of the touched cell
    float seconds;
} kSwipes[] = {{{0, 1}, 60, 0.25f}, {{0, -1}, 60, 0.15f}, {{1, 0}, 50, 0.15f}, {{-1, 0}, 50, 0.15f}};

// The passes of one scan. New gems appear `entryHeight` cells above their own.
constexpr struct Pass {
    MatchGrid::Cell direction;
    int entryHeight;
} kPasses[] = {{MatchGrid::kAcross, 1}, {MatchGrid::kUp, 2}};
constexpr float kFallSeconds = 0.15f, kEntrySeconds = 0.25f;

constexpr float kBurstScale = 0.45f, kBurstRotation = 12, kBurstTimeFactor = 0.5f;
constexpr int kBurstLayer = 200;

} // namespace

const Picture& MatchBoard::pictureOf(Ore ore) {
    return kGems[static_cast<int>(ore)];
}

bool MatchBoard::init(const Style& chosen, std::optional<Rect> window) {
    style = chosen;
    grid.emplace(style.rows, style.columns);
    tray = add(window ? ClipNode::create(*window) : Node::create());
    gems.resize(grid->cellCount());
    for (int index = 0; index < grid->cellCount(); ++index) {
        addGem(grid->cellOf(index), 0);
        touchRects.push_back(gems[index]->boundingBox());
    }
    listenTouches({
        .began = [this](const Touch& touch) { return onTouchBegan(touch); },
        .ended = [this](const Touch& touch) { onTouchEnded(touch); },
    });
    every("matchCheck", style.scanSeconds, [this] { matchCheck(); });
    return true;
}

// -- gems

Vec2 MatchBoard::middleOf(Cell cell) const {
    return style.firstCell + Vec2{style.pitch.x * cell.column, style.pitch.y * cell.row};
}

void MatchBoard::addGem(Cell cell, int cellsAbove) {
    const Ore ore = grid->at(cell);
    const Vec2 start = middleOf(cell + Cell{cellsAbove, 0});
    const auto gem = addPicture(*tray, pictureOf(ore), {start, {style.gemScale, style.gemScale}});
    gem->setName("gem");
    gem->setTag(static_cast<int>(ore));
    gemAt(cell) = gem;
}

// Replaces the slide that the gem is on, so that no mix of swaps and falls leaves it beside its cell.
void MatchBoard::slideHome(Cell cell, float seconds) {
    gemAt(cell)->stopActions();
    gemAt(cell)->run(act::moveTo(seconds, middleOf(cell)));
}

// -- swaps

bool MatchBoard::onTouchBegan(const Touch& touch) {
    const Vec2 point = fromWindow(touch.location);
    const auto hit = std::ranges::find_if(touchRects, [&](const Rect& rect) { return rect.contains(point); });
    if (hit == touchRects.end())
        return false;
    selectedPiece = gems[hit - touchRects.begin()];
    swipeStart = hit->center();
    touched();
    return true;
}

void MatchBoard::onTouchEnded(const Touch& touch) {
    const Sprite* const piece = std::exchange(selectedPiece, nullptr);
    const auto held = std::ranges::find_if(gems, [&](const Sprite* gem) { return gem == piece; });
    if (held == gems.end()) // a scan has taken it from under the finger
        return;
    const Cell cell = grid->cellOf(static_cast<int>(held - gems.begin()));
    const Vec2 way = fromWindow(touch.location) - swipeStart;
    for (const Swipe& swipe : kSwipes) {
        const Cell other = cell + swipe.step;
        if (!grid->contains(other) || way.x * swipe.step.column + way.y * swipe.step.row <= swipe.reach)
            continue;
        grid->swap(cell, other);
        std::swap(gemAt(cell), gemAt(other));
        slideHome(cell, swipe.seconds);
        slideHome(other, swipe.seconds);
        return swapped();
    }
}

// -- lines

void MatchBoard::matchCheck() {
    for (const Pass& pass : kPasses) {
        if (const auto match = grid->takeLine(pass.direction)) {
            showMatch(*match, pass.entryHeight);
            matched(match->ore);
        }
    }
}

void MatchBoard::showMatch(const MatchGrid::Match& match, int entryHeight) {
    for (const Cell cell : match.taken) {
        matchAnimation(gemAt(cell)->position());
        gemAt(cell)->removeFromParent();
    }
    for (const auto& [from, to] : match.falls) {
        gemAt(to) = gemAt(from);
        slideHome(to, kFallSeconds);
    }
    for (const Cell cell : match.refilled) {
        addGem(cell, entryHeight);
        slideHome(cell, kEntrySeconds);
    }
}

void MatchBoard::matchAnimation(Vec2 point) {
    if (const auto burst = tray->add(Burst::create(kBurstTimeFactor), kBurstLayer)) {
        burst->setPosition(point);
        burst->setScale(-kBurstScale, kBurstScale);
        burst->setRotation(kBurstRotation);
    }
    playSound("match-it.mp3");
    playSound(style.secondSound);
}
