#pragma once

#include "engine/system/Files.h"

#include <sys/inotify.h>
#include <unistd.h>

// Flushes of the settings during the action. Each ends in a rename; watching both of its halves keeps the
// system from merging equal events.
template <class Action> double flushes(Action action) {
    const int watcher = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(watcher, Files::writableFolder().c_str(), IN_MOVE);
    action();
    alignas(inotify_event) char events[4096];
    int count = 0;
    for (ssize_t at = 0, end = read(watcher, events, sizeof events); at < end;) {
        const auto& event = *reinterpret_cast<const inotify_event*>(events + at);
        count += (event.mask & IN_MOVED_TO) != 0;
        at += sizeof event + event.len;
    }
    close(watcher);
    return count;
}
