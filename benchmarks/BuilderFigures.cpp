#include "Figure.h"
#include "FileReads.h"
#include "SqlCounts.h"
#include "host/HostTable.h"
#include "support/Steering.h"
#include "support/WholeGame.h"

namespace {

// On a fresh save nothing else is at work, so the builder causes all that is counted.
std::vector<Figure> builderFigures() {
    WholeGame game;
    game.run(15); // past the reports at the start and the first ads
    game.press(Steering::home());
    const auto walk = [&] {
        for (const Vec2 direction : {Vec2{0, -100}, Vec2{100, 0}, Vec2{}, Vec2{-70, 70}}) {
            game.move(Steering::home() + direction);
            game.run(0.5f);
        }
    };
    const std::size_t callsBefore = HostTable::recorded().size();
    const double files = fileReads(walk).size();
    const double sql = statements(*game.app.saveDatabase, walk) + statements(*game.app.contentDatabase, walk);
    const double calls = HostTable::recorded().size() - callsBefore;
    return {
        {"Files that a walking builder reads", files, 0},
        {"His SQL statements", sql, 0},
        {"His calls to the host app", calls, 0},
    };
}

} // namespace

static const FigureArea area("builder", builderFigures);
