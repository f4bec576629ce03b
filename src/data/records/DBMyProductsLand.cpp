#include "data/records/DBMyProductsLand.h"

#include "data/records/DBProductsLandInfo.h"

const Table<DBMyProductsLand>& DBMyProductsLand::table() {
    using Row = DBMyProductsLand;
    static const Table<Row> table(&GameApplication::saveDatabase, "my_products_land",
                                  {{"my_product_landid", &Row::myProductLandId},
                                   {"product_landid", &Row::productLandId},
                                   {"my_productid", &Row::myProductIds},
                                   {"screenid", &Row::screenId},
                                   {"timestamp", &Row::timeStamp},
                                   {"tilex", &Row::tileX},
                                   {"tiley", &Row::tileY},
                                   {"land_level", &Row::landLevel},
                                   {"last_time_coin_collection", &Row::lastTimeCoinCollection},
                                   Row::spares(2, 6)});
    return table;
}

DBProductsLandInfo::List DBMyProductsLand::allActiveProductLandsWithElementId(int element) {
    DBProductsLandInfo::List kinds;
    for (const auto& row : allActiveProductLands())
        if (const auto kind = DBProductsLandInfo::create(row->productLandId); kind->element == element)
            kinds.push_back(kind);
    return kinds;
}
