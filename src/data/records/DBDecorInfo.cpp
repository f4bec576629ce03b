#include "data/records/DBDecorInfo.h"

#include "data/records/DBActiveDecor.h"
#include "engine/tree/Random.h"

namespace {

// Reads the save's own copies of the tables decor and products.
template <class... Values> std::vector<int> idsInSave(const std::string& sql, Values... values) {
    std::vector<int> ids;
    Query query(Database::of(&GameApplication::saveDatabase), sql);
    (query.bind(values), ...);
    while (query.next())
        ids.push_back(query.intAt(0));
    return ids;
}

} // namespace

const Table<DBDecorInfo>& DBDecorInfo::table() {
    using Row = DBDecorInfo;
    static const Table<Row> table(&GameApplication::contentDatabase, "decor",
                                  {{"decorid", &Row::decorId},
                                   {1, &Row::category, "No Cat"},
                                   {2, &Row::themeId},
                                   {3, &Row::name, "NO Name"},
                                   {9, &Row::sizeX},
                                   {10, &Row::sizeY},
                                   {13, &Row::productLevel},
                                   {14, &Row::boostElement}});
    return table;
}

DBDecorInfo::Pointer DBDecorInfo::createForBoostElement(int element) {
    const auto row = first("WHERE c4=?", element);
    if (!row)
        return missing();
    row->decorId = element;
    return row;
}

int DBDecorInfo::highestProductLevel() {
    constexpr int kWithoutDecor = 45, kBeyondTheLast = 10;
    const auto ids = idsInSave("SELECT decorid FROM decor WHERE themeid=500 ORDER BY c3 ASC");
    if (ids.empty())
        return kWithoutDecor;
    std::size_t next = ids.size();
    while (next > 0 && DBActiveDecor::createOfKind(ids[next - 1])->decorId == 0)
        --next;
    return next < ids.size() ? create(ids[next])->productLevel
                             : create(ids.back())->productLevel + kBeyondTheLast;
}

int DBDecorInfo::updateProductLevelDecorId(int level) {
    const auto ids = idsInSave("SELECT decorid FROM decor WHERE themeid=500 AND c3=?", level);
    return ids.empty() ? 0 : ids.front();
}

int DBDecorInfo::leagueBonusDecorWithLebel(int level) {
    constexpr int kWithoutChoice = 35;
    auto ids =
        idsInSave("SELECT decorid FROM decor WHERE themeid NOT IN (0,99,400,450,500,975,981,985,987,998,999)"
                  " AND buy_bucks>0 AND special>0 AND special<=? ORDER BY c2 DESC, special ASC LIMIT 100",
                  level);
    const auto creatures =
        idsInSave("SELECT productid FROM products WHERE categoryid=2 AND no_owned=0 AND productid>1000"
                  " AND productid<10000 AND level_id>0 AND level_id<=? ORDER BY level_id ASC LIMIT 100",
                  level);
    ids.insert(ids.end(), creatures.begin(), creatures.end());
    return ids.empty() ? kWithoutChoice : ids[Random::next() % ids.size()];
}

int DBDecorInfo::housePrice(int index) {
    constexpr int kPrices[] = {3, 5, 25, 50, 100}, kEveryOther = 200;
    return index >= 0 && index < std::ssize(kPrices) ? kPrices[index] : kEveryOther;
}
