/*
 * Counts how often the save database commits while the event's tasks, the goals and a map's
 * battles get their first rows, and how many statements a repeated search for the current battles
 * sends. The three loads go through firstRows, which empties a table, unloads the data and counts
 * the commits of loading it again. The battle search is measured last, since it needs the data
 * that the loads put in place.
 */
#include "Figure.h"
#include "SqlCounts.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "data/MapData.h"
#include "support/WholeGame.h"

namespace {

std::vector<Figure> progressFigures() {
    const WholeGame game;
    Database& save = *game.app.saveDatabase;

    // The start of the game may have filled some of the tables already, so they are emptied first.
    const auto firstRows = [&](const std::string& table, void (*unload)(), auto load) {
        save.attempt("DELETE FROM " + table);
        // Without this the data would still be in memory, and the load might have no reason to
        // write the rows again.
        unload();
        const double count = commits(save, load);
        // A table with a single row would need no more than one commit anyway, so the bound of 1
        // means something only from two rows on.
        ASSERT(saved("SELECT count(*) > 1 FROM " + table) == "1", "the table has its first rows");
        return count;
    };
    // firstRows empties only the table it is given, so these two are emptied separately, before
    // the first load.
    save.attempt("DELETE FROM active_daily; DELETE FROM my_map");
    const double event =
        firstRows("active_daily_task", DailyTaskData::unload, DailyTaskData::restoreDailyTaskData);
    const double goals =
        firstRows("my_goal", Goal::unload, [] { Goal::sharedManager()->findAllGoal(false); });
    const double map = firstRows("my_battle", MapData::unload, [] { MapData::getCurrentMapData(true); });

    const auto search = [] {
        MapData::getCurrentMapData(true);
        MapData::getMapDataForCampaign2(true);
    };
    MapData::setCompleteMapDataToBattle(50);
    // The first search after the change of battle may query the databases. The bound of 0 applies
    // to the searches after it, one under each database's counter.
    search();
    return {
        {"Commits while the event's days and tasks get their rows", event, 1},
        {"Commits while the goals get theirs", goals, 1},
        {"Commits while a map's battles get theirs", map, 1},
        {"SQL statements of a search for the current battles",
         statements(save, search) + statements(*game.app.contentDatabase, search), 0},
    };
}

} // namespace

static const FigureArea area("campaigns, event and goals", progressFigures);
