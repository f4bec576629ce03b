#include "core/ValueMapFromJSON.h"

#include "engine/Files.h"

#include <rapidjson/reader.h>
#include <utility>
#include <vector>

namespace {

constexpr std::size_t kDeepest = 100;

// Takes the parser's calls and builds the values from the inside out. Any false ends the parsing.
class Builder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Builder> {
public:
    Value root;

    bool Null() { return add({}); }
    bool Bool(bool value) { return add(value); }
    bool Int(int value) { return add(static_cast<std::int32_t>(value)); }
    bool Uint(unsigned value) { return add(static_cast<std::int32_t>(value)); }
    bool Int64(std::int64_t) { return add({}); }
    bool Uint64(std::uint64_t) { return add({}); }
    bool Double(double value) { return add(value); }
    bool String(const char* text, unsigned length, bool) { return add(std::string(text, length)); }

    bool Key(const char* text, unsigned length, bool) {
        open.back().key.assign(text, length);
        return true;
    }
    bool StartObject() { return start(true); }
    bool StartArray() { return start(false); }
    bool EndObject(unsigned) { return add(take().members); }
    bool EndArray(unsigned) { return add(take().elements); }

private:
    struct Container {
        bool isObject = false;
        ValueMap members;
        ValueList elements;
        std::string key; // of the member that comes next, in an object
    };

    bool start(bool isObject) {
        open.emplace_back().isObject = isObject;
        return open.size() <= kDeepest;
    }
    Container take() {
        Container inner = std::move(open.back());
        open.pop_back();
        return inner;
    }
    bool add(Value value) {
        if (open.empty())
            root = std::move(value);
        else if (open.back().isObject)
            open.back().members.insert_or_assign(open.back().key, std::move(value));
        else
            open.back().elements.push_back(std::move(value));
        return true;
    }

    std::vector<Container> open;
};

Value parse(const std::string& text) {
    Builder builder;
    rapidjson::StringStream stream(text.c_str());
    // Iterative: the depth of the text must not become the depth of the stack.
    const bool isWhole = rapidjson::Reader().Parse<rapidjson::kParseIterativeFlag>(stream, builder);
    return isWhole ? std::move(builder.root) : Value();
}

} // namespace

ValueMap ValueMapFromJSON::getValueMapFromJsonString(const std::string& text) {
    return parse(text).asMap();
}

ValueMap ValueMapFromJSON::getValueMapFromJsonFile(const std::string& path) {
    return getValueMapFromJsonString(Files::readText(path));
}

ValueList ValueMapFromJSON::getValueVectorFromJsonFile(const std::string& path) {
    return parse(Files::readText(path)).asList();
}
