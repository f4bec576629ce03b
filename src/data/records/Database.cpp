#include "data/records/Database.h"

#include "core/GameApplication.h"
#include "engine/system/Log.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <mutex>
#include <sqlite3.h>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

namespace {

// One for all files: a thread that reads content while it changes the save can't meet another one that does
// so the other way round.
std::recursive_mutex mutex;

// Of this thread, over all files.
thread_local int openScopes = 0;
thread_local std::vector<std::function<void()>> waiting;

Database::Failure failureOf(int code) {
    switch (code & 0xff) {
    case SQLITE_OK:
        return Database::Failure::None;
    case SQLITE_BUSY:
    case SQLITE_LOCKED:
        return Database::Failure::Locked;
    case SQLITE_NOTADB:
    case SQLITE_CORRUPT:
        return Database::Failure::Broken;
    default:
        return Database::Failure::Unreadable;
    }
}

// SQLite would write a long log back within the change that made it long, and wait for the disk: a lost frame
// on the main thread. So a thread of its own does it, over a connection of its own.
constexpr int kLongLogPages = 1000;
std::atomic<bool> isWritingBack = false;

void writeBackAside(const std::string& path) {
    sqlite3* handle = nullptr;
    int logged = 0, written = 0;
    // A connection knows of the log once it has read something.
    if (sqlite3_open_v2(path.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK &&
        sqlite3_exec(handle, "PRAGMA schema_version", nullptr, nullptr, nullptr) == SQLITE_OK)
        do {
            // The log begins anew only when nothing has been added meanwhile, and changes come in bursts.
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
        } while (sqlite3_wal_checkpoint_v2(handle, nullptr, SQLITE_CHECKPOINT_PASSIVE, &logged, &written) ==
                     SQLITE_OK &&
                 written < logged);
    sqlite3_close(handle);
    isWritingBack = false;
}

int afterCommit(void*, sqlite3* handle, const char*, int logPages) {
    if (logPages < kLongLogPages || isWritingBack.exchange(true))
        return SQLITE_OK;
    try {
        std::thread(writeBackAside, std::string(sqlite3_db_filename(handle, "main"))).detach();
    } catch (const std::system_error&) {
        isWritingBack = false; // the next commit tries again
    }
    return SQLITE_OK;
}

} // namespace

std::shared_ptr<Database> Database::open(const std::string& path, Access access, Failure* failure) {
    constexpr int kPatienceMs = 2000; // with another program that has the file open
    sqlite3* handle = nullptr;
    const int flags = access == Access::ReadOnly ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE;
    int code = sqlite3_open_v2(path.c_str(), &handle, flags, nullptr);
    Failure reason = failureOf(code);
    if (code == SQLITE_OK) {
        sqlite3_busy_timeout(handle, kPatienceMs);
        // Opening reads nothing yet; this does.
        code = sqlite3_exec(handle, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr);
        if (code == SQLITE_OK && access == Access::ReadWrite)
            code = sqlite3_exec(handle, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL", nullptr,
                                nullptr, nullptr);
        if (access == Access::ReadWrite)
            sqlite3_wal_hook(handle, afterCommit, nullptr);
        reason = failureOf(code);
        if (access == Access::ReadWrite && sqlite3_db_readonly(handle, "main") == 1)
            reason = Failure::Unreadable;
    }
    if (failure)
        *failure = reason;
    if (reason == Failure::None)
        return std::shared_ptr<Database>(new Database(handle, path));
    // Closing would else play a log that lies beside the file into it, and delete the log.
    if (handle)
        sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    sqlite3_close(handle);
    return nullptr;
}

std::shared_ptr<Database> Database::of(std::shared_ptr<Database> GameApplication::*database) {
    const auto* application = GameApplication::sharedApplication();
    return application ? application->*database : nullptr;
}

Database::Database(sqlite3* handle, const std::string& path)
    : handle(handle), name(path.substr(path.rfind('/') + 1)) {}

Database::~Database() {
    sqlite3_close(handle);
}

bool Database::hasTable(const std::string& table) {
    const DatabaseLock lock;
    return sqlite3_table_column_metadata(handle, nullptr, table.c_str(), nullptr, nullptr, nullptr, nullptr,
                                         nullptr, nullptr) == SQLITE_OK;
}

bool Database::attempt(const std::string& sql) {
    const DatabaseLock lock;
    return sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
}

void Database::writeBack() {
    const DatabaseLock lock;
    sqlite3_wal_checkpoint_v2(handle, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
}

DatabaseLock::DatabaseLock() {
    mutex.lock();
}
DatabaseLock::~DatabaseLock() {
    mutex.unlock();
}

Query::Query(std::shared_ptr<Database> where, const std::string& sql, bool printsFailures)
    : database(std::move(where)), printsFailures(printsFailures) {
    if (database && sqlite3_prepare_v2(database->handle, sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        report();
}

Query::~Query() {
    sqlite3_finalize(statement);
}

Query& Query::bind(int value) {
    if (statement)
        sqlite3_bind_int(statement, ++parameters, value);
    return *this;
}

Query& Query::bind(const std::string& value) {
    if (statement)
        sqlite3_bind_text(statement, ++parameters, value.c_str(), -1, SQLITE_TRANSIENT);
    return *this;
}

bool Query::next() {
    const int code = statement ? sqlite3_step(statement) : SQLITE_DONE;
    if (code != SQLITE_ROW && code != SQLITE_DONE)
        report();
    return code == SQLITE_ROW;
}

int Query::intAt(int column) const {
    return sqlite3_column_int(statement, column);
}

double Query::realAt(int column) const {
    return sqlite3_column_double(statement, column);
}

std::string Query::textAt(int column) const {
    const auto* text = sqlite3_column_text(statement, column);
    return text ? reinterpret_cast<const char*>(text) : "";
}

bool Query::run() {
    if (!database || database->transactionFailed)
        return false;
    const bool isDone = statement && sqlite3_step(statement) == SQLITE_DONE;
    if (statement && !isDone)
        report();
    // What belongs together is given up as a whole.
    database->transactionFailed = !isDone && database->openTransactions > 0;
    return isDone;
}

int Query::lastInsertedKey() const {
    return static_cast<int>(sqlite3_last_insert_rowid(database->handle));
}

// A file that has gone bad would else fill the log with a line for each change.
void Query::report() {
    Log::once("Database " + database->name + ": " + sqlite3_errmsg(database->handle));
    if (printsFailures)
        std::printf("Error: failed to %s with message '%s'.\n",
                    statement ? "insert into the database" : "prepare statement",
                    sqlite3_errmsg(database->handle));
}

Transaction::Transaction() : Transaction(Database::of(&GameApplication::saveDatabase)) {}

Transaction::Transaction(std::shared_ptr<Database> where) : lock(std::in_place), database(std::move(where)) {
    ++openScopes;
    if (database && database->openTransactions++ == 0)
        database->transactionFailed = !database->attempt("BEGIN IMMEDIATE");
}

Transaction::~Transaction() {
    commit();
}

bool Transaction::commit() {
    if (!std::exchange(isOpen, false))
        return true;
    bool isWritten = database && !database->transactionFailed;
    if (database && --database->openTransactions == 0) {
        isWritten = isWritten && database->attempt("COMMIT");
        if (!isWritten) {
            Log::once("Database " + database->name + ": a set of changes was not written");
            // SQLite itself may have done it already.
            if (!sqlite3_get_autocommit(database->handle))
                database->attempt("ROLLBACK");
        }
        database->transactionFailed = false;
    }
    lock.reset();
    if (--openScopes == 0)
        for (const auto& action : std::exchange(waiting, {}))
            action();
    return isWritten;
}

void Transaction::whenDone(std::function<void()> action) {
    if (openScopes > 0)
        waiting.push_back(std::move(action));
    else
        action();
}
