#include "engine/tree/Random.h"

#include <mutex>

namespace {

struct Source {
    std::mutex lock;
    std::mt19937 generator{std::random_device()()};
    std::deque<std::uint32_t> scripted;
};

// Never destroyed: a worker may still draw numbers while the process ends.
Source& source() {
    static auto& shared = *new Source;
    return shared;
}

} // namespace

namespace Random {

std::uint32_t next() {
    Source& shared = source();
    std::lock_guard guard(shared.lock);
    if (shared.scripted.empty())
        return static_cast<std::uint32_t>(shared.generator());
    std::uint32_t value = shared.scripted.front();
    shared.scripted.pop_front();
    return value;
}

int below(int count) {
    return count > 1 ? static_cast<int>(next() % static_cast<std::uint32_t>(count)) : 0;
}

int between(int lowest, int highest) {
    if (highest <= lowest)
        return lowest;
    std::uint64_t count = static_cast<std::uint64_t>(static_cast<std::int64_t>(highest) - lowest) + 1;
    return static_cast<int>(lowest + static_cast<std::int64_t>(next() % count));
}

float unit() {
    // 24 bits: a float holds them exactly, so the result never rounds up to 1.
    return static_cast<float>(next() >> 8) * 0x1p-24f;
}

void seed(std::uint32_t value) {
    Source& shared = source();
    std::lock_guard guard(shared.lock);
    shared.generator.seed(value);
    shared.scripted.clear();
}

void script(std::deque<std::uint32_t> values) {
    Source& shared = source();
    std::lock_guard guard(shared.lock);
    shared.scripted = std::move(values);
}

} // namespace Random
