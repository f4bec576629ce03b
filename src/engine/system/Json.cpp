#include "engine/system/Json.h"

// Only the reader: RapidJSON 1.1's document class does not compile with the phones' compiler.
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

namespace {

constexpr std::size_t kDeepest = 100; // outside texts could nest until the stack is full

// Builds the values as the reader comes upon them. The reader prescribes the names of these methods, and
// stops when one returns false.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    bool Default() { return add(); } // null, and whole numbers beyond 32 bits
    bool Bool(bool truth) { return add(truth); }
    bool Int(int number) { return add(number); }
    bool Uint(unsigned number) { return add(static_cast<std::int32_t>(number)); }
    bool Double(double number) { return add(number); }
    bool String(const char* text, std::size_t length, bool) { return add(std::string(text, length)); }

    bool StartArray() { return ++depth <= kDeepest; }
    bool StartObject() { return StartArray(); }

    bool EndArray(std::size_t count) { return add(takeLast(count)); }
    bool EndObject(std::size_t count) {
        ValueList namesAndValues = takeLast(2 * count);
        ValueMap map;
        for (std::size_t i = 0; i < namesAndValues.size(); i += 2)
            map.insert_or_assign(namesAndValues[i].asText(), std::move(namesAndValues[i + 1]));
        return add(std::move(map));
    }

    ValueList values; // of the lists and maps that are still open; in the end the one result

private:
    template <class... Content> bool add(Content&&... content) {
        values.emplace_back(std::forward<Content>(content)...);
        return true;
    }

    ValueList takeLast(std::size_t count) {
        --depth;
        const auto first = values.end() - static_cast<std::ptrdiff_t>(count);
        ValueList taken(std::make_move_iterator(first), std::make_move_iterator(values.end()));
        values.erase(first, values.end());
        return taken;
    }

    std::size_t depth = 0;
};

} // namespace

Value Json::read(std::string_view text) {
    rapidjson::MemoryStream stream(text.data(), text.size());
    Builder builder;
    return rapidjson::Reader().Parse(stream, builder) ? std::move(builder.values.front()) : Value();
}
