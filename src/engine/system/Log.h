#pragma once

#include <string>
#include <string_view>

// The one log of the game, written to standard error, or to a phone's own log; standard output stays free for
// the lines that other programs read. Safe from any thread.
namespace Log {

// One line of something that a developer wants to know: a missing file, a value that was replaced.
void line(std::string_view text);

// Logs each text only once in a run, for what would otherwise repeat every frame.
void once(const std::string& text);

} // namespace Log

// For mistakes of our own, never for bad outside data: logs the message with its place, then stops the
// process.
#define ASSERT(condition, message)                                                                           \
    ((condition) ? static_cast<void>(0) : assertionFailed(#condition, message, __FILE__, __LINE__))

[[noreturn]] void assertionFailed(const char* condition, const char* message, const char* file, int line);
