#pragma once

#include <functional>

// Writes a won battle beside the main thread, while the result shows. The update changes campaign maps and
// daily tasks, so `MapData` and `DailyTaskData` call `finish` first, and their callers need not know of it.
//
// The update runs under the lock of the databases: on the worker, or on the thread of a `finish` that comes
// first. So a thread that holds this lock never has to wait for the worker.
namespace WinUpdate {

// From the main thread. If no worker can be started, `update` runs at once.
void start(std::function<void()> update);
// Returns when no update is left to do. A call from inside an update returns at once.
void finish();

} // namespace WinUpdate
