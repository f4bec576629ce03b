#include "puzzles/sweeper/Minefield.h"

#include "engine/tree/Random.h"

#include <algorithm>
#include <numeric>

namespace {

std::vector<int> somePlaces(int count, int among) {
    std::vector<int> places(among);
    std::iota(places.begin(), places.end(), 0);
    Random::shuffle(places);
    places.resize(count);
    return places;
}

} // namespace

Minefield::Minefield(int length, int mines) : Minefield(length, somePlaces(mines, length * length)) {}

Minefield::Minefield(int length, const std::vector<int>& minePlaces)
    : side(length), safeCount(cellCount() - static_cast<int>(minePlaces.size())), cells(cellCount()) {
    for (const int index : minePlaces)
        cells[index].value = kMine;
}

float Minefield::percentage() const {
    return 100.f * revealedCount / safeCount;
}

Minefield::Tap Minefield::tap(int index) {
    if (cells[index].isFlagged)
        return Tap::Ignored;
    if (cells[index].value == kMine) {
        if (isStarted)
            return Tap::Exploded;
        replaceMine(index);
    }
    isStarted = true;
    revealBlock(index);
    return Tap::Safe;
}

void Minefield::replaceMine(int index) {
    std::ranges::find(cells, 0, &Cell::value)->value = kMine;
    cells[index].value = 0;
}

std::vector<int> Minefield::neighboursOf(int index) const {
    const int column = index / side, row = index % side;
    std::vector<int> found;
    for (int c = std::max(column - 1, 0); c <= std::min(column + 1, side - 1); ++c)
        for (int r = std::max(row - 1, 0); r <= std::min(row + 1, side - 1); ++r)
            if (c != column || r != row)
                found.push_back(c * side + r);
    return found;
}

void Minefield::revealBlock(int index) {
    if (cells[index].isRevealed)
        return;
    const std::vector<int> around = neighboursOf(index);
    const auto mines = std::ranges::count(around, kMine, [this](int other) { return cells[other].value; });
    cells[index] = {.value = static_cast<int>(mines), .isRevealed = true, .isFlagged = false};
    ++revealedCount;
    if (mines == 0)
        for (const int other : around)
            revealBlock(other);
}
