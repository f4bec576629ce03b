#pragma once

#include <functional>

// Writes a won battle on a worker thread, while the result shows. The update changes campaign maps and
// daily tasks. `MapData` and `DailyTaskData` call `finish` before they read these, so their callers need not
// call it.
//
// The worker runs the update under `DatabaseLock`. If it has not got this lock yet, `finish` runs the update
// itself, so `finish` may also be called under the lock.
namespace WinUpdate {

// If no worker can be started, `update` runs at once.
void start(std::function<void()> update);
// Returns when no update is left to do. A call from inside an update returns at once.
void finish();

} // namespace WinUpdate
