#include "battle/Simulation.h"
#include "engine/tree/Random.h"
#include "host/gallery/Gallery.h"
#include "support/BattlePlayer.h"

// Whoever changes the tables of fighters or battles learns here whether levelling up still decides the
// campaigns.

namespace {

constexpr int kTries = 10;

struct Balance : testing::Test {
    // `isToWin` tells whether the team must win or lose nine of ten tries in each battle that `counts` picks.
    void expect(bool isToWin, int count, int level, bool (*counts)(int battleId)) {
        BattlePlayer::giveCreatures(count, level);
        Random::seed(1);
        for (const auto& battle : DBBattleInfo::all()) {
            if (!counts(battle->battleId))
                continue;
            Simulation simulation(battle->battleId);
            simulation.powersPerRound = isToWin ? 0 : 2;
            const int wins = simulation.wins(ProductData::allActiveProductData(), kTries);
            EXPECT_GE(isToWin ? wins : kTries - wins, kTries - 1) << "battle " << battle->battleId;
            EXPECT_LE(simulation.mostTurns, 150) << "battle " << battle->battleId;
        }
    }

    WholeGame game{{.scene = Gallery::createStage}};
};

} // namespace

TEST_F(Balance, TwoBeginnersWinTheFirstBattles) {
    expect(true, 2, 1, [](int id) { return id <= 2 || id == 2001; });
}

TEST_F(Balance, SixBeginnersDoNotGetFar) {
    expect(false, 6, 1, [](int id) { return id >= (id < 2000 ? 15 : 2010); });
}

TEST_F(Balance, SixOfLevel600WinEverywhere) {
    expect(true, 6, 600, [](int) { return true; });
}
