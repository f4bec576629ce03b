#pragma once

#include "core/GameApplication.h"
#include "data/records/Database.h"

#include <atomic>
#include <cstdio>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// Each table has one record class, and each row that is read becomes one object of it. The class lists its
// columns once; reading, writing, defaults and the look-up in the content's tables are the same for all
// classes.
//
//     // DBMyBattle.h, shortened: one field for each column, `my_battleid` is myBattleId
//     class DBMyBattle : public Record<DBMyBattle>, public SpareTexts {
//     public:
//         int myBattleId = 0;
//         int battleId = 0;
//         int isClaim = 0;
//         static const Table<DBMyBattle>& table();
//     };
//
//     // DBMyBattle.cpp: the columns in the table's order, the key first
//     const Table<DBMyBattle>& DBMyBattle::table() {
//         using Row = DBMyBattle;
//         static const Table<Row> table(&GameApplication::saveDatabase, "my_battle",
//                                       {{"my_battleid", &Row::myBattleId},
//                                        {"battleid", &Row::battleId},
//                                        {"is_claim", &Row::isClaim},
//                                        Row::spares(1, 9)});
//         return table;
//     }
//
// In a table of the content, the columns behind the key may be given by their position, {4, &Row::enemies};
// those that nobody reads are then left out. A class may also have
//     void wasRead();            changes the row that was just read, a price in coins for example
//     bool isListed() const;     false keeps a row out of `all`
//     kPrinted                   what it tells standard output, see PrintedLines
// and queries of its own, each a line that calls `first`, `list`, `find` or `matching`.
//
// There are four kinds of "empty", and they differ: `create()` gives what the fields are initialised with, a
// key without a row gives numbers 0 and texts "0" unless the column says otherwise, a NULL in the file is an
// empty text, and what a look-up without a match returns is up to the class (`find` gives null, `missing()` a
// record as for a key without a row).

// The text columns, at most c1 to c9, with which most tables of the save end.
class SpareTexts {
public:
    std::string c1, c2, c3, c4, c5, c6, c7, c8, c9;

    struct Range {
        int first, last;
    };
    static constexpr Range spares(int first, int last) { return {first, last}; }
};

template <class T> struct Column {
    // `whenMissing` is the text of a record whose key has no row.
    Column(const char* name, std::string T::*field, const char* whenMissing = "0")
        : name(name), text(field), whenMissing(whenMissing) {}
    Column(const char* name, int T::*field) : name(name), number(field) {}
    Column(int position, std::string T::*field, const char* whenMissing = "0")
        : position(position), text(field), whenMissing(whenMissing) {}
    Column(int position, int T::*field) : position(position), number(field) {}
    Column(SpareTexts::Range range) : spares(range) {}

    const char* name = "";
    int position = -1; // -1: right after the previous column
    int T::*number = nullptr;
    std::string T::*text = nullptr;
    const char* whenMissing = "0";
    SpareTexts::Range spares{1, 0};
};

struct TableStatements {
    TableStatements(const std::string& table, const std::vector<std::string>& columns);

    std::string select, selectKeys, insert, insertWithKey, update, remove, removeAll;
};

