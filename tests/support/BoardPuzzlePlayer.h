#pragma once

#include "core/Numbers.h"
#include "engine/nodes/Label.h"
#include "minigames/MinigameGameOver.h"
#include "puzzles/match/MatchBoard.h"
#include "puzzles/sweeper/Block.h"
#include "puzzles/sweeper/Minefield.h"
#include "support/MainScreen.h"

#include <cmath>
#include <optional>
#include <set>

// Plays the two match games and minesweeper by what it sees, with touches inside the safe area. The game must
// be open already; `PowerFightPlayer` knows the way through the hub and back.
class BoardPuzzlePlayer {
public:
    explicit BoardPuzzlePlayer(Bench& game) : game(game) {}

    // Plays the game that is open, up to its result panel. A game that chance has spoilt is tried again.
    bool win() {
        for (int attempt = 0; attempt < kMostAttempts; ++attempt) {
            if (play() != false)
                return result() == true;
            ++retries;
            MainScreen::tapButton(game, "BtnRetry");
        }
        return false;
    }

    // False when the game was won all the same.
    bool lose() {
        for (int i = 0; i < 100 && movesLeft() > 0; ++i)
            swipe(gemsOf(*game.all<MatchBoard>().at(0)), {0, 1});
        sweep(true);
        return awaitResult() == false;
    }

    // Whether the result panel tells of a win; none while there is no such panel.
    std::optional<bool> result() const {
        const auto panels = game.all<MinigameGameOver>();
        return panels.empty() ? std::nullopt : std::optional(panels[0]->isWin());
    }

    std::optional<bool> awaitResult(float patience = 5) {
        for (float time = 0; time < patience && !result(); time += kFrame)
            game.step(kFrame);
        return result();
    }

    void wait(float seconds) { game.wait(seconds, kFrame); }

    // -- match games

    using Gems = std::vector<const Node*>; // row by row, the lowest first
    using Swap = std::pair<int, int>;

    static Gems gemsOf(const MatchBoard& board) {
        Gems gems;
        for (const auto& node : board.children().at(0)->children())
            if (node->name() == "gem")
                gems.push_back(node.get());
        std::ranges::sort(gems, {},
                          [](const Node* gem) { return std::pair(gem->position().y, gem->position().x); });
        return gems;
    }

    void swipe(const Gems& gems, Swap swap) {
        game.press(game.look(inSafeArea(*gems[swap.first])));
        game.move(inSafeArea(*gems[swap.second]));
        game.release();
    }

    // 0 outside a match game.
    int movesLeft() const {
        const auto labels = MainScreen::named(game, "lblMoves");
        return labels.empty() ? 0 : Numbers::toInt(textOf(*labels[0]));
    }

    // One swap towards a line of one of these ores, on a board that is in view and at rest. Returns the ore
    // of a line that the swap has completed, wanted or not.
    std::optional<int> swapFor(const std::set<int>& wanted) {
        for (const MatchBoard* board : game.all<MatchBoard>()) {
            const Gems gems = gemsOf(*board);
            std::vector<int> ores;
            for (const Node* gem : gems)
                if (gem->actionCount() == 0 && Screen::safeArea().contains(Bench::middle(*gem)))
                    ores.push_back(gem->tag());
            if (ores.size() < gems.size() || lineOf(ores))
                continue;
            const Swap swap = bestSwap(ores, wanted);
            swipe(gems, swap);
            return lineOf(after(ores, swap));
        }
        return {};
    }

    // -- minesweeper

    // Column by column, each from the top down.
    std::vector<Block*> blocks() const { return game.all<Block>(); }

    // Taps until a mine or the last safe block is open.
    void sweep(bool seeksMine = false) {
        const auto field = blocks();
        for (std::size_t taps = 0; taps < field.size() && !isSweepOver(); ++taps) {
            const Block& block = *field[nextBlock(field, seeksMine)];
            if (block.isFlagged()) {
                game.press(inSafeArea(block));
                game.step(kFrame);
                game.release();
            }
            tap(block);
            game.step(kFrame);
        }
    }

    int retries = 0;

private:
    static constexpr float kFrame = 0.25f;
    static constexpr float kLongestDelivery = 32, kLongestGame = 600;
    static constexpr int kMostAttempts = 20;

    static const std::string& textOf(const Node& label) { return dynamic_cast<const Label&>(label).text(); }

    static Vec2 inSafeArea(const Node& node) {
        EXPECT_TRUE(Screen::safeArea().contains(Bench::middle(node)));
        return Bench::middle(node);
    }

    void tap(const Node& node) { game.tap(game.look(inSafeArea(node))); }

