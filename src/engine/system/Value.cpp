#include "engine/system/Value.h"

#include "engine/system/TakeNumber.h"

#include <charconv>
#include <cmath>
#include <limits>

namespace {

// The number at the start of a text, whatever the locale; 0 when there is none.
double leadingNumber(std::string_view text) {
    auto start = text.find_first_not_of(" \t\r\n");
    if (start == std::string_view::npos)
        return 0;
    text.remove_prefix(start);
    if (text.front() == '+')
        text.remove_prefix(1);
    return takeNumber<double>(text).value_or(0);
}

std::int32_t toInt(double number) {
    constexpr double lowest = std::numeric_limits<std::int32_t>::min();
    constexpr double highest = std::numeric_limits<std::int32_t>::max();
    return std::isnan(number) ? 0 : static_cast<std::int32_t>(std::fmin(std::fmax(number, lowest), highest));
}

} // namespace

Value::Value(ValueMap value) : held(std::move(value)) {}
Value::Value(ValueList value) : held(std::move(value)) {}

bool Value::asBool() const {
    if (auto text = std::get_if<std::string>(&held))
        return *text == "true" || leadingNumber(*text) != 0;
    return asDouble() != 0;
}

std::int32_t Value::asInt() const {
    return toInt(asDouble());
}

double Value::asDouble() const {
    switch (kind()) {
    case Kind::Bool:
        return std::get<bool>(held);
    case Kind::Int:
        return std::get<std::int32_t>(held);
    case Kind::Double:
        return std::get<double>(held);
    case Kind::Text:
        return std::get<std::string>(held) == "true" ? 1 : leadingNumber(std::get<std::string>(held));
    default:
        return 0;
    }
}

std::string Value::asText() const {
    switch (kind()) {
    case Kind::Bool:
        return std::get<bool>(held) ? "true" : "false";
    case Kind::Int:
        return std::to_string(std::get<std::int32_t>(held));
    case Kind::Double: {
        char text[40];
        auto end =
            std::to_chars(text, text + sizeof text, std::get<double>(held), std::chars_format::general, 6);
        return {text, end.ptr};
    }
    case Kind::Text:
        return std::get<std::string>(held);
    default:
        return {};
    }
}

const ValueMap& Value::asMap() const {
    static const auto& none = *new ValueMap;
    auto map = std::get_if<ValueMap>(&held);
    return map ? *map : none;
}

const ValueList& Value::asList() const {
    static const auto& none = *new ValueList;
    auto list = std::get_if<ValueList>(&held);
    return list ? *list : none;
}

const Value& Value::operator[](const std::string& key) const {
    static const auto& none = *new Value;
    const ValueMap& map = asMap();
    auto entry = map.find(key);
    return entry == map.end() ? none : entry->second;
}