template <class T> class Table {
public:
    // `order` is the end of the query that reads the whole table: "WHERE categoryid=2 ORDER BY level ASC".
    Table(std::shared_ptr<Database> GameApplication::*database, const char* name,
          std::vector<Column<T>> columns, const char* order = "")
        : database(database), columns(spread(std::move(columns))), statements(name, names()), order(order) {}

    std::shared_ptr<Database> GameApplication::*const database;
    const std::vector<Column<T>> columns;
    const TableStatements statements;
    const std::string order;

    int T::*key() const { return columns.front().number; }

private:
    static std::vector<Column<T>> spread(std::vector<Column<T>> listed) {
        std::vector<Column<T>> result;
        const auto add = [&](Column<T> column) {
            if (column.position < 0)
                column.position = result.empty() ? 0 : result.back().position + 1;
            result.push_back(column);
        };
        for (const Column<T>& column : listed) {
            if (column.number || column.text)
                add(column);
            if constexpr (std::is_base_of_v<SpareTexts, T>) {
                static constexpr std::pair<const char*, std::string SpareTexts::*> kSpares[] = {
                    {"c1", &SpareTexts::c1}, {"c2", &SpareTexts::c2}, {"c3", &SpareTexts::c3},
                    {"c4", &SpareTexts::c4}, {"c5", &SpareTexts::c5}, {"c6", &SpareTexts::c6},
                    {"c7", &SpareTexts::c7}, {"c8", &SpareTexts::c8}, {"c9", &SpareTexts::c9}};
                for (int i = column.spares.first; i <= column.spares.last; ++i)
                    add(Column<T>(kSpares[i - 1].first, kSpares[i - 1].second));
            }
        }
        return result;
    }

    std::vector<std::string> names() const {
        std::vector<std::string> result;
        for (const auto& column : columns)
            result.push_back(column.name);
        return result;
    }
};

// The records of decor and habitats write their failures to standard output, and these lines after a change.
struct PrintedLines {
    bool failures = false;
    const char* updated = nullptr;
    const char* deleted = nullptr;
};

