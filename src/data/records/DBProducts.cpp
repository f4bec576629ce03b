#include "data/records/DBProducts.h"

const Table<DBProducts>& DBProducts::table() {
    using Row = DBProducts;
    static const Table<Row> table(&GameApplication::oldSaveDatabase, "products",
                                  {{"productid", &Row::productId},
                                   {"categoryid", &Row::categoryId},
                                   {"name", &Row::name},
                                   {"adult_time", &Row::adultTime},
                                   {"level_id", &Row::levelId},
                                   {"feed_time", &Row::feedTime},
                                   {"breed_time", &Row::breedTime},
                                   {"buy_coins", &Row::buyCoins},
                                   {"buy_bucks", &Row::buyBucks},
                                   {"sell_coins", &Row::sellCoins},
                                   {"tilex", &Row::tileX},
                                   {"tiley", &Row::tileY},
                                   {"reqTimeToCollectCoins", &Row::reqTimeToCollectCoins},
                                   {"collectCoinsAmount", &Row::collectCoinsAmount},
                                   {"no_owned", &Row::noOwned},
                                   {"animation_sequence", &Row::animationSequence},
                                   {"cross_breedable", &Row::crossBreedable},
                                   {"breed_cost", &Row::breedCost},
                                   {"experience", &Row::experience},
                                   {"experience_coins", &Row::experienceCoins},
                                   {"sell_bucks", &Row::sellBucks},
                                   {"sound", &Row::sound},
                                   {"c3", &Row::c3},
                                   {"c4", &Row::c4},
                                   {"c5", &Row::c5},
                                   {"c6", &Row::c6}});
    return table;
}
