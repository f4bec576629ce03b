#include "core/PlayQueue.h"

#include "engine/tree/Screen.h"

#include <mutex>
#include <vector>

namespace {

struct Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> waiting;
    bool isOpen = false;
};

// Never destroyed: the host app may still call while the process ends.
Queue& queue() {
    static auto* queue = new Queue;
    return *queue;
}

} // namespace

void PlayQueue::post(std::function<void()> task) {
    const std::lock_guard lock(queue().mutex);
    if (queue().isOpen)
        MainThread::post(std::move(task));
    else
        queue().waiting.push_back(std::move(task));
}

void PlayQueue::open() {
    const std::lock_guard lock(queue().mutex);
    queue().isOpen = true;
    for (auto& task : queue().waiting)
        MainThread::post(std::move(task));
    queue().waiting.clear();
}