    std::optional<bool> play() {
        sweep();
        // `MineMatchThree` updates its target labels only at a delivery.
        std::map<int, int> lined;
        for (float time = 0, idle = 0; time < kLongestGame && movesLeft() > 0; time += kFrame) {
            const std::set<int> wanted = wantedOres(lined);
            idle = wanted.empty() ? idle + kFrame : 0;
            if (idle > kLongestDelivery) // the count must be wrong
                lined.clear();
            else if (const auto ore = wanted.empty() ? std::nullopt : swapFor(wanted))
                lined[*ore] += MatchRules::kLineLength;
            wait(wanted.empty() ? 1 : kFrame);
        }
        return awaitResult();
    }

    std::set<int> wantedOres(std::map<int, int>& lined) const {
        std::set<int> wanted;
        for (const Node* label : MainScreen::named(game, "lblTarget")) {
            const std::string& text = textOf(*label);
            const std::size_t slash = text.find('/');
            int& count = lined[label->tag()];
            count = std::max(count, Numbers::toInt(text.substr(0, slash)));
            if (count < Numbers::toInt(text.substr(slash + 1)))
                wanted.insert(label->tag());
        }
        return wanted;
    }

    static int columnsOf(const std::vector<int>& ores) { return ores.size() == 30 ? 6 : 5; }

    static std::vector<int> after(std::vector<int> ores, Swap swap) {
        std::swap(ores[swap.first], ores[swap.second]);
        return ores;
    }

    // The ore of the line that will be taken first.
    static std::optional<int> lineOf(const std::vector<int>& ores) {
        const int count = ores.size(), columns = columnsOf(ores);
        for (const int step : {1, columns})
            for (int i = 0; i + 2 * step < count; ++i)
                if ((step > 1 || i % columns + 2 < columns) && ores[i] == ores[i + step] &&
                    ores[i] == ores[i + 2 * step])
                    return ores[i];
        return {};
    }

    // A swap that makes a wanted line now, otherwise one that prepares such a line, otherwise one that makes
    // any line, which brings new gems.
    static Swap bestSwap(const std::vector<int>& ores, const std::set<int>& wanted) {
        const int count = ores.size(), columns = columnsOf(ores);
        std::vector<Swap> swaps;
        for (int i = 0; i < count; ++i)
            for (const int other : {i % columns + 1 < columns ? i + 1 : count, i + columns})
                if (other < count)
                    swaps.push_back({i, other});
        const auto isWanted = [&](const std::vector<int>& board) {
            return wanted.contains(lineOf(board).value_or(-1));
        };
        for (const Swap& swap : swaps)
            if (isWanted(after(ores, swap)))
                return swap;
        Swap fallback = swaps.front();
        for (const Swap& swap : swaps) {
            const auto next = after(ores, swap);
            if (lineOf(next))
                fallback = swap;
            else if (std::ranges::any_of(swaps, [&](Swap second) { return isWanted(after(next, second)); }))
                return swap;
        }
        return fallback;
    }

    bool isSweepOver() const {
        const auto field = blocks();
        const int covered = std::ranges::count(field, false, &Block::isUncovered);
        return std::ranges::count(field, Minefield::kMine, &Block::getValue) > 0 ||
               covered == Numbers::toInt(textOf(*MainScreen::named(game, "lblBombs").at(0)));
    }

    // The covered block that is least, or most, likely a mine by the numbers around it.
    static int nextBlock(const std::vector<Block*>& field, bool seeksMine) {
        constexpr float kUnknown = 0.15f;
        const int count = field.size(), side = std::lround(std::sqrt(count));
        std::vector<float> risk(count, kUnknown);
        const auto isSure = [&](int i) { return risk[i] == 0 || risk[i] == 1; };
        for (int pass = 0; pass < 3; ++pass)
            for (int i = 0; i < count; ++i) {
                if (field[i]->getValue() == 0)
                    continue;
                std::vector<int> open;
                int mines = field[i]->getValue();
                for (int j = 0; j < count; ++j) {
                    if (std::abs(i / side - j / side) > 1 || std::abs(i % side - j % side) > 1 ||
                        field[j]->isUncovered())
                        continue;
                    mines -= risk[j] == 1;
                    if (!isSure(j))
                        open.push_back(j);
                }
                for (const int j : open)
                    risk[j] = mines == 0 ? 0 : std::max(risk[j], static_cast<float>(mines) / open.size());
            }
        int best = -1;
        for (int i = 0; i < count; ++i)
            if (!field[i]->isUncovered() &&
                (best < 0 || (seeksMine ? risk[i] > risk[best] : risk[i] < risk[best])))
                best = i;
        return best;
    }

    Bench& game;
};
