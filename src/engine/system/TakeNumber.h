#pragma once

#include <optional>
#include <string_view>

// Reads the number with which `text` begins: a minus, digits, and for float and double a fraction and an
// exponent. Only what follows the number stays in `text`. The decimal point is "." in every locale. None when
// there is no digit, or when the number is beyond the type's range; `text` then stays as it was. For int,
// unsigned, long, float and double.
template <class Number> std::optional<Number> takeNumber(std::string_view& text);
