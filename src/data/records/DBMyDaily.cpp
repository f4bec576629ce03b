#include "data/records/DBMyDaily.h"

const Table<DBMyDaily>& DBMyDaily::table() {
    using Row = DBMyDaily;
    static const Table<Row> table(&GameApplication::saveDatabase, "active_daily",
                                  {{"active_id", &Row::activeId},
                                   {"day_id", &Row::dayId},
                                   {"time_stamp", &Row::timeStamp},
                                   {"status", &Row::status},
                                   {"claim_status", &Row::claimStatus},
                                   Row::spares(1, 9)});
    return table;
}
