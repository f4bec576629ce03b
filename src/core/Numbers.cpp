#include "core/Numbers.h"

#include "core/Split.h"
#include "engine/system/Log.h"
#include "engine/system/TakeNumber.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

// `takeNumber` accepts neither blanks nor a plus sign in front.
std::string_view numberPart(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    return text;
}

template <class T> std::optional<T> read(std::string_view text) {
    text = numberPart(text);
    return takeNumber<T>(text);
}

std::int32_t limited(std::int64_t value) {
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(value, std::numeric_limits<std::int32_t>::min(),
                                                              std::numeric_limits<std::int32_t>::max()));
}

} // namespace

std::optional<std::int32_t> Numbers::readInt(std::string_view text) {
    return read<std::int32_t>(text);
}

std::int32_t Numbers::toInt(std::string_view text, std::int32_t fallback) {
    return readInt(text).value_or(fallback);
}

float Numbers::toFloat(std::string_view text, float fallback) {
    return read<float>(text).value_or(fallback);
}

std::int32_t Numbers::sum(std::int64_t a, std::int64_t b) {
    return limited(a + b);
}

std::int32_t Numbers::product(std::int64_t a, std::int64_t b) {
    return limited(a * b);
}

std::int32_t Numbers::cut(double value) {
    using Limits = std::numeric_limits<std::int32_t>;
    return std::isnan(value)
               ? 0
               : static_cast<std::int32_t>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

std::vector<ResourceEntry> readResourceList(const std::string& list) {
    std::vector<ResourceEntry> entries;
    for (const auto& piece : splitAtAny(list, ";")) {
        const auto fields = splitAtAny(piece, ",");
        const bool isPair = fields.size() >= 2;
        const auto id = isPair ? Numbers::readInt(fields[0]) : std::nullopt;
        const auto amount = isPair ? Numbers::readInt(fields[1]) : std::nullopt;
        if (id && amount)
            entries.push_back({*id, *amount, fields.size() > 2});
        else if (list != "0") // "0" stands for an empty list
            Log::once("Entry \"" + piece + "\" of the list \"" + list + "\" is no pair of numbers");
    }
    return entries;
}
