#pragma once

#include <cstdint>

// The wall clock, read anew at each call. Safe from any thread.
namespace Clock {

// Whole seconds since the epoch. Stored times have 32 bits, so the clock stops at their limits: take the
// difference of two times in 64 bits.
std::int32_t now();

// From now on the clock stands at `seconds` until it is moved again; for tests and scripted runs.
void fix(std::int64_t seconds);
void advance(std::int32_t seconds);
// Back to the real time.
void release();

} // namespace Clock
