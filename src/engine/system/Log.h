#pragma once

#include <string>
#include <string_view>

// The one log of the game, written to standard error, or to a phone's own log; standard output stays free for
// the lines that other programs read. Safe from any thread.
namespace Log {

// One line of something that a developer wants to know: a missing file, a value that was replaced.
void line(std::string_view text);

// The same, but each text only once in a run. For what would otherwise repeat every frame.
void once(const std::string& text);

} // namespace Log

// A mistake of our own: the message names the place, then the process stops. Bad outside data is never one.
#define ASSERT(condition, message)                                                                           \
    ((condition) ? static_cast<void>(0) : assertionFailed(#condition, message, __FILE__, __LINE__))

[[noreturn]] void assertionFailed(const char* condition, const char* message, const char* file, int line);
