#include "data/records/Record.h"

TableStatements::TableStatements(const std::string& table, const std::vector<std::string>& columns) {
    const std::string& key = columns.front();
    std::string names, marks, changes;
    for (auto column = columns.begin() + 1; column != columns.end(); ++column) {
        const char* comma = names.empty() ? "" : ",";
        names += comma + *column;
        marks += comma + std::string("?");
        changes += comma + *column + "=?";
    }
    select = "SELECT * FROM " + table + " ";
    selectKeys = "SELECT " + key + " FROM " + table + " ";
    insert = "INSERT INTO " + table + " (" + names + ") VALUES(" + marks + ")";
    insertWithKey = "INSERT INTO " + table + " (" + key + "," + names + ") VALUES(?," + marks + ")";
    update = "UPDATE " + table + " SET " + changes + " WHERE " + key + "=?";
    remove = "DELETE FROM " + table + " WHERE " + key + "=?";
    removeAll = "DELETE FROM " + table;
}
