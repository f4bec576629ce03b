#pragma once

#include <cstdint>
#include <string>

// Small values that outlive the run: flags, timers, counters under text keys. A set is seen at once by every
// later read on every thread; it is durable after `flush`, which writes all of them as one whole. Safe from
// any thread.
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

// False when they are not on the disk now; a later flush tries again.
bool flush();

// The file is there but could not be read: this run has the defaults, and never flushes.
bool isUnread();

// While one lives, nothing is flushed.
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
