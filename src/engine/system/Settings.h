#pragma once

#include <cstdint>
#include <string>

// Small values that outlive the run: flags, timers, counters under text keys. Every later read on every
// thread sees a new value at once; the next run sees only what `flush` has written. Safe from any thread.
namespace Settings {

std::int32_t getInt(const std::string& key, std::int32_t fallback = 0);
bool getBool(const std::string& key, bool fallback = false);
float getFloat(const std::string& key, float fallback = 0);
std::string getText(const std::string& key, const std::string& fallback = {});

void setInt(const std::string& key, std::int32_t value);
void setBool(const std::string& key, bool value);
void setFloat(const std::string& key, float value);
void setText(const std::string& key, const std::string& value);
void remove(const std::string& key);

// Writes all changes, as a whole or not at all. However the process ends afterwards, they are kept; a power
// cut can still take the last seconds. Few flushes wait for the disk: the first of a run, and the next one
// after a `remove` or a failed flush. False when the changes are not in the file; a later flush tries again.
bool flush();
// Does what `flush` does, but waits for the disk. Meant for the start and the pause; in play it costs frames.
bool flushToDisk();

// True if the file is there but could not be read: this run then has the defaults, and never flushes.
bool isUnread();

// While a `Hold` lives, nothing is flushed.
class Hold {
public:
    Hold();
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;
};

// Forgets all values in memory and reads the file of the writable folder anew. For hosts and tests.
void reload();

} // namespace Settings
