#include "data/records/DBActiveDecor.h"

#include "data/Lists.h"
#include "data/records/DBDecorInfo.h"

const Table<DBActiveDecor>& DBActiveDecor::table() {
    using Row = DBActiveDecor;
    static const Table<Row> table(&GameApplication::saveDatabase, "active_decor",
                                  {{"active_decorid", &Row::activeDecorId},
                                   {"decorid", &Row::decorId},
                                   {"screenid", &Row::screenId},
                                   {"positionx", &Row::positionX},
                                   {"positiony", &Row::positionY},
                                   {"zindex", &Row::zIndex},
                                   {"tilex", &Row::tileX},
                                   {"tiley", &Row::tileY},
                                   {"roadID", &Row::roadId},
                                   {"c2", &Row::c2},
                                   {"c3", &Row::c3},
                                   {"c4", &Row::c4},
                                   {"c5", &Row::c5},
                                   {"c6", &Row::c6}});
    return table;
}

DBActiveDecor::Pointer DBActiveDecor::createOfKind(int decorId) {
    const auto row = first("WHERE decorid=?", decorId);
    return row ? row : missing();
}

DBActiveDecor::Pointer DBActiveDecor::createPutAway(int decorId) {
    const auto row = first("WHERE decorid=? AND c2=1", decorId);
    return row ? row : missing();
}

int DBActiveDecor::numberOfDecorid(int decorId) {
    return static_cast<int>(list("WHERE decorid=?", decorId).size());
}

DBActiveDecor::Pointer DBActiveDecor::boostDecorElementId(int element) {
    const auto row = firstWhere(list(), [=](const auto& piece) {
        return DBDecorInfo::create(piece.decorId)->boostElement == element;
    });
    return row ? row : missing();
}

DBActiveDecor::Pointer DBActiveDecor::createWithOldDatabase(int activeDecorId) {
    return create(activeDecorId, Database::of(&GameApplication::oldSaveDatabase));
}

DBActiveDecor::List DBActiveDecor::allOldActiveDecor() {
    return listIn(Database::of(&GameApplication::oldSaveDatabase));
}
