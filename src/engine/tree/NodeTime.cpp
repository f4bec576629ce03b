// Timers, actions and listeners of a node.

#include "engine/tree/Action.h"
#include "engine/tree/EngineState.h"
#include "engine/tree/Node.h"

#include <algorithm>

namespace {

template <class T> std::shared_ptr<T> take(std::vector<std::shared_ptr<T>>& list, const T& entry) {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const auto& e) { return e.get() == &entry; });
    std::shared_ptr<T> taken = std::move(*found);
    list.erase(found);
    return taken;
}

} // namespace

void Node::once(std::string_view name, float seconds, TimerCall call) {
    if (!isPending(name))
        setTimer(std::make_shared<NodeTimer>(*this, std::string(name), NodeTimer::Kind::Once, seconds,
                                             std::move(call), engineState().frame));
}

void Node::every(std::string_view name, float seconds, TimerCall call) {
    cancel(name);
    const auto kind = seconds > 0 ? NodeTimer::Kind::Every : NodeTimer::Kind::EachFrame;
    setTimer(std::make_shared<NodeTimer>(*this, std::string(name), kind, seconds, std::move(call),
                                         engineState().frame));
}

void Node::eachFrame(std::string_view name, TimerCall call) {
    every(name, 0, std::move(call));
}

void Node::eachSecond(std::string_view name, TimerCall call) {
    cancel(name);
    setTimer(std::make_shared<NodeTimer>(*this, std::string(name), NodeTimer::Kind::EachSecond, 1,
                                         std::move(call), engineState().frame));
}

void Node::setTimer(std::shared_ptr<NodeTimer> timer) {
    timers.push_back(timer);
    engineState().timers.add(std::move(timer));
}

void Node::endTimer(NodeTimer& timer) {
    const auto last = take(timers, timer);
    engineState().timers.remove(*last);
}

void Node::cancel(std::string_view name) {
    for (const auto& timer : timers)
        if (timer->name == name)
            return endTimer(*timer);
}

void Node::cancelTimers() {
    while (!timers.empty())
        endTimer(*timers.back());
}

bool Node::isPending(std::string_view name) const {
    return std::any_of(timers.begin(), timers.end(), [&](const auto& timer) { return timer->name == name; });
}

void Node::run(std::shared_ptr<Action> action, int tag) {
    if (!action)
        return;
    if (action->current)
        action->current->node.endRun(*action->current);
    const auto run = std::make_shared<ActionRun>(*this, action, tag, engineState().frame);
    action->current = run.get();
    actions.push_back(run);
    (action->comesLast() ? engineState().lastActions : engineState().actions).add(run);
}

void Node::endRun(ActionRun& run) {
    const auto last = take(actions, run);
    last->action->current = nullptr;
    (last->action->comesLast() ? engineState().lastActions : engineState().actions).remove(*last);
}

void Node::stopTagged(int tag) {
    const auto all = actions;
    for (const auto& run : all)
        if (run->tag == tag && !run->ended)
            endRun(*run);
}

void Node::stopActions() {
    while (!actions.empty())
        endRun(*actions.back());
}

bool Node::isActing(int tag) const {
    return std::any_of(actions.begin(), actions.end(), [&](const auto& run) { return run->tag == tag; });
}

int Node::actionCount() const {
    return static_cast<int>(actions.size());
}

void Node::pause() {
    for (const auto& timer : timers)
        timer->held = true;
    for (const auto& run : actions)
        run->held = true;
}

void Node::resume() {
    for (const auto& timer : timers)
        timer->held = false;
    for (const auto& run : actions)
        run->held = false;
}

void Node::setHalted(bool value) {
    halted = value;
    for (const auto& child : below)
        child->setHalted(value);
}

void Node::listenTouches(TouchListener listener) {
    listeners.push_back(std::make_shared<NodeListener>(*this, std::move(listener)));
}

void Node::listenKeys(std::function<void(KeyEvent&)> released) {
    listeners.push_back(std::make_shared<NodeListener>(*this, TouchListener{}, std::move(released)));
}

void Node::listenContacts(std::function<bool(Node&, Node&)> began) {
    listeners.push_back(std::make_shared<NodeListener>(*this, TouchListener{}, nullptr, std::move(began)));
    auto& all = engineState().contactListeners;
    std::erase_if(all, [](const auto& listener) { return listener.expired(); });
    all.push_back(listeners.back());
}

void Node::stopListening() {
    const auto last = std::exchange(listeners, {});
    for (const auto& listener : last)
        listener->ended = true;
}

bool Node::hasListeners() const {
    return !listeners.empty();
}
