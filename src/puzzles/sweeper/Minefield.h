#pragma once

#include <vector>

// The rules of minesweeper, without nodes. Cells are listed column by column, each from the top down.
class Minefield {
public:
    static constexpr int kMine = 9;

    struct Cell {
        int value = 0; // `kMine`, or the number of mines around a revealed cell
        bool isRevealed = false, isFlagged = false;
    };

    enum class Tap { Ignored, Safe, Exploded };

    // The mines lie where chance puts them.
    Minefield(int side, int mines);
    Minefield(int side, const std::vector<int>& minePlaces);

    const Cell& at(int index) const { return cells[index]; }
    int cellCount() const { return side * side; }

    // A tap on a flag is ignored. The first tap on anything else never explodes: a mine there moves away.
    Tap tap(int index);
    void toggleFlag(int index) { cells[index].isFlagged = !cells[index].isFlagged; }

    bool hasStarted() const { return isStarted; }
    bool isCleared() const { return revealedCount == safeCount; }
    float percentage() const;

private:
    std::vector<int> neighboursOf(int index) const;
    void replaceMine(int index);
    void revealBlock(int index);

    int side, safeCount;
    std::vector<Cell> cells;
    int revealedCount = 0;
    bool isStarted = false;
};
