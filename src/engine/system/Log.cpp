#include "engine/system/Log.h"

#ifdef __ANDROID__
#include <android/log.h>
#endif

#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <unordered_set>

namespace Log {

void line(std::string_view text) {
    // One call, so that lines of several threads never mix.
    std::string out(text);
#ifdef __ANDROID__
    __android_log_write(ANDROID_LOG_WARN, "EmberKeep", out.c_str());
#else
    out += '\n';
    std::fwrite(out.data(), 1, out.size(), stderr);
#endif
}

void once(const std::string& text) {
    // Never destroyed: a worker may still log while the process ends.
    static auto& lock = *new std::mutex;
    static auto& seen = *new std::unordered_set<std::string>;
    {
        std::lock_guard guard(lock);
        if (!seen.insert(text).second)
            return;
    }
    line(text);
}

} // namespace Log

void assertionFailed(const char* condition, const char* message, const char* file, int line) {
    Log::line(std::string(file) + ":" + std::to_string(line) + ": " + message + " (" + condition + ")");
    std::abort();
}
