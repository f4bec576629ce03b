#include "data/records/DBActiveProductsLand.h"

const Table<DBActiveProductsLand>& DBActiveProductsLand::table() {
    using Row = DBActiveProductsLand;
    static const Table<Row> table(&GameApplication::oldSaveDatabase, "active_products_land",
                                  {{"active_product_landid", &Row::activeProductLandId},
                                   {"product_landid", &Row::productLandId},
                                   {"active_productid", &Row::activeProductIds},
                                   {"screenid", &Row::screenId},
                                   {"timestamp", &Row::timeStamp},
                                   {"tilex", &Row::tileX},
                                   {"tiley", &Row::tileY},
                                   {"land_level", &Row::landLevel},
                                   {"last_time_coin_collection", &Row::lastTimeCoinCollection},
                                   Row::spares(2, 6)});
    return table;
}
