#include "Figure.h"
#include "SqlCounts.h"
#include "data/Resources.h"
#include "support/TemporaryFolder.h"
#include "support/TestGame.h"

#include <algorithm>
#include <chrono>

namespace {

constexpr char kSave[] =
    "CREATE TABLE resources (resid INTEGER PRIMARY KEY, res_name TEXT, display_name TEXT,"
    " amount INTEGER, capacity INTEGER, bucks_value INTEGER,"
    " c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT);"
    "INSERT INTO resources (resid, amount) VALUES (1, 1800), (2, 0), (3, 24), (4, 0);";

template <class Action> double medianFrames(Action action) {
    std::vector<double> seconds(2000);
    for (double& time : seconds) {
        const auto start = std::chrono::steady_clock::now();
        action();
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    std::ranges::nth_element(seconds, seconds.begin() + 1000);
    return seconds[1000] * 60;
}

std::vector<Figure> walletFigures() {
    const TemporaryFolder folder;
    Files::setWritableFolder(folder.path);
    const TestGame game(kSave);
    Resources wallet;
    (void)wallet.amountOfResource(Resources::kCoins);

    const auto change = [&] { wallet.addResource(Resources::kCoins, 1, true); };
    const auto check = [&] { return wallet.checkResourceAvailable("1,500;3,20", true); };
    return {
        {"A change of the wallet with its row, share of a frame", medianFrames(change), 0.05},
        {"SQL statements of such a change", statements(*game.saveDatabase, change), 1},
        {"SQL statements of a price check", statements(*game.saveDatabase, check), 0},
    };
}

} // namespace

static const FigureArea area("wallet", walletFigures);
