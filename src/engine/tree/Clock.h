#pragma once

#include <cstdint>

// The wall clock, read anew at each call. Safe from any thread.
namespace Clock {

// Whole seconds since the epoch.
std::int32_t now();

// From now on the clock stands at `seconds` until it is moved again; for tests and scripted runs.
void fix(std::int32_t seconds);
void advance(std::int32_t seconds);
// Back to the real time.
void release();

} // namespace Clock
