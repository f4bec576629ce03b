#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

class GameApplication;
struct sqlite3;
struct sqlite3_stmt;

// One open SQLite file. The records reach it; who needs a question of its own uses a Query. Any thread may
// use it: a Query or a Transaction holds the lock of the databases for as long as it lives, so an insert and
// the reading of its new key, or all rows of a transaction, are one step for everyone else.
class Database {
public:
    enum class Access { ReadOnly, ReadWrite };
    enum class Failure { None, Locked, Broken, Unreadable };

    // Null when the file does not open; never creates one. Writing goes to a log beside the file, which is
    // safe against a killed process without waiting for the disk.
    static std::shared_ptr<Database> open(const std::string& path, Access access, Failure* failure = nullptr);
    // One of the application's, &GameApplication::saveDatabase for example.
    static std::shared_ptr<Database> of(std::shared_ptr<Database> GameApplication::*database);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    bool hasTable(const std::string& table);
    // Runs one statement. False, and no word about it, when SQLite refuses.
    bool attempt(const std::string& sql);
    // Brings the log back into the file, so that it is complete by itself.
    void writeBack();

    // The connection itself, for the benchmark's and the tests' counters.
    sqlite3* connection() const { return handle; }

private:
    Database(sqlite3* handle, const std::string& path);

    friend class Query;
    friend class Transaction;
    sqlite3* handle;
    std::string name; // for the log
    int openTransactions = 0;
    bool transactionFailed = false;
};

// Keeps all databases to this thread for as long as it lives.
class DatabaseLock {
public:
    DatabaseLock();
    ~DatabaseLock();
    DatabaseLock(const DatabaseLock&) = delete;
    DatabaseLock& operator=(const DatabaseLock&) = delete;
};

// One statement on its way: bind the parameters in order, then step through the rows or `run` it. On a null
// database, or when SQLite does not take the statement, there are no rows and `run` is false, with one log
// line for each kind of failure; with `printsFailures` standard output gets a line for each one too.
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
    int lastInsertedKey() const;

private:
    void report();

    const DatabaseLock lock;
    std::shared_ptr<Database> database;
    const bool printsFailures;
    sqlite3_stmt* statement = nullptr;
    int parameters = 0;
};

// Makes all changes of its scope one: they reach the file together, or not at all. Scopes nest, the outermost
// commits. News to listeners wait for that.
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

    // Ends the scope now. True when everything since the outermost scope began has been written; inside
    // another scope, when everything went well so far.
    bool commit();

    // Runs `action` once this thread has no open transaction: at once, or after the outermost commit.
    static void whenDone(std::function<void()> action);

private:
    std::optional<DatabaseLock> lock;
    std::shared_ptr<Database> database;
    bool isOpen = true;
};
