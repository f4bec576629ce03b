#pragma once

#include <cstdint>
#include <deque>
#include <random>
#include <utility>
#include <vector>

// The one source of chance: seeded from the system, or by a test or a scripted run, which then goes the same
// way each time. Safe from any thread.
namespace Random {

std::uint32_t next();
// 0 to count - 1; 0 when count is 0 or 1.
int below(int count);
// A whole number in the closed range.
int between(int lowest, int highest);
// A real number in [0, 1).
float unit();

void seed(std::uint32_t value);
// `next` returns these values first, in order.
void script(std::deque<std::uint32_t> values);

template <class T> void shuffle(std::vector<T>& list) {
    for (int i = static_cast<int>(list.size()) - 1; i > 0; --i)
        std::swap(list[i], list[below(i + 1)]);
}

} // namespace Random
