#include "data/records/DBProductsLandInfo.h"

const Table<DBProductsLandInfo>& DBProductsLandInfo::table() {
    using Row = DBProductsLandInfo;
    static const Table<Row> table(
        &GameApplication::contentDatabase, "products_land",
        {{"products_landid", &Row::productsLandId}, {1, &Row::element}, {2, &Row::name}},
        "ORDER BY level_id ASC");
    return table;
}

DBProductsLandInfo::List DBProductsLandInfo::allProductsLandWithElement(int element) {
    return matching([=](const auto& row) { return row.element == element; });
}
