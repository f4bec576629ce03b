#pragma once

#include <functional>

// Writes a won battle on a worker thread, while the result shows. The update changes campaign maps and
// daily tasks. `MapData` and `DailyTaskData` call `finish` before they read these, so their callers need not
// call it.
//
// The update runs under the lock of the databases, on the worker or on another thread that calls `finish`
// earlier. So a thread that holds this lock never has to wait for the worker.
namespace WinUpdate {

// If no worker can be started, `update` runs at once.
void start(std::function<void()> update);
// Returns when no update is left to do. A call from inside an update returns at once.
void finish();

} // namespace WinUpdate
