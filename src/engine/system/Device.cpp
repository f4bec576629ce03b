#include "engine/system/Device.h"

#include <mutex>

namespace {

struct State {
    std::mutex lock;
    Device::Host host;
};

State& state() {
    static auto& shared = *new State;
    return shared;
}

// A copy, so that the host's functions run without the lock.
template <class T> T fromHost(T Device::Host::*field) {
    std::lock_guard guard(state().lock);
    return state().host.*field;
}

} // namespace

namespace Device {

void setHost(Host host) {
    std::lock_guard guard(state().lock);
    state().host = std::move(host);
}

std::string appVersion() {
    return fromHost(&Host::appVersion);
}

std::string language() {
    const auto ask = fromHost(&Host::language);
    return ask ? ask() : "en";
}

void vibrate() {
    if (const auto act = fromHost(&Host::vibrate))
        act();
}

void keepScreenOn(bool on) {
    if (const auto act = fromHost(&Host::keepScreenOn))
        act(on);
}

void openUrl(const std::string& url) {
    if (const auto act = fromHost(&Host::openUrl))
        act(url);
}

void quit() {
    if (const auto act = fromHost(&Host::quit))
        act();
}

} // namespace Device
