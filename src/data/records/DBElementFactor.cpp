#include "data/records/DBElementFactor.h"

#include "data/records/Database.h"

std::shared_ptr<DBElementFactor> DBElementFactor::create(int elementId1, int elementId2,
                                                         const std::shared_ptr<Database>& content) {
    auto row = std::make_shared<DBElementFactor>();
    Query query(content, "SELECT * FROM element_factor WHERE elementid1=? AND elementid2=?");
    if (query.bind(elementId1).bind(elementId2).next())
        *row = {query.intAt(0), query.intAt(1), query.intAt(2), query.realAt(3)};
    return row;
}
