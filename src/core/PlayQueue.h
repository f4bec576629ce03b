#pragma once

#include <functional>

// What comes from outside and touches the game's data: rewards of messages, taps on notifications, fetched
// settings. It waits until the main scene is open, then runs on the main thread, in order of arrival. Safe
// from any thread.
namespace PlayQueue {

void post(std::function<void()> task);
// The main scene is open from now on.
void open();

} // namespace PlayQueue