template <class T> class Record {
public:
    using Pointer = std::shared_ptr<T>;
    using List = std::vector<Pointer>;
    static constexpr PrintedLines kPrinted{};

    // A new record, not in the file yet.
    static Pointer create() { return std::make_shared<T>(); }
    // The row of that key. Never null: without a row the record's key is 0.
    static Pointer create(int key, const std::shared_ptr<Database>& database = home()) {
        auto row = firstIn(database, "WHERE " + keyName() + "=?", key);
        return row ? row : missing();
    }
    // The row whose second column holds `id`, the key of what the row belongs to.
    static Pointer createFor(int id) {
        const auto row = first("WHERE " + std::string(T::table().columns[1].name) + "=?", id);
        return row ? row : missing();
    }
    // Like `createFor`, but a missing row is inserted: with `id`, and the values of `missing` in the other
    // columns.
    static Pointer createOrInsert(int id) {
        auto row = createFor(id);
        if ((*row).*T::table().key() == 0) {
            (*row).*T::table().columns[1].number = id;
            row->insertIntoDatabase();
        }
        return row;
    }
    static Pointer missing() {
        auto record = create();
        for (const auto& column : T::table().columns)
            if (column.number)
                (*record).*column.number = 0;
            else
                (*record).*column.text = column.whenMissing;
        return record;
    }

    // Inserts a new row. The record gets its key, or 0 if the insert fails.
    int insertIntoDatabase(const std::shared_ptr<Database>& database = home()) {
        Query query = ask(database, T::table().statements.insert);
        bindColumns(query);
        return self().*T::table().key() = query.run() ? query.lastInsertedKey() : 0;
    }
    // Writes a new row under the key that the record has already.
    bool insertIntoDatabaseWithPk(const std::shared_ptr<Database>& database = home()) {
        Query query = ask(database, T::table().statements.insertWithKey);
        query.bind(self().*T::table().key());
        bindColumns(query);
        return query.run();
    }
    // Writes the row of this record's key, at once or together with the open transaction.
    bool updateDatabase(const std::shared_ptr<Database>& database = home()) {
        Query query = ask(database, T::table().statements.update);
        bindColumns(query);
        const int key = self().*T::table().key();
        return told(query.bind(key).runOnRow(key), T::kPrinted.updated);
    }
    static bool deleteDatabase(int key, const std::shared_ptr<Database>& database = home()) {
        return told(ask(database, T::table().statements.remove).bind(key).run(), T::kPrinted.deleted);
    }
    static bool deleteAllDatabase(const std::shared_ptr<Database>& database = home()) {
        return ask(database, T::table().statements.removeAll).run();
    }

    // The row as one text, its values joined by ",".
    std::string csvOfMyValues() const {
        std::string result;
        for (const auto& column : T::table().columns) {
            const T& row = static_cast<const T&>(*this);
            result += (result.empty() ? "" : ",") +
                      (column.number ? std::to_string(row.*column.number) : row.*column.text);
        }
        return result;
    }

    // -- queries of the file; `condition` is what follows the table's name, with a ? for each value

    // The first row that fits, or null: first("WHERE day_id=?", dayId).
    template <class... Values> static Pointer first(const std::string& condition, const Values&... values) {
        return firstIn(home(), condition, values...);
    }
    template <class... Values>
    static Pointer firstIn(const std::shared_ptr<Database>& database, const std::string& condition,
                           const Values&... values) {
        Query query = ask(database, T::table().statements.select + condition);
        (query.bind(values), ...);
        return query.next() ? read(query) : nullptr;
    }
    template <class... Values> static List list(const std::string& condition = "", const Values&... values) {
        return listIn(home(), condition, values...);
    }
    template <class... Values>
    static List listIn(const std::shared_ptr<Database>& database, const std::string& condition = "",
                       const Values&... values) {
        List rows;
        Query query = ask(database, T::table().statements.select + condition);
        (query.bind(values), ...);
        while (query.next())
            rows.push_back(read(query));
        return rows;
    }
    // The keys of the rows that fit, in the order of the file.
    template <class... Values>
    static std::vector<int> keys(const std::string& condition = "", const Values&... values) {
        std::vector<int> result;
        Query query(home(), T::table().statements.selectKeys + condition);
        (query.bind(values), ...);
        while (query.next())
            result.push_back(query.intAt(0));
        return result;
    }

    // -- content: the whole table, read once and kept for the rest of the run

    // An empty table is read again by the next call. The rows are shared: change only copies of them.
    static const List& all() {
        static std::atomic<bool> isRead = false;
        static List rows;
        static const List none;
        if (isRead)
            return rows;
        const DatabaseLock together;
        if (isRead)
            return rows;
        List found = list(T::table().order);
        if constexpr (requires(const T& row) { row.isListed(); })
            std::erase_if(found, [](const Pointer& row) { return !row->isListed(); });
        if (found.empty())
            return none;
        rows = std::move(found);
        isRead = true;
        return rows;
    }
    // Copies, which the caller may change. `find` and `findIf` give the first row that fits, or null;
    // `matching` gives all of them.
    static Pointer find(int key) {
        return findIf([key](const T& row) { return row.*T::table().key() == key; });
    }
    template <class Test> static Pointer findIf(Test test) {
        for (const Pointer& row : all())
            if (test(*row))
                return std::make_shared<T>(*row);
        return nullptr;
    }
    template <class Test> static List matching(Test test) {
        List rows;
        for (const Pointer& row : all())
            if (test(*row))
                rows.push_back(std::make_shared<T>(*row));
        return rows;
    }

    static std::shared_ptr<Database> home() { return Database::of(T::table().database); }

protected:
    // All but the key.
    void bindColumns(Query& query) {
        const auto& columns = T::table().columns;
        for (auto column = columns.begin() + 1; column != columns.end(); ++column)
            if (column->number)
                query.bind(self().*column->number);
            else
                query.bind(self().*column->text);
    }

private:
    T& self() { return static_cast<T&>(*this); }
    static std::string keyName() { return T::table().columns.front().name; }

    static Query ask(const std::shared_ptr<Database>& database, const std::string& sql) {
        return Query(database, sql, T::kPrinted.failures);
    }
    static bool told(bool isDone, const char* printedLine) {
        if (isDone && printedLine)
            std::fputs(printedLine, stdout);
        return isDone;
    }

    static Pointer read(const Query& query) {
        auto record = create();
        for (const auto& column : T::table().columns)
            if (column.number)
                (*record).*column.number = query.intAt(column.position);
            else
                (*record).*column.text = query.textAt(column.position);
        if constexpr (requires { record->wasRead(); })
            record->wasRead();
        return record;
    }
};
