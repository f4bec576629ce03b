#pragma once

#include <functional>

// Runs what comes from outside and touches the game's data: rewards from messages, taps on notifications,
// fetched settings. Every task waits until the main scene is open, then runs on the main thread, in order of
// arrival. Safe from any thread.
namespace PlayQueue {

void post(std::function<void()> task);
// Must be called when the main scene has opened: from then on no task waits.
void open();

} // namespace PlayQueue
