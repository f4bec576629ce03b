#include "engine/system/Device.h"

#include <deque>
#include <mutex>

namespace {

constexpr std::size_t kLongestRecord = 200; // a tap vibrates, and people leave the game open all day

struct State {
    std::mutex lock;
    Device::Host host;
    std::deque<std::string> calls;
};

State& state() {
    static auto& shared = *new State;
    return shared;
}

// Notes the call and hands out the host's function, which then runs without the lock.
template <class Function> Function recorded(const std::string& call, Function Device::Host::*function) {
    std::lock_guard guard(state().lock);
    if (state().calls.size() == kLongestRecord)
        state().calls.pop_front();
    state().calls.push_back(call);
    return state().host.*function;
}

} // namespace

namespace Device {

void setHost(Host host) {
    std::lock_guard guard(state().lock);
    state().host = std::move(host);
}

std::string appVersion() {
    std::lock_guard guard(state().lock);
    return state().host.appVersion;
}

std::string language() {
    std::function<std::string()> ask;
    {
        std::lock_guard guard(state().lock);
        ask = state().host.language;
    }
    return ask ? ask() : "en";
}

void vibrate() {
    if (auto act = ::recorded("vibrate", &Host::vibrate))
        act();
}

void keepScreenOn(bool on) {
    if (auto act = ::recorded(on ? "keepScreenOn true" : "keepScreenOn false", &Host::keepScreenOn))
        act(on);
}

void openUrl(const std::string& url) {
    if (auto act = ::recorded("openUrl " + url, &Host::openUrl))
        act(url);
}

void quit() {
    if (auto act = ::recorded("quit", &Host::quit))
        act();
}

std::vector<std::string> recorded() {
    std::lock_guard guard(state().lock);
    return {state().calls.begin(), state().calls.end()};
}

} // namespace Device
