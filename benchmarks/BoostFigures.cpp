#include "Figure.h"
#include "FileReads.h"
#include "Flushes.h"
#include "SqlCounts.h"
#include "mine/shaft/ElevatorAssistant.h"
#include "support/BoostsPlayer.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleAllLevelUp.h"
#include "upgrades/IdleUnlockMine.h"
#include "upgrades/boosts/BoostManager.h"
#include "upgrades/boosts/BoostPanel.h"
#include "upgrades/boosts/BoostPanel100x.h"
#include "upgrades/boosts/BoostPanel5x.h"
#include "upgrades/boosts/ElevatorAssistantPanel.h"
#include "upgrades/rewards/InstantCashPanel.h"
#include "upgrades/rewards/JackpotPanel.h"
#include "upgrades/rewards/OfflineEarningReward.h"

namespace {

using namespace BoostsPlayer;
using namespace MainScreen;

// Counts flushes and statements. This mine does nothing by itself, so any difference comes from the
// countdowns.
double writesOfHalfAMinute(bool withCountdowns) {
    const std::string breedings = "UPDATE idle_my_item SET c3='1-1-2-1700000000' WHERE idle_item_id % 2 = 0;";
    WholeGame game({.saveSql = preparedSave("late") +
                               "UPDATE idle_my_item SET item_my_level=1, box_cash='0';" +
                               (withCountdowns ? breedings : ""),
                    .remote = {{"BreedStartLevel", "1"}},
                    .adsReady = true});
    wait(game, 8);
    ASSERT(named(game, "btnBreedInstant").size() == (withCountdowns ? 12 : 0), "the breedings run");
    if (withCountdowns) {
        BoostManager::sharedManager()->addFourHours();
        BoostManager::sharedManager()->startBoost100();
    }
    double sql = 0;
    const double files = flushes([&] { sql = statements(*game.app.saveDatabase, [&] { wait(game, 30); }); });
    return files + sql;
}

// Counts flushes and transactions until the assistant has left his first floor.
std::pair<double, double> writesAtAFloor(const char* box) {
    WholeGame game(
        {.saveSql = openShafts(3) + "UPDATE idle_my_item SET box_cash='" + box + "' WHERE idle_item_id=3001;",
         .adsReady = true});
    wait(game, 6);
    ElevatorAssistant::sharedManager()->hire();
    double transactions = 0;
    const double files =
        flushes([&] { transactions = commits(*game.app.saveDatabase, [&] { wait(game, 4); }); });
    ASSERT(game.saved("SELECT box_cash FROM idle_my_item WHERE idle_item_id=3001") == "0",
           "he has been there");
    return {files, transactions};
}

double growthOverJackpots(WholeGame& game) {
    const auto aliveAfter = [&](int jackpots) {
        for (int i = 0; i < jackpots; ++i) {
            ASSERT(openJackpot(game), "the mine earns");
            tapButton(game, "btnFree");
            game.watchAd();
            wait(game, 5);
        }
        const Engine& engine = Engine::shared();
        return static_cast<double>(engine.nodeCount() + engine.actionCount() + engine.timerCount());
    };
    const double second = aliveAfter(2);
    return aliveAfter(18) / second;
}

double readsOfSecondOpening(WholeGame& game) {
    const auto openAll = [&] {
        for (const auto& panel : std::initializer_list<std::shared_ptr<Node>>{
                 OfflineEarning::create(), OfflineEarningReward::create("1", 2), InstantCashPanel::create(),
                 JackpotPanel::create(), BoostPanel::create(), BoostPanel100x::create(),
                 BoostPanel5x::create(0), ElevatorAssistantPanel::create(), IdleUnlockMine::create(1),
                 IdleAllLevelUp::create()})
            game.app.hud->removeChild(game.app.hud->add(panel, HudLayers::kPanel));
    };
    openAll();
    wait(game, 60);
    const auto reads = fileReads(openAll);
    return std::ranges::count_if(
        reads, [](const auto& read) { return !read.first.starts_with(Files::writableFolder()); });
}

std::vector<Figure> boostFigures() {
    const double added = writesOfHalfAMinute(true) - writesOfHalfAMinute(false);
    const auto [emptyFlushes, emptyTransactions] = writesAtAFloor("0");
    const auto [fullFlushes, fullTransactions] = writesAtAFloor("50");
    WholeGame game({.saveSql = earningMine(), .adsReady = true});
    return {
        {"Writes that both boosts and twelve breedings add to half a minute", added, 0},
        {"Flushes and transactions of the assistant at an empty box", emptyFlushes + emptyTransactions, 0},
        {"His flushes at a box with coins", fullFlushes, 1},
        {"His transactions there", fullTransactions, 1},
        {"Nodes, actions and timers after the 20th jackpot, against the 2nd", growthOverJackpots(game), 1.05},
        {"Files read when the windows of boosts and cash open again", readsOfSecondOpening(game), 0},
    };
}

} // namespace

static const FigureArea area("boosts", boostFigures);
