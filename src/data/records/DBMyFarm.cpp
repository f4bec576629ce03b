#include "data/records/DBMyFarm.h"

const Table<DBMyFarm>& DBMyFarm::table() {
    using Row = DBMyFarm;
    static const Table<Row> table(&GameApplication::saveDatabase, "my_farm",
                                  {{"my_farmid", &Row::myFarmId},
                                   {"farm_id", &Row::farmId},
                                   {"screenid", &Row::screenId},
                                   {"my_level", &Row::myLevel},
                                   {"tilex", &Row::tileX},
                                   {"tiley", &Row::tileY},
                                   {"time_stamp", &Row::timeStamp},
                                   {"food_id", &Row::foodId},
                                   {"my_humanId", &Row::myHumanId},
                                   Row::spares(1, 9)});
    return table;
}
