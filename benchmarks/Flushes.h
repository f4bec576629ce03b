#pragma once

#include "engine/system/Files.h"

#include <string_view>
#include <sys/inotify.h>
#include <unistd.h>

// How often the action flushes the settings: each flush closes the written file. Openings are watched only to
// keep the closings apart, since the system merges equal events that follow each other.
template <class Action> double flushes(Action action) {
    const int watcher = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(watcher, Files::writableFolder().c_str(), IN_OPEN | IN_CLOSE_WRITE);
    action();
    alignas(inotify_event) char events[4096];
    int count = 0;
    for (ssize_t at = 0, end = read(watcher, events, sizeof events); at < end;) {
        const auto& event = *reinterpret_cast<const inotify_event*>(events + at);
        count += (event.mask & IN_CLOSE_WRITE) && std::string_view(event.name).starts_with("settings.txt");
        at += sizeof event + event.len;
    }
    close(watcher);
    return count;
}
