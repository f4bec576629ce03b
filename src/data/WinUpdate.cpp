#include "data/WinUpdate.h"

#include "data/records/Database.h"

#include <system_error>
#include <thread>
#include <utility>

namespace {

// Guarded by `DatabaseLock`. Never destroyed: a worker thread may still read it while the process ends.
std::function<void()>& pending = *new std::function<void()>;

} // namespace

void WinUpdate::start(std::function<void()> update) {
    {
        const DatabaseLock lock;
        finish();
        pending = std::move(update);
    }
    try {
        std::thread(finish).detach();
    } catch (const std::system_error&) {
        finish();
    }
}

void WinUpdate::finish() {
    const DatabaseLock lock;
    if (const auto update = std::exchange(pending, nullptr))
        update();
}
