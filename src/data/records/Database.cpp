#include "data/records/Database.h"

#include "core/GameApplication.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <mutex>
#include <sqlite3.h>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

namespace {

// One lock for all files, so that a thread that reads content while it changes the save can't deadlock with
// one that does the reverse.
std::recursive_mutex mutex;

// This thread's open transactions, in all files, and the actions that wait until none is open.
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

// SQLite reports some failed reads as damage. But it keeps the system's last error with the file and its log.
bool hasSystemError(sqlite3* handle) {
    int ofFile = 0, ofLog = 0;
    sqlite3_file* log = nullptr;
    sqlite3_file_control(handle, "main", SQLITE_FCNTL_LAST_ERRNO, &ofFile);
    sqlite3_file_control(handle, "main", SQLITE_FCNTL_JOURNAL_POINTER, &log);
    if (log && log->pMethods)
        log->pMethods->xFileControl(log, SQLITE_FCNTL_LAST_ERRNO, &ofLog);
    return ofFile != 0 || ofLog != 0;
}

// SQLite would write a long log back within the change that made it long, and wait for the disk: a lost frame
// on the main thread. So a separate thread writes the log back, over a separate connection. The change that
// begins the next log still waits once. A large mine takes twenty minutes to fill the 40 MB of a long log,
// and each pause of the game empties the log.
constexpr int kLongLogPages = 10'000;
std::atomic<bool> isWritingBack = false;

void writeBackAside(const std::string& path) {
    // Lets a burst of changes pass: the log begins anew only if none comes during the write-back. It is tried
    // only once, since a pause waits for this thread, and another program may read the file for hours. The
    // next change tries again.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    sqlite3* handle = nullptr;
    // A connection knows of the log once it has read something.
    if (sqlite3_open_v2(path.c_str(), &handle, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK &&
        sqlite3_exec(handle, "PRAGMA schema_version", nullptr, nullptr, nullptr) == SQLITE_OK)
        sqlite3_wal_checkpoint_v2(handle, nullptr, SQLITE_CHECKPOINT_PASSIVE, nullptr, nullptr);
    sqlite3_close(handle);
    isWritingBack = false;
    isWritingBack.notify_all();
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

int execute(sqlite3* handle, const std::string& sql) {
    return sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr);
}

// SQLite itself may have rolled back already.
void rollBack(sqlite3* handle) {
    if (!sqlite3_get_autocommit(handle))
        execute(handle, "ROLLBACK");
}

// Null when the file can't be read.
sqlite3* copyIntoMemory(sqlite3* file) {
    sqlite3* copy = nullptr;
    sqlite3_open(":memory:", &copy);
    sqlite3_backup* const copying = sqlite3_backup_init(copy, "main", file, "main");
    const bool isWhole = copying && sqlite3_backup_step(copying, -1) == SQLITE_DONE;
    sqlite3_backup_finish(copying);
    if (!isWhole) {
        sqlite3_close(copy);
        return nullptr;
    }
    // The game makes no triggers, and one that was put into the file may be what refuses the changes.
    sqlite3_db_config(copy, SQLITE_DBCONFIG_ENABLE_TRIGGER, 0, nullptr);
    return copy;
}

} // namespace

std::shared_ptr<Database> Database::open(const std::string& path, Access access, Failure* failure) {
    constexpr int kPatienceMs = 2000; // with another program that has the file open
    sqlite3* handle = nullptr;
    const int flags = access == Access::ReadWrite ? SQLITE_OPEN_READWRITE : SQLITE_OPEN_READONLY;
    int code =
        sqlite3_open_v2(path.c_str(), &handle, flags, access == Access::Unlocked ? "unix-none" : nullptr);
    Failure reason = failureOf(code);
    if (code == SQLITE_OK) {
        sqlite3_busy_timeout(handle, kPatienceMs);
        if (access == Access::Unlocked) {
            execute(handle, "PRAGMA locking_mode=EXCLUSIVE"); // else SQLite makes a file to share the log
            sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        }
        // Opening reads nothing yet; this does.
        code = sqlite3_exec(handle, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr);
        if (code == SQLITE_OK && access == Access::ReadWrite)
            code = sqlite3_exec(handle, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL", nullptr,
                                nullptr, nullptr);
        if (access == Access::ReadWrite)
            sqlite3_wal_hook(handle, afterCommit, nullptr);
        reason = failureOf(code);
        if (reason == Failure::Broken && hasSystemError(handle))
            reason = Failure::Unreadable;
        if (access == Access::ReadWrite && sqlite3_db_readonly(handle, "main") == 1)
            reason = Failure::Unreadable;
    }
    if (failure)
        *failure = reason;
    if (reason == Failure::None)
        return std::shared_ptr<Database>(new Database(handle, path));
    // By default, closing would write the log back into the file, and delete the log.
    if (handle)
        sqlite3_db_config(handle, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    sqlite3_close(handle);
    return nullptr;
}

std::shared_ptr<Database> Database::of(std::shared_ptr<Database> GameApplication::*database) {
    const auto* application = GameApplication::sharedApplication();
    return application ? application->*database : nullptr;
}

Database::Database(sqlite3* file, const std::string& path)
    : file(file), name(path.substr(path.rfind('/') + 1)) {}

Database::~Database() {
    sqlite3_close(copy);
    sqlite3_close(file);
}

bool Database::hasTable(const std::string& table) {
    const DatabaseLock lock;
    return sqlite3_table_column_metadata(handle(), nullptr, table.c_str(), nullptr, nullptr, nullptr, nullptr,
                                         nullptr, nullptr) == SQLITE_OK;
}

bool Database::isSound(const std::string& table) {
    const DatabaseLock lock;
    const auto stopUnlessOk = [](void*, int, char** row, char**) { return std::strcmp(row[0], "ok"); };
    const std::string check = "PRAGMA quick_check(" + table + ")";
    const int code = sqlite3_exec(handle(), check.c_str(), stopUnlessOk, nullptr, nullptr);
    return code != SQLITE_ABORT && failureOf(code) != Failure::Broken;
}

bool Database::hasDiskFailed() const {
    const DatabaseLock lock;
    return file && hasSystemError(file);
}

bool Database::change(const std::string& sql) {
    const DatabaseLock lock;
    return write({sql}, nullptr);
}

bool Database::attempt(const std::string& sql) {
    const DatabaseLock lock;
    return execute(file ? file : copy, sql) == SQLITE_OK;
}

void Database::writeBack() {
    const DatabaseLock lock;
    catchUp();
    isWritingBack.wait(true); // SQLite lets only one connection write back at a time
    if (file)
        sqlite3_wal_checkpoint_v2(file, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
}

void Database::beginLog() {
    attempt("PRAGMA user_version=0"); // nobody reads it
}

void Database::stopWaitingForLocks() {
    const DatabaseLock lock;
    if (file)
        sqlite3_busy_timeout(file, 0);
}

void Database::stopSaving() {
    const DatabaseLock lock;
    if (!copy) {
        rollBack(file);
        if (!(copy = copyIntoMemory(file)))
            sqlite3_open(":memory:", &copy);
        settingsHold.emplace();
        if (openTransactions > 0 && replay(copy, ofTransaction) != SQLITE_OK)
            transactionFailed = true;
    }
    sqlite3_close_v2(std::exchange(file, nullptr));
    unwritten.clear();
}

// -- changes, and a file that refuses them

bool Database::write(const Change& change, sqlite3_stmt* prepared) {
    if (transactionFailed)
        return false;
    const auto run = [&] {
        return prepared && sqlite3_db_handle(prepared) == handle()
                   ? sqlite3_step(prepared) == SQLITE_DONE
                   : execute(handle(), change.sql) == SQLITE_OK;
    };
    const bool isDone = run() || (fallBehind() && run());
    if (isDone) {
        lastInsertedKey = static_cast<int>(sqlite3_last_insert_rowid(handle()));
        ofTransaction.push_back(change);
    } else {
        refusal = sqlite3_errmsg(handle());
    }
    if (openTransactions > 0)
        transactionFailed = !isDone; // what belongs together is given up as a whole
    else
        finishChanges();
    return isDone;
}

void Database::begin() {
    transactionFailed = execute(handle(), "BEGIN IMMEDIATE") != SQLITE_OK && !fallBehind();
}

// Called while `openTransactions` still counts the one that ends.
bool Database::end() {
    const auto commit = [this] { return execute(handle(), "COMMIT") == SQLITE_OK; };
    if (!std::exchange(transactionFailed, false) && (commit() || (fallBehind() && commit())))
        return true;
    Log::once("Database " + name + ": a set of changes was not written");
    rollBack(handle());
    ofTransaction.clear();
    return false;
}

// Moves the open transaction, if any, from the file to a new copy. False when that is impossible.
bool Database::fallBehind() {
    if (copy || sqlite3_db_readonly(file, "main") == 1)
        return false;
    refusal = sqlite3_errmsg(file);
    rollBack(file);
    if (!(copy = copyIntoMemory(file)))
        return false;
    settingsHold.emplace();
    return openTransactions == 0 || replay(copy, ofTransaction) == SQLITE_OK;
}

// Called when a change or a transaction is complete. While the file is behind, the changes join `unwritten`,
// which stays short however long the mine works on: of the updates of one row only the last counts.
void Database::finishChanges() {
    if (copy && file)
        for (Change& change : ofTransaction) {
            const auto earlier = std::find_if(unwritten.rbegin(), unwritten.rend(), [&](const Change& other) {
                return other.row.empty() || other.row == change.row;
            });
            if (earlier != unwritten.rend() && !earlier->row.empty())
                unwritten.erase(std::next(earlier).base());
            unwritten.push_back(std::move(change));
        }
    ofTransaction.clear();
    catchUp();
}

void Database::catchUp() {
    if (!copy || !file || openTransactions > 0)
        return;
    const auto writeAll = [this] {
        int code = replay(file, unwritten);
        if (code == SQLITE_OK)
            code = execute(file, "COMMIT");
        rollBack(file);
        return code;
    };
    const auto emptyLog = [this] {
        return sqlite3_wal_checkpoint_v2(file, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
    };
    int code = writeAll();
    // On a full disk, only emptying the log can make room.
    if ((code == SQLITE_FULL || code == SQLITE_IOERR) && emptyLog() == SQLITE_OK)
        code = writeAll();
    if (code != SQLITE_OK)
        return Log::once("Database " + name + ": " + refusal + "; changes wait until the file takes them");

    unwritten.clear();
    sqlite3_close_v2(std::exchange(copy, nullptr));
    // The settings must not reach the disk before the changes that they tell of.
    emptyLog();
    settingsHold.reset();
    Settings::flush();
}

// Leaves the transaction open.
int Database::replay(sqlite3* target, const std::vector<Change>& changes) {
    int code = execute(target, "BEGIN IMMEDIATE");
    for (auto change = changes.begin(); code == SQLITE_OK && change != changes.end(); ++change)
        code = execute(target, change->sql);
    return code;
}

DatabaseLock::DatabaseLock() {
    mutex.lock();
}
DatabaseLock::~DatabaseLock() {
    mutex.unlock();
}

Query::Query(std::shared_ptr<Database> where, const std::string& sql, bool printsFailures)
    : database(std::move(where)), printsFailures(printsFailures) {
    if (database && sqlite3_prepare_v2(database->handle(), sql.c_str(), -1, &statement, nullptr) != SQLITE_OK)
        giveUpReading(database->handle());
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
        giveUpReading(sqlite3_db_handle(statement));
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
    return run("");
}

bool Query::runOnRow(int key) {
    return run(statement ? sqlite3_sql(statement) + std::to_string(key) : "");
}

bool Query::run(const std::string& row) {
    if (!database || database->transactionFailed)
        return false;
    const std::unique_ptr<char, void (*)(void*)> sql(sqlite3_expanded_sql(statement), sqlite3_free);
    if (!sql) {
        database->transactionFailed = database->openTransactions > 0;
        return false;
    }
    const bool isDone = database->write({sql.get(), row}, statement);
    if (!isDone)
        report(database->refusal);
    return isDone;
}

int Query::lastInsertedKey() const {
    return database->lastInsertedKey;
}

void Query::giveUpReading(sqlite3* handle) {
    report(sqlite3_errmsg(handle));
    const auto save = Database::of(&GameApplication::saveDatabase);
    const bool isOnlyLooks = database == Database::of(&GameApplication::jointsDatabase);
    if (!save || isOnlyLooks || !database->hasDiskFailed())
        return;
    Log::once("Can't read " + database->name + ": nothing more of this session will be saved");
    save->stopSaving();
}

// Logs each reason once: a file that has gone bad would fill the log with a line for each change.
void Query::report(const std::string& reason) {
    Log::once("Database " + database->name + ": " + reason);
    if (printsFailures)
        std::printf("Error: failed to %s with message '%s'.\n",
                    statement ? "insert into the database" : "prepare statement", reason.c_str());
}

Transaction::Transaction() : Transaction(Database::of(&GameApplication::saveDatabase)) {}

Transaction::Transaction(std::shared_ptr<Database> where) : lock(std::in_place), database(std::move(where)) {
    ++openScopes;
    if (database && database->openTransactions++ == 0)
        database->begin();
}

Transaction::~Transaction() {
    commit();
}

bool Transaction::commit() {
    if (!std::exchange(isOpen, false))
        return true;
    bool isWritten = database && !database->transactionFailed;
    if (database && database->openTransactions == 1)
        isWritten = database->end();
    if (database && --database->openTransactions == 0)
        database->finishChanges();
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
