#include "minigames/fights/PowerRules.h"

#include "engine/tree/Random.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kCountDownSteps = 10;

constexpr float kFirstColumn = 216, kColumnStep = 296, kCageStep = 300;
constexpr float kColumnsMiddle = -100, kSlotStep = 280;

constexpr int kLowerIslandsOccupied = 6;

// The smallest triangle that has room for the enemies and the player.
int sideOfTriangle(int enemyCount) {
    return (static_cast<int>(std::sqrt(8 * enemyCount + 1)) + 1) / 2;
}

} // namespace

int PowerRules::countDown(int shown, int power) {
    return std::max(0, shown - std::max(1, power / kCountDownSteps));
}

std::vector<PowerRules::Pillar> PowerRules::pyramid(int enemyCount) {
    std::vector<Pillar> pillars;
    const int rows = sideOfTriangle(enemyCount);
    for (int row = 0; row < rows; ++row)
        for (int count = rows - row, i = 0; i < count && std::ssize(pillars) <= enemyCount; ++i)
            pillars.push_back({{(i - (count - 1) / 2.f) * kPillarStep.width, (row + 1) * kPillarStep.height},
                               row,
                               std::ssize(pillars) == (enemyCount + 1) / 2});
    return pillars;
}

std::vector<PowerRules::Slot> PowerRules::columns(int enemyCount) {
    std::vector<Slot> slots;
    const int count = sideOfTriangle(enemyCount);
    for (int column = 0; column < count; ++column) {
        // The cage stands apart, so the last column has one place less.
        const int centred = column == count - 1 ? column : column + 1;
        for (int i = 0; i <= column && std::ssize(slots) < enemyCount; ++i)
            slots.push_back({{kFirstColumn + column * kColumnStep,
                              kColumnsMiddle + (i - (centred - 1) / 2.f) * kSlotStep},
                             column});
    }
    const Slot last = slots.back();
    slots.push_back({{last.place.x + kCageStep, 0}, last.column + 1});
    return slots;
}

std::vector<bool> PowerRules::drawOccupiedIslands() {
    std::vector<int> lots(kIslandCount - 1);
    std::fill_n(lots.begin(), kLowerIslandsOccupied, 1);
    Random::shuffle(lots);
    lots.push_back(1);
    return {lots.begin(), lots.end()};
}
