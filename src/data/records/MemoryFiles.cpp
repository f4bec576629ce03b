#include "data/records/MemoryFiles.h"

#include "engine/system/Files.h"

#include <algorithm>
#include <cstring>
#include <sqlite3.h>
#include <string>

namespace {

// SQLite makes the room for it and runs no constructor.
struct MemoryFile : sqlite3_file {
    std::string* content;
};

std::string& contentOf(sqlite3_file* file) {
    return *static_cast<MemoryFile*>(file)->content;
}

int close(sqlite3_file* file) {
    delete &contentOf(file);
    return SQLITE_OK;
}

int read(sqlite3_file* file, void* to, int size, sqlite3_int64 start) {
    const std::string& content = contentOf(file);
    const auto there = std::clamp<sqlite3_int64>(std::ssize(content) - start, 0, size);
    std::memset(to, 0, size);
    if (there > 0)
        std::memcpy(to, content.data() + start, there);
    return there == size ? SQLITE_OK : SQLITE_IOERR_SHORT_READ;
}

int write(sqlite3_file* file, const void* from, int size, sqlite3_int64 start) {
    std::string& content = contentOf(file);
    content.resize(std::max<sqlite3_int64>(std::ssize(content), start + size));
    std::memcpy(content.data() + start, from, size);
    return SQLITE_OK;
}

int truncate(sqlite3_file* file, sqlite3_int64 size) {
    contentOf(file).resize(size);
    return SQLITE_OK;
}

int tellSize(sqlite3_file* file, sqlite3_int64* size) {
    *size = std::ssize(contentOf(file));
    return SQLITE_OK;
}

int tellNoLock(sqlite3_file*, int* isLocked) {
    *isLocked = 0;
    return SQLITE_OK;
}

int doNothing(sqlite3_file*, int) {
    return SQLITE_OK;
}

constexpr sqlite3_io_methods kMethods{
    .iVersion = 1,
    .xClose = close,
    .xRead = read,
    .xWrite = write,
    .xTruncate = truncate,
    .xSync = doNothing,
    .xFileSize = tellSize,
    .xLock = doNothing,
    .xUnlock = doNothing,
    .xCheckReservedLock = tellNoLock,
    .xFileControl = [](sqlite3_file*, int, void*) { return SQLITE_NOTFOUND; },
    .xSectorSize = [](sqlite3_file*) { return 0; },
    .xDeviceCharacteristics = [](sqlite3_file*) { return 0; },
};

// Temporary files have no name.
int open(sqlite3_vfs*, const char* name, sqlite3_file* file, int flags, int* flagsUsed) {
    const auto content = name ? Files::tryReadText(name) : "";
    const bool isNew = (flags & SQLITE_OPEN_CREATE) && (!name || Files::isMissing(name));
    file->pMethods = content || isNew ? &kMethods : nullptr;
    if (!file->pMethods)
        return SQLITE_CANTOPEN;
    static_cast<MemoryFile*>(file)->content = new std::string(content.value_or(""));
    if (flagsUsed)
        *flagsUsed = flags;
    return SQLITE_OK;
}

} // namespace

const char* MemoryFiles::vfs() {
    static sqlite3_vfs files = [] {
        sqlite3_vfs result = *sqlite3_vfs_find(nullptr); // for paths, time and chance
        result.zName = "memory files";
        result.szOsFile = sizeof(MemoryFile);
        result.xOpen = open;
        result.xDelete = [](sqlite3_vfs*, const char*, int) { return SQLITE_OK; };
        return result;
    }();
    static const int registered = sqlite3_vfs_register(&files, 0);
    return registered == SQLITE_OK ? files.zName : nullptr;
}
