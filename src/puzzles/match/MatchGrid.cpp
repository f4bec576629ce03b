#include "puzzles/match/MatchGrid.h"

#include "engine/tree/Random.h"

#include <iterator>
#include <utility>

namespace {

Ore roll() {
    return static_cast<Ore>(Random::below(std::size(kOres)));
}

Ore rollOtherThan(Ore unwanted) {
    Ore ore = roll();
    while (ore == unwanted)
        ore = roll();
    return ore;
}

} // namespace

MatchGrid::MatchGrid(int rowCount, int columnCount)
    : rows(rowCount), columns(columnCount), ores(rowCount * columnCount) {
    for (int index = 0; index < cellCount(); ++index) {
        const Ore ore = roll();
        const bool endsLine =
            wouldEndLine(ore, cellOf(index), kAcross) || wouldEndLine(ore, cellOf(index), kUp);
        ores[index] = endsLine ? rollOtherThan(ore) : ore;
    }
}

MatchGrid::MatchGrid(int columnCount, std::vector<Ore> given)
    : rows(static_cast<int>(given.size()) / columnCount), columns(columnCount), ores(std::move(given)) {}

bool MatchGrid::contains(Cell cell) const {
    return cell.row >= 0 && cell.row < rows && cell.column >= 0 && cell.column < columns;
}

void MatchGrid::swap(Cell one, Cell other) {
    std::swap(ores[indexOf(one)], ores[indexOf(other)]);
}

bool MatchGrid::wouldEndLine(Ore ore, Cell cell, Cell direction) const {
    const Cell second = cell - direction, first = second - direction;
    return contains(first) && at(first) == ore && at(second) == ore;
}

std::optional<MatchGrid::Match> MatchGrid::takeLine(Cell direction) {
    for (int index = 0; index < cellCount(); ++index)
        if (wouldEndLine(ores[index], cellOf(index), direction))
            return take(cellOf(index), direction);
    return {};
}

MatchGrid::Match MatchGrid::take(Cell last, Cell direction) {
    Match match{.ore = at(last), .taken = {last - direction - direction, last - direction, last}};
    const Cell first = match.taken.front(), depth{last.row - first.row + 1, 0};
    for (int column = first.column; column <= last.column; ++column) {
        for (Cell cell{first.row, column}; contains(cell); cell = cell + kUp) {
            if (contains(cell + depth)) {
                ores[indexOf(cell)] = at(cell + depth);
                match.falls.push_back({cell + depth, cell});
            } else {
                match.refilled.push_back(cell);
            }
        }
    }
    for (const Cell cell : match.refilled) {
        // After a vertical line, no new ore completes another vertical one. After a horizontal line, the
        // three new ores only avoid being a line themselves.
        const bool isCareful = direction == kUp || cell == match.refilled.back();
        const Ore ore = roll();
        ores[indexOf(cell)] = isCareful && wouldEndLine(ore, cell, direction) ? rollOtherThan(ore) : ore;
    }
    return match;
}
