#include "support/DiskWaits.h"

#include <sys/syscall.h>
#include <unistd.h>

namespace {

thread_local int count;

} // namespace

int diskWaits() {
    return count;
}

// These two take the place of the system's functions, also for SQLite.
extern "C" __attribute__((visibility("default"))) int fsync(int file) {
    ++count;
    return static_cast<int>(syscall(SYS_fsync, file));
}

extern "C" __attribute__((visibility("default"))) int fdatasync(int file) {
    ++count;
    return static_cast<int>(syscall(SYS_fdatasync, file));
}
