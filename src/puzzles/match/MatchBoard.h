#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "puzzles/PuzzleParts.h"
#include "puzzles/match/MatchGrid.h"

#include <functional>
#include <optional>
#include <vector>

// Shows the gems of a `MatchGrid` around the node's origin. A swipe swaps two of them; lines of equal gems
// are removed by a timer, never by the swap. The grid changes at once, and the gems slide to their new cells
// afterwards. The board takes the touches that begin on a gem, and its game has to call `keepToOneFinger`.
class MatchBoard : public Node {
public:
    struct Style {
        int rows, columns;
        Vec2 firstCell, pitch;
        float gemScale;
        float scanSeconds;
        const char* secondSound = nullptr; // of a burst
    };

    // With a `window`, gems and bursts show only inside it.
    static std::shared_ptr<MatchBoard> create(const Style& style, std::optional<Rect> window = {}) {
        return makeNode<MatchBoard>(style, window);
    }
    bool init(const Style& style, std::optional<Rect> window);

    static const PuzzleParts::Picture& pictureOf(Ore ore);

    std::function<void()> touched = [] {};
    std::function<void()> swapped = [] {};
    std::function<void(Ore)> matched = [](Ore) {};

private:
    using Cell = MatchGrid::Cell;

    Vec2 middleOf(Cell cell) const;
    Weak<Sprite>& gemAt(Cell cell) { return gems[grid->indexOf(cell)]; }
    void addGem(Cell cell, int cellsAbove);
    void slideHome(Cell cell, float seconds);

    bool onTouchBegan(const Touch& touch);
    void onTouchEnded(const Touch& touch);

    void matchCheck();
    void showMatch(const MatchGrid::Match& match, int entryHeight);
    void matchAnimation(Vec2 point);

    Style style{};
    std::optional<MatchGrid> grid;
    Weak<Node> tray;
    std::vector<Weak<Sprite>> gems; // in the grid's order
    std::vector<Rect> touchRects;
    Weak<Sprite> selectedPiece;
    Vec2 swipeStart; // stays when the gem falls away from under the finger
};
