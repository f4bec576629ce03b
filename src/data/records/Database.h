#pragma once

#include "engine/system/Settings.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class GameApplication;
struct sqlite3;
struct sqlite3_stmt;

// One open SQLite file. Records read and write it; anything else takes a Query. Any thread may use it: a
// Query or a Transaction holds the lock of the databases for as long as it lives, so an insert and the
// reading of its new key, or all rows of a transaction, are one step for everyone else.
//
// A file may refuse a change, because the disk is full or another program has locked the file. No caller has
// to think of that: the database then falls behind. It goes on with a copy in memory, which all queries
// see, and remembers what the file lacks. Each further change tries to bring all of that into the file in one
// transaction. Until this succeeds, the settings are not flushed either, so that none of them says "paid" for
// a change that a kill would lose.
//
// Nor does a caller have to think of a disk error while save or content is read. The caller gets no rows, as
// if there were none, and may write new ones: so `stopSaving` is called on the save before the query returns.
class Database {
public:
    // `Unlocked` reads a file and the log beside it even where nothing can be written. Copy the content at
    // once: other programs may still change the file.
    enum class Access { ReadOnly, ReadWrite, Unlocked };
    enum class Failure { None, Locked, Broken, Unreadable };

    // Null when the file does not open; never creates a file. Changes go to a log beside the file: there they
    // survive a killed process, and the game need not wait for the disk.
    static std::shared_ptr<Database> open(const std::string& path, Access access, Failure* failure = nullptr);
    // One of the application's databases, &GameApplication::saveDatabase for example.
    static std::shared_ptr<Database> of(std::shared_ptr<Database> GameApplication::*database);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    bool hasTable(const std::string& table);
    // False when a page of the table is damaged or can't be read.
    bool isSound(const std::string& table);
    // Whether the disk has answered this connection with an error.
    bool hasDiskFailed() const;
    // Runs statements without parameters, and keeps them when the file refuses them. False when they can't
    // work.
    bool change(const std::string& sql);
    // Like `change`, but on the file itself: what the file refuses is neither kept nor logged.
    bool attempt(const std::string& sql);
    // Brings the log back into the file, which is then complete by itself.
    void writeBack();
    // Begins a new log and waits for the disk. Call it after `writeBack`: otherwise the first change during
    // play has to wait.
    void beginLog();

    // Until this is called, a change waits for a file that another program has locked. In play that would
    // cost frames.
    void stopWaitingForLocks();
    bool isBehind() const { return copy; }
    // For the rest of the run: changes work, but neither they nor the settings reach a file. If the file
    // can't be read now, the run goes on without its tables.
    void stopSaving();

    // The file's connection, for tests and benchmarks.
    sqlite3* connection() const { return file; }

private:
    struct Change {
        std::string sql;
        std::string row; // names the row if the change sets all of it: of such changes only the last counts
    };

    Database(sqlite3* file, const std::string& path);

    sqlite3* handle() const { return copy ? copy : file; }
    bool write(const Change& change, sqlite3_stmt* prepared);
    void begin();
    bool end();
    bool fallBehind();
    void finishChanges();
    void catchUp();
    static int replay(sqlite3* target, const std::vector<Change>& changes);

    friend class Query;
    friend class Transaction;
    sqlite3* file;
    sqlite3* copy = nullptr;
    std::string name, refusal;         // for log lines
    std::vector<Change> ofTransaction; // in the open transaction
    std::vector<Change> unwritten;     // what the copy has and the file lacks
    std::optional<Settings::Hold> settingsHold;
    int lastInsertedKey = 0;
    int openTransactions = 0;
    bool transactionFailed = false;
};

// While this lock lives, no other thread can use the databases.
class DatabaseLock {
public:
    DatabaseLock();
    ~DatabaseLock();
    DatabaseLock(const DatabaseLock&) = delete;
    DatabaseLock& operator=(const DatabaseLock&) = delete;
};

// One statement: bind the parameters in order, then step through the rows or `run` it. On a null database, or
// when SQLite does not take the statement, there are no rows and `run` is false. The log gets one line for
// each reason that SQLite gives; with `printsFailures` standard output gets a line for every failure.
class Query {
public:
    Query(std::shared_ptr<Database> database, const std::string& sql, bool printsFailures = false);
    ~Query();
    Query(const Query&) = delete;
    Query& operator=(const Query&) = delete;

    Query& bind(int value);
    Query& bind(const std::string& value);

    bool next();
    int intAt(int column) const; // cut to 32 bits
    double realAt(int column) const;
    std::string textAt(int column) const; // empty for NULL

    // True once a writing statement has done its work.
    bool run();
    // Like `run`, for an update that sets all columns of the row with this key.
    bool runOnRow(int key);
    int lastInsertedKey() const;

private:
    bool run(const std::string& row);
    void giveUpReading(sqlite3* handle);
    void report(const std::string& reason);

    const DatabaseLock lock;
    std::shared_ptr<Database> database;
    const bool printsFailures;
    sqlite3_stmt* statement = nullptr;
    int parameters = 0;
};

// Joins all changes of its scope: they reach the file together, or not at all. Scopes nest, and the outermost
// one commits; news to listeners waits for that.
//
//     Transaction together;
//     creature->insertIntoDatabase();
//     fighter->insertIntoDatabase();
class Transaction {
public:
    Transaction(); // on the save
    explicit Transaction(std::shared_ptr<Database> database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    // Ends the scope now. False when the changes can't work, for example because a table is missing: then all
    // changes since the start of the outermost scope are dropped.
    bool commit();

    // Runs `action` once this thread has no open transaction: at once, or after the outermost commit.
    static void whenDone(std::function<void()> action);

private:
    std::optional<DatabaseLock> lock;
    std::shared_ptr<Database> database;
    bool isOpen = true;
};
