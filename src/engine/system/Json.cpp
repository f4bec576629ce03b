#include "engine/system/Json.h"

#include <nlohmann/json.hpp>

#include <limits>
#include <optional>

namespace {

constexpr int kDeepest = 100; // outside texts could nest until the stack is full

Value convertWhole(const nlohmann::json& number) {
    const bool isNegative = !number.is_number_unsigned();
    if (isNegative ? number.get<std::int64_t>() < std::numeric_limits<std::int32_t>::min()
                   : number.get<std::uint64_t>() > std::numeric_limits<std::uint32_t>::max())
        return {};
    return static_cast<std::int32_t>(number.get<std::int64_t>());
}

// None where the nesting is too deep.
std::optional<Value> convert(const nlohmann::json& json, int depth) {
    if (json.is_boolean())
        return json.get<bool>();
    if (json.is_number_integer())
        return convertWhole(json);
    if (json.is_number())
        return json.get<double>();
    if (json.is_string())
        return json.get_ref<const std::string&>();
    if (!json.is_structured())
        return Value();
    if (depth == kDeepest)
        return {};
    ValueList list;
    ValueMap map;
    for (auto& [key, entry] : json.items()) {
        auto value = convert(entry, depth + 1);
        if (!value)
            return {};
        if (json.is_array())
            list.push_back(std::move(*value));
        else
            map.emplace(key, std::move(*value));
    }
    return json.is_array() ? Value(std::move(list)) : Value(std::move(map));
}

} // namespace

Value Json::read(std::string_view text) {
    return convert(nlohmann::json::parse(text, nullptr, false), 0).value_or(Value());
}
