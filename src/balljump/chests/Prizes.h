#pragma once

#include "data/Resources.h"

#include <string>
#include <vector>

class Node;
struct TextSpot;

// What lies in a chest or a box. Coins stand for the mine's cash.
struct Prize {
    int type = Resources::kGems;
    int amount = 0;

    // Shows the prize's icon a little above the slot's middle, and its amount.
    void showOn(Node& slot, float iconScale, const TextSpot& amountSpot, const std::string& sign = "") const;
    friend bool operator==(Prize, Prize) = default;
};

// Prizes are not bound to chests: whichever chest is opened gets the next prize, in an order in which the
// small prizes tend to come first.
namespace Prizes {

inline constexpr int kBest = 15; // gems

std::vector<Prize> drawForBoard();
std::vector<Prize> drawForBoxes(int score, int playerLevel);

// The indexes of `counts`, from the largest count to the smallest. Equal counts are in no particular order.
std::vector<int> orderByCounts(const std::vector<int>& counts);

} // namespace Prizes
