#include "engine/Json.h"

#include <nlohmann/json.hpp>

#include <limits>

namespace {

constexpr int kDeepest = 100; // outside texts could nest until the stack is full

Value convert(const nlohmann::json& json, int depth) {
    if (json.is_boolean())
        return json.get<bool>();
    if (json.is_number()) {
        double number = json.get<double>();
        bool isInt = json.is_number_integer() && std::abs(number) <= std::numeric_limits<std::int32_t>::max();
        return isInt ? Value(json.get<std::int32_t>()) : Value(number);
    }
    if (json.is_string())
        return json.get_ref<const std::string&>();
    if (depth == kDeepest)
        return {};
    if (json.is_array()) {
        ValueList list;
        for (auto& entry : json)
            list.push_back(convert(entry, depth + 1));
        return list;
    }
    ValueMap map;
    for (auto& [key, entry] : json.items())
        map.emplace(key, convert(entry, depth + 1));
    return json.is_object() ? Value(std::move(map)) : Value();
}

} // namespace

Value Json::read(std::string_view text) {
    return convert(nlohmann::json::parse(text, nullptr, false), 0);
}
