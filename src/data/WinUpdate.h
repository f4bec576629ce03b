#pragma once

#include <functional>

// The writing of a won battle, which runs beside the main thread while the result shows. It changes campaign
// maps and daily tasks, so `MapData` and `DailyTaskData` call `finish` first, and their callers need not know
// of it.
//
// The update runs under the lock of the databases, on whichever thread gets there first. Whoever needs it
// done while the worker has not begun does it himself, and so nobody who holds that lock waits for the
// worker.
namespace WinUpdate {

// From the main thread. If no worker can be started, `update` runs at once.
void start(std::function<void()> update);
// Returns when no update is left to do; inside an update at once.
void finish();

} // namespace WinUpdate
