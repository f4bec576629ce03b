#include "data/records/DBProductInfo.h"

#include "core/Numbers.h"
#include "data/Resources.h"
#include "engine/tree/Random.h"

namespace {

bool isUpTo(int maxLevel, const DBProductInfo& row) {
    return maxLevel == 0 || row.level <= maxLevel;
}

} // namespace

const Table<DBProductInfo>& DBProductInfo::table() {
    using Row = DBProductInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "product_info",
                                  {{"productid", &Row::productId},
                                   {1, &Row::categoryId},
                                   {2, &Row::name},
                                   {3, &Row::level},
                                   {4, &Row::element},
                                   {5, &Row::rarity},
                                   {6, &Row::star},
                                   {7, &Row::tierCount},
                                   {9, &Row::price},
                                   {10, &Row::secondPrice},
                                   {14, &Row::breedTime}},
                                  "WHERE categoryid=2 ORDER BY level ASC");
    return table;
}

void DBProductInfo::wasRead() {
    price = GameApplication::getBucksOnlyPrice(price, 20);
    secondPrice = GameApplication::getBucksOnlyPrice(secondPrice, 1);
}

DBProductInfo::Pointer DBProductInfo::getProductInfo(int productId) {
    const auto row = find(productId);
    return row ? row : create();
}

DBProductInfo::List DBProductInfo::getElementaLALLProducts(int element, int maxLevel) {
    return matching(
        [=](const auto& row) { return (element == 0 || row.element == element) && isUpTo(maxLevel, row); });
}

DBProductInfo::List DBProductInfo::getStarLALLProducts(int star, int maxLevel) {
    return matching(
        [=](const auto& row) { return (star == 0 || row.star == star) && isUpTo(maxLevel, row); });
}

DBProductInfo::List DBProductInfo::getLevelALLProducts(int maxLevel) {
    return matching([=](const auto& row) { return isUpTo(maxLevel, row); });
}

DBProductInfo::List DBProductInfo::getElementalWithStarALLProducts(int element, int star, int maxLevel) {
    return matching(
        [=](const auto& row) { return row.element == element && row.star == star && isUpTo(maxLevel, row); });
}

DBProductInfo::List DBProductInfo::getALLProductOfLevel(int level) {
    return matching([=](const auto& row) { return row.level == level; });
}

DBProductInfo::List DBProductInfo::getRarityALLProducts(int rarity) {
    return matching([=](const auto& row) { return row.rarity == rarity; });
}

DBProductInfo::List DBProductInfo::getStarALLProducts(int star) {
    return matching([=](const auto& row) { return row.star == star; });
}

int DBProductInfo::todaysOfferProductWithLebel(int level) {
    constexpr int kUsualPrice = 20;
    const List offers = matching([=](const auto& row) {
        const auto price = readResourceList(row.price);
        return level >= 0 && row.level <= level && price.size() == 1 &&
               price.front().id == Resources::kGems && price.front().amount > kUsualPrice;
    });
    return offers.empty() ? -1 : offers[Random::next() % offers.size()]->productId;
}
