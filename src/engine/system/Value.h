#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

class Value;
using ValueMap = std::unordered_map<std::string, Value>;
using ValueList = std::vector<Value>;

// What a plist or a JSON text holds, once read: nothing, a truth value, a number, a text, a map or a list.
// Outside data needs no test before it is used: each `as` method converts a value of another kind, or returns
// 0 or something empty where that can't be done.
class Value {
public:
    enum class Kind { Empty, Bool, Int, Double, Text, Map, List };

    Value() = default;
    Value(bool value) : held(value) {}
    Value(std::int32_t value) : held(value) {}
    Value(double value) : held(value) {}
    Value(std::string value) : held(std::move(value)) {}
    Value(const char* value) : held(std::string(value)) {}
    Value(ValueMap value);
    Value(ValueList value);

    Kind kind() const { return static_cast<Kind>(held.index()); }
    bool isEmpty() const { return kind() == Kind::Empty; }

    bool asBool() const;
    std::int32_t asInt() const;
    double asDouble() const;
    // Numbers and truth values are written out: 12, 0.5, "true".
    std::string asText() const;
    const ValueMap& asMap() const;
    const ValueList& asList() const;

    // The entry of a map, or an empty value.
    const Value& operator[](const std::string& key) const;

private:
    std::variant<std::monostate, bool, std::int32_t, double, std::string, ValueMap, ValueList> held;
};
