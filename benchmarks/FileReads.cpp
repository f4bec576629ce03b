#include "FileReads.h"

#include <cstdio>

static thread_local std::map<std::string, int>* counts = nullptr;

// The linker sends the game's calls of `fopen` to `__wrap_fopen`.
extern "C" std::FILE* __real_fopen(const char* path, const char* mode);
extern "C" std::FILE* __wrap_fopen(const char* path, const char* mode) {
    if (counts)
        ++(*counts)[path];
    return __real_fopen(path, mode);
}

std::map<std::string, int> fileReads(const std::function<void()>& action) {
    std::map<std::string, int> reads;
    counts = &reads;
    action();
    counts = nullptr;
    return reads;
}
