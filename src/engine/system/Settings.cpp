#include "engine/system/Settings.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/system/TakeNumber.h"
#include "engine/system/Value.h"

#include <charconv>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <utility>

// The file has a line for each setting: key=value. A backslash stands before every backslash, before control
// characters other than tabs and, in keys, before "="; line ends are written \n and \r. A line that can't be
// read costs only its own setting.
//
// Most flushes add a line for each setting that has changed; the last line of a key counts. The first flush
// of a run, and the next one after a `remove` or a failed flush, write the whole file anew, sorted by key. So
// does `flushToDisk` if anything has changed since the last such write. An empty line ends each flush.
namespace {

constexpr std::string_view kFirstLine = "# Settings of the game, 1\n";

using Entries = std::map<std::string, std::string, std::less<>>;

struct Store {
    std::mutex lock;
    std::mutex flushing; // taken before `lock`: of two flushes the later one writes last
    bool loaded = false;
    bool isWritten = false;        // when true, a flush only adds the settings that have changed
    bool hasAdditions = false;     // since the whole file was written; a power cut can take them
    std::set<std::string> changed; // keys, since the last flush
    bool isUnread = false;         // the file is there but did not open: nothing may write over it
    int holds = 0;
    Entries entries;
};

// Never destroyed: a worker may still read settings while the process ends.
Store& store() {
    static auto& shared = *new Store;
    return shared;
}

std::string filePath() {
    return Files::writableFolder() + "settings.txt";
}

// In the file, a control character without a backslash before it is damage.
bool isControl(char c) {
    const auto byte = static_cast<unsigned char>(c);
    return byte < ' ' && byte != '\t';
}

void appendEscaped(std::string& out, std::string_view text, bool isKey) {
    for (char c : text) {
        if (c == '\n' || c == '\r') {
            out += c == '\n' ? "\\n" : "\\r";
            continue;
        }
        if (c == '\\' || (isKey && c == '=') || isControl(c))
            out += '\\';
        out += c;
    }
}

// False when the line is no setting.
bool parseLine(std::string_view line, Entries& entries) {
    std::string key, word;
    bool inKey = true;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const char c = line[i];
        if (c == '\\') {
            if (++i == line.size())
                return false;
            word += line[i] == 'n' ? '\n' : line[i] == 'r' ? '\r' : line[i];
        } else if (isControl(c)) {
            return false;
        } else if (c == '=' && inKey) {
            key = std::exchange(word, {});
            inKey = false;
        } else {
            word += c;
        }
    }
    if (!inKey)
        entries[std::move(key)] = std::move(word);
    return !inKey;
}

struct LostLines {
    int first = 0, count = 0;
};

LostLines parse(std::string_view text, Entries& entries) {
    // What follows the last empty line was being written when the process or the phone died. Older files have
    // no empty lines: their last line counts as lost if its end is missing, since its value may be cut off.
    if (const std::size_t end = text.rfind("\n\n"); end != text.npos)
        text = text.substr(0, end + 2);
    LostLines lost{1, text.starts_with(kFirstLine) ? 0 : 1};
    for (int number = 1; !text.empty(); ++number) {
        const std::size_t end = text.find('\n');
        const bool isRead = end == 0 || (end != text.npos && parseLine(text.substr(0, end), entries));
        if (!isRead && number > 1 && lost.count++ == 0)
            lost.first = number;
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
    return lost;
}

// Returns the copy's name, or an empty text if it can't be written. The same text is copied only once.
std::string keepCopy(const std::string& path, const std::string& text) {
    for (int i = 1;; ++i) {
        const std::string name = path + ".unreadable-" + std::to_string(i);
        if (!Files::exists(name))
            return Files::write(name, text) ? name : "";
        if (Files::readText(name) == text)
            return name;
    }
}

// The caller must hold the lock.
void load(Store& shared) {
    if (shared.loaded)
        return;
    shared.loaded = true;
    shared.isWritten = shared.isUnread = false;
    shared.changed.clear();
    shared.entries.clear();
    std::string path = filePath();
    if (Files::isMissing(path))
        return;
    const auto text = Files::tryReadText(path);
    if (!text) {
        shared.isUnread = true;
        return Log::line("Can't read " + path + ": nothing of this session will be saved");
    }
    const LostLines lost = parse(*text, shared.entries);
    if (lost.count == 0)
        return;
    const std::string copy = keepCopy(path, *text);
    Log::line("Unreadable lines in " + path + ": " + std::to_string(lost.count) + ", the first is line " +
              std::to_string(lost.first) + (copy.empty() ? "" : "; kept as " + copy));
}

std::optional<Value> find(const std::string& key) {
    Store& shared = store();
    std::lock_guard guard(shared.lock);
    load(shared);
    auto entry = shared.entries.find(key);
    if (entry == shared.entries.end())
        return {};
    return entry->second;
}

void set(const std::string& key, std::string value) {
    Store& shared = store();
    std::lock_guard guard(shared.lock);
    load(shared);
    std::string& held = shared.entries[key];
    shared.changed.insert(key);
    held = std::move(value);
}

} // namespace

