#pragma once

#include "puzzles/match/MatchRules.h"

#include <array>
#include <optional>
#include <vector>

// The ores on a match board, without nodes. Every cell holds an ore at all times: a line that is taken is
// replaced in the same call.
class MatchGrid {
public:
    // Row 0 is the lowest, column 0 the left one.
    struct Cell {
        int row = 0, column = 0;

        friend Cell operator+(Cell a, Cell b) { return {a.row + b.row, a.column + b.column}; }
        friend Cell operator-(Cell a, Cell b) { return {a.row - b.row, a.column - b.column}; }
        friend bool operator==(Cell, Cell) = default;
    };
    static constexpr Cell kAcross{0, 1}, kUp{1, 0};

    struct Fall {
        Cell from, to;
    };

    // What happens when a line is taken, in this order.
    struct Match {
        Ore ore{};
        std::array<Cell, MatchRules::kLineLength> taken{};
        std::vector<Fall> falls{}; // the lowest of each column first
        std::vector<Cell> refilled{};
    };

    // Deals random ores, which rarely form a line.
    MatchGrid(int rows, int columns);
    // `ores` holds the board row by row, the lowest row first.
    MatchGrid(int columns, std::vector<Ore> ores);

    bool contains(Cell cell) const;
    int indexOf(Cell cell) const { return cell.row * columns + cell.column; }
    Cell cellOf(int index) const { return {index / columns, index % columns}; }
    int cellCount() const { return rows * columns; }
    Ore at(Cell cell) const { return ores[indexOf(cell)]; }

    void swap(Cell one, Cell other);
    // Takes a line in this direction, `kAcross` or `kUp`: the lowest, and of equally low ones the leftmost.
    std::optional<Match> takeLine(Cell direction);

private:
    // Whether `ore`, put on `cell`, would be the third of a line.
    bool wouldEndLine(Ore ore, Cell cell, Cell direction) const;
    Match take(Cell last, Cell direction);

    int rows, columns;
    std::vector<Ore> ores;
};
