#include "engine/system/Json.h"

#include <rapidjson/document.h>

#include <optional>

namespace {

constexpr int kDeepest = 100; // outside texts could nest until the stack is full

std::string textOf(const rapidjson::Value& json) {
    return {json.GetString(), json.GetStringLength()};
}

// None where the nesting is too deep.
std::optional<Value> convert(const rapidjson::Value& json, int depth) {
    if (json.IsBool())
        return json.GetBool();
    if (json.IsInt())
        return json.GetInt();
    if (json.IsUint())
        return static_cast<std::int32_t>(json.GetUint());
    if (json.IsDouble())
        return json.GetDouble();
    if (json.IsString())
        return textOf(json);
    if (!json.IsArray() && !json.IsObject())
        return Value();
    if (depth == kDeepest)
        return {};

    if (json.IsArray()) {
        ValueList list;
        for (const auto& entry : json.GetArray()) {
            auto value = convert(entry, depth + 1);
            if (!value)
                return {};
            list.push_back(std::move(*value));
        }
        return Value(std::move(list));
    }
    ValueMap map;
    for (auto member = json.MemberBegin(); member != json.MemberEnd(); ++member) {
        auto value = convert(member->value, depth + 1);
        if (!value)
            return {};
        map.insert_or_assign(textOf(member->name), std::move(*value));
    }
    return Value(std::move(map));
}

} // namespace

Value Json::read(std::string_view text) {
    rapidjson::Document document;
    // As strict as by default, but without recursion.
    if (document.Parse<rapidjson::kParseIterativeFlag>(text.data(), text.size()).HasParseError())
        return {};
    return convert(document, 0).value_or(Value());
}