namespace Settings {

std::int32_t getInt(const std::string& key, std::int32_t fallback) {
    auto value = find(key);
    return value ? value->asInt() : fallback;
}

bool getBool(const std::string& key, bool fallback) {
    auto value = find(key);
    return value ? value->asBool() : fallback;
}

float getFloat(const std::string& key, float fallback) {
    auto value = find(key);
    if (!value)
        return fallback;
    // Read as a float from the start: by way of a double it could be rounded twice.
    const std::string text = value->asText();
    std::string_view rest = text;
    return takeNumber<float>(rest).value_or(static_cast<float>(value->asDouble()));
}

std::string getText(const std::string& key, const std::string& fallback) {
    auto value = find(key);
    return value ? value->asText() : fallback;
}

void setInt(const std::string& key, std::int32_t value) {
    set(key, std::to_string(value));
}

void setBool(const std::string& key, bool value) {
    set(key, value ? "true" : "false");
}

void setFloat(const std::string& key, float value) {
    char text[40]; // the shortest text that reads back as the same bits
    auto end = std::to_chars(text, text + sizeof text, value);
    set(key, {text, end.ptr});
}

void setText(const std::string& key, const std::string& value) {
    set(key, value);
}

void remove(const std::string& key) {
    Store& shared = store();
    std::lock_guard guard(shared.lock);
    load(shared);
    if (shared.entries.erase(key))
        shared.isWritten = false; // an added line can't remove a key
}

bool flush() {
    Store& shared = store();
    std::lock_guard one(shared.flushing);
    std::string text;
    bool isAddition = false;
    {
        std::lock_guard guard(shared.lock);
        load(shared);
        const bool isDone = shared.isWritten && shared.changed.empty();
        if (isDone || shared.isUnread || shared.holds > 0)
            return isDone;
        isAddition = shared.hasAdditions = std::exchange(shared.isWritten, true);
        if (!isAddition)
            text = kFirstLine;
        for (const auto& [key, value] : shared.entries) {
            if (isAddition && !shared.changed.contains(key))
                continue;
            appendEscaped(text, key, true);
            text += '=';
            appendEscaped(text, value, false);
            text += '\n';
        }
        text += '\n';
        shared.changed.clear();
    }
    if (isAddition ? Files::append(filePath(), text) : Files::write(filePath(), text))
        return true;
    Log::once("Can't write the settings: " + filePath());
    std::lock_guard guard(shared.lock);
    shared.isWritten = false;
    return false;
}

bool flushToDisk() {
    Store& shared = store();
    {
        std::lock_guard guard(shared.lock);
        if (shared.hasAdditions || !shared.changed.empty())
            shared.isWritten = false;
    }
    return flush();
}

bool isUnread() {
    Store& shared = store();
    std::lock_guard guard(shared.lock);
    load(shared);
    return shared.isUnread;
}

Hold::Hold() {
    const std::lock_guard guard(store().lock);
    ++store().holds;
}

Hold::~Hold() {
    const std::lock_guard guard(store().lock);
    --store().holds;
}

void reload() {
    Store& shared = store();
    std::lock_guard guard(shared.lock);
    shared.loaded = false;
    load(shared);
}

} // namespace Settings
