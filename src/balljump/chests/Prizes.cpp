#include "balljump/chests/Prizes.h"

#include "balljump/JumpScreen.h"
#include "core/Numbers.h"
#include "data/IdleResources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Random.h"
#include "ui/Counters.h"
#include "ui/StorePanel.h"

#include <algorithm>
#include <numeric>

namespace {

struct Lot {
    Prize prize;
    int lastNumber; // each lot's numbers begin after the previous lot's last one
};

constexpr Prize gems(int amount) {
    return {Resources::kGems, amount};
}

const std::vector<Lot> kBoardLots = {{gems(2), 90},  {gems(2), 170}, {gems(3), 240},
                                     {gems(5), 310}, {gems(5), 370}, {gems(5), 430},
                                     {gems(6), 460}, {gems(7), 490}, {gems(Prizes::kBest), 500}};

constexpr int kScoreForSmallGems = 10, kCashPercent = 67;

// Draws as often as there are numbers. The highest number belongs to no lot.
std::vector<Prize> draw(const std::vector<Lot>& lots) {
    const int numbers = lots.back().lastNumber + 1;
    std::vector<int> counts(lots.size());
    for (int i = 0; i < numbers; ++i) {
        const auto lot = std::ranges::lower_bound(lots, Random::between(1, numbers), {}, &Lot::lastNumber);
        if (lot != lots.end())
            ++counts[lot - lots.begin()];
    }
    std::vector<Prize> prizes;
    for (int place : Prizes::orderByCounts(counts))
        prizes.push_back(lots[place].prize);
    return prizes;
}

Prize smallPrize(int score, int playerLevel) {
    if (score >= kScoreForSmallGems && Random::between(1, 100) > kCashPercent)
        return gems(Random::between(1, 3));
    return {Resources::kCoins, Numbers::product(Random::between(10, 20), playerLevel)};
}

} // namespace

void Prize::showOn(Node& slot, float iconScale, const TextSpot& amountSpot, const std::string& sign) const {
    const Layout layout(slot, Layout::Units::Own);
    const std::string file =
        type == Resources::kGems ? Counters::icon(type) : Counters::idleIcon(IdleResources::kCash);
    if (const auto icon = slot.add(Sprite::create(file))) {
        icon->setScale(iconScale);
        icon->setPosition(layout.point({0.5f, 0.5f}, {0, icon->scaledSize().height / 4}));
    }
    JumpScreen::addCaption(layout, amountSpot, sign + StorePanel::getStringFromValue(amount));
}

std::vector<Prize> Prizes::drawForBoard() {
    return draw(kBoardLots);
}

std::vector<Prize> Prizes::drawForBoxes(int score, int playerLevel) {
    return draw(
        {{smallPrize(score, playerLevel), 80}, {gems(Random::between(3, 5)), 95}, {gems(kBest), 100}});
}

std::vector<int> Prizes::orderByCounts(const std::vector<int>& counts) {
    std::vector<int> order(counts.size());
    std::iota(order.begin(), order.end(), 0);
    for (int& one : order)
        for (int& other : order)
            if (counts[one] > counts[other])
                std::swap(one, other);
    return order;
}
