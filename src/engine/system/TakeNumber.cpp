#include "engine/system/TakeNumber.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <string>
#include <type_traits>

namespace {

bool takeOneOf(std::string_view& text, std::string_view characters) {
    const bool isThere = !text.empty() && characters.find(text.front()) != characters.npos;
    text.remove_prefix(isThere);
    return isThere;
}

std::string takeDigits(std::string_view& text) {
    const std::string digits(text.substr(0, text.find_first_not_of("0123456789")));
    text.remove_prefix(digits.size());
    return digits;
}

// Returns 0 and takes nothing unless the text begins with an exponent, such as "e-2".
long takeExponent(std::string_view& text) {
    constexpr long kBeyondAll = 1'000'000'000;
    std::string_view rest = text;
    if (!takeOneOf(rest, "eE"))
        return 0;
    const long sign = rest.starts_with('-') ? -1 : 1;
    takeOneOf(rest, "+-");
    const std::string digits = takeDigits(rest);
    if (digits.empty())
        return 0;
    text = rest;
    return sign * std::min(std::strtol(digits.c_str(), nullptr, 10), kBeyondAll);
}

// The phones' standard library has no `from_chars` for fractions, and the C library expects the decimal point
// of the process's locale. So the C library gets the number without a point: 1.25 as 125e-2.
template <class Number> std::optional<Number> takeFraction(std::string_view& text) {
    std::string_view rest = text;
    const std::string sign = takeOneOf(rest, "-") ? "-" : "", whole = takeDigits(rest);
    const std::string fraction = takeOneOf(rest, ".") ? takeDigits(rest) : "";
    if (whole.empty() && fraction.empty())
        return {};
    const std::string plain =
        sign + whole + fraction + "e" + std::to_string(takeExponent(rest) - std::ssize(fraction));
    Number number;
    if constexpr (std::is_same_v<Number, float>)
        number = std::strtof(plain.c_str(), nullptr);
    else
        number = std::strtod(plain.c_str(), nullptr);
    if (std::isinf(number))
        return {};
    text = rest;
    return number;
}

} // namespace

template <class Number> std::optional<Number> takeNumber(std::string_view& text) {
    if constexpr (std::is_floating_point_v<Number>) {
        return takeFraction<Number>(text);
    } else {
        Number number{};
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc())
            return {};
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        return number;
    }
}

template std::optional<int> takeNumber(std::string_view&);
template std::optional<unsigned> takeNumber(std::string_view&);
template std::optional<long> takeNumber(std::string_view&);
template std::optional<float> takeNumber(std::string_view&);
template std::optional<double> takeNumber(std::string_view&);
