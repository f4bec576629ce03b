#pragma once

#include <optional>
#include <string_view>

// Reads the number with which `text` begins, and leaves the rest in it: a minus, digits, and for float and
// double a fraction and an exponent. The point is a point in every country. None, with `text` as it was,
// without a digit or beyond the type's range. For int, unsigned, long, float and double.
template <class Number> std::optional<Number> takeNumber(std::string_view& text);
