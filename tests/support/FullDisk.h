#pragma once

#include <csignal>
#include <sys/resource.h>

// While a `FullDisk` lives, no file grows beyond `bytes`, as on a full disk.
class FullDisk {
public:
    explicit FullDisk(std::size_t bytes = 0) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit full{bytes, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    rlimit usual;
};
