#pragma once

#include <memory>

class Database;

// How hard one element hits another. Each direction is a row of its own; without a row the factor is 1. Rows
// are found by the pair of elements and never written, so the class needs nothing of Record.
class DBElementFactor {
public:
    int eleId = 0;
    int elementId1 = 0; // the attacker's
    int elementId2 = 0; // the defender's
    double factor = 1;

    static std::shared_ptr<DBElementFactor> create(int elementId1, int elementId2,
                                                   const std::shared_ptr<Database>& content);
};
