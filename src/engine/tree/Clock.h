#pragma once

#include <cstdint>

// The wall clock, read anew at each call. Safe from any thread.
namespace Clock {

// Whole seconds since the epoch, in 32 bits like the stored times. The difference of two times may need 64.
std::int32_t now();

// From now on the clock stands at `seconds` until it is moved again; for tests and scripted runs.
void fix(std::int64_t seconds);
void advance(std::int32_t seconds);
// Back to the real time.
void release();

} // namespace Clock
