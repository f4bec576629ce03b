#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Turn text from outside into numbers here: remote settings, content rows, stored amounts, answers of the
// host.
namespace Numbers {

// The whole number at the start of the text: blanks, a sign, then all digits that follow; "12abc" is 12.
// Empty when there is no digit, or the number exceeds 32 bits.
std::optional<std::int32_t> readInt(std::string_view text);
std::int32_t toInt(std::string_view text, std::int32_t fallback = 0);
// Like `toInt`, for a number with a fraction. The decimal point is "." in every locale.
float toFloat(std::string_view text, float fallback = 0);

// Sums and products that stop at the limits of 32 bits.
std::int32_t sum(std::int64_t a, std::int64_t b);
std::int32_t product(std::int64_t a, std::int64_t b);
// The whole part, within the limits of 32 bits.
std::int32_t cut(double value);

} // namespace Numbers

// One entry of a resource list, such as a price or a reward: "1,500;3,20" is 500 of resource 1 and 20 of
// resource 3. Resource -1 is experience.
struct ResourceEntry {
    int id = 0;
    int amount = 0;
    // The entry holds more than id and amount; a price check skips it.
    bool hasMore = false;

    friend bool operator==(const ResourceEntry&, const ResourceEntry&) = default;
};

// All entries that begin with two numbers, in order.
std::vector<ResourceEntry> readResourceList(const std::string& list);
