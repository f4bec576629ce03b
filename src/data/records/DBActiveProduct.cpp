#include "data/records/DBActiveProduct.h"

const Table<DBActiveProduct>& DBActiveProduct::table() {
    using Row = DBActiveProduct;
    static const Table<Row> table(&GameApplication::oldSaveDatabase, "active_products",
                                  {{"active_productid", &Row::activeProductId},
                                   {"productid", &Row::productId},
                                   {"screenid", &Row::screenId},
                                   {"timestamp", &Row::timeStamp},
                                   {"last_fed", &Row::lastFed},
                                   {"categoryid", &Row::categoryId},
                                   {"positionx", &Row::positionX},
                                   {"positiony", &Row::positionY},
                                   {"zindex", &Row::zIndex},
                                   {"tilex", &Row::tileX},
                                   {"tiley", &Row::tileY},
                                   {"is_coin_added", &Row::isCoinAdded},
                                   {"hatching", &Row::hatching},
                                   {"c1", &Row::c1},
                                   {"c2", &Row::c2},
                                   {"c3", &Row::c3},
                                   {"c4", &Row::c4},
                                   {"c5", &Row::c5},
                                   {"c6", &Row::c6}});
    return table;
}

int DBActiveProduct::totalProductCount(int productId) {
    return static_cast<int>(keys("WHERE productid=? AND c4>=0", productId).size());
}

int DBActiveProduct::totalAddedProductCount(int productId) {
    return static_cast<int>(keys("WHERE productid=?", productId).size());
}
