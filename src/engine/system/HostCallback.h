#pragma once

#include "engine/system/HostBridge.h"

#include <cstdint>
#include <functional>
#include <string>
#include <tuple>
#include <type_traits>

// Calls from the host app into the game. Each is defined once, by the feature that it concerns:
//
//     HOST_CALLBACK(FirebaseManager, onFireAdmobInterstitial2AdClosed, (std::string)text) {
//         KALOFirebaseManager::sharedManager()->onFireAdmobInterstitial2AdClosed();
//     }
//
// This exports the function that Java looks for; the stand-in on Linux calls it by the same names. The body
// runs on the main thread in the next frame, in order of arrival, with copies of the arguments: texts, int,
// bool or double. A class is named by its path below appbridge/, with "_" for "/".
#define HOST_CALLBACK(type, method, ...) HOST_DEFINE(type, method, true __VA_OPT__(, ) __VA_ARGS__)

// Like `HOST_CALLBACK`, but the body runs at once on the calling thread. Only the main thread may touch nodes
// and game state.
#define HOST_CALLBACK_ANY_THREAD(type, method, ...)                                                          \
    HOST_DEFINE(type, method, false __VA_OPT__(, ) __VA_ARGS__)

namespace HostCallback {

// Calls the game as the host app does, from the current thread; for stand-ins. Texts are read as numbers
// where the callback takes numbers. False, with a log line, when there is no such callback.
bool call(const std::string& classPath, const std::string& method,
          const HostBridge::Arguments& arguments = {});

// -- what the macros are made of

using JavaText = void*;

std::string copy(void* environment, JavaText text);
inline bool copy(void*, std::uint8_t value) {
    return value != 0;
}
inline std::int32_t copy(void*, std::int32_t value) {
    return value;
}
inline double copy(void*, double value) {
    return value;
}

template <class T>
using Java = std::conditional_t<std::is_same_v<T, std::string>, JavaText,
                                std::conditional_t<std::is_same_v<T, bool>, std::uint8_t, T>>;

void read(const HostBridge::Argument& argument, std::string& value);
void read(const HostBridge::Argument& argument, std::int32_t& value);
void read(const HostBridge::Argument& argument, bool& value);
void read(const HostBridge::Argument& argument, double& value);

void deliver(bool onMainThread, std::function<void()> call);

template <class... T>
void arrive(bool onMainThread, void (*body)(T...), std::type_identity_t<T>... arguments) {
    deliver(onMainThread, [body, ... held = std::move(arguments)] { body(held...); });
}

class Registration {
public:
    template <class... T> Registration(const char* name, bool onMainThread, void (*body)(T...)) {
        add(name, sizeof...(T), [=](const HostBridge::Arguments& arguments) {
            std::tuple<T...> values;
            std::size_t i = 0;
            std::apply([&](T&... value) { (read(arguments[i++], value), ...); }, values);
            std::apply([&](T&... value) { arrive(onMainThread, body, value...); }, values);
        });
    }

private:
    static void add(const char* name, std::size_t count,
                    std::function<void(const HostBridge::Arguments&)> call);
};

} // namespace HostCallback

#define HOST_DEFINE(type, method, onMainThread, ...)                                                         \
    static void type##_##method(HOST_LIST(HOST_PARAMETER, __VA_ARGS__));                                     \
    extern "C" __attribute__((visibility("default"))) void Java_appbridge_##type##_##method(                 \
        [[maybe_unused]] void* environment, void* __VA_OPT__(, ) HOST_LIST(HOST_JAVA, __VA_ARGS__)) {        \
        HostCallback::arrive(onMainThread,                                                                   \
                             type##_##method __VA_OPT__(, ) HOST_LIST(HOST_COPY, __VA_ARGS__));              \
    }                                                                                                        \
    static const HostCallback::Registration type##_##method##_registration(#type "_" #method, onMainThread,  \
                                                                           type##_##method);                 \
    static void type##_##method(HOST_LIST(HOST_PARAMETER, __VA_ARGS__))

// These macros turn the parameter "(std::string)text" into "std::string text", "Java<std::string> text" and
// "copy(..., text)".
#define HOST_PARAMETER(parameter) HOST_TYPE parameter
#define HOST_TYPE(type) [[maybe_unused]] type
#define HOST_JAVA(parameter) HOST_JAVA_TYPE parameter
#define HOST_JAVA_TYPE(type) HostCallback::Java<type>
#define HOST_COPY(parameter) HostCallback::copy(environment, HOST_NAME parameter)
#define HOST_NAME(type)

#define HOST_LIST(make, ...)                                                                                 \
    __VA_OPT__(HOST_PICK(__VA_ARGS__, HOST_4, HOST_3, HOST_2, HOST_1)(make, __VA_ARGS__))
#define HOST_PICK(a, b, c, d, list, ...) list
#define HOST_1(make, a) make(a)
#define HOST_2(make, a, b) make(a), make(b)
#define HOST_3(make, a, b, c) make(a), make(b), make(c)
#define HOST_4(make, a, b, c, d) make(a), make(b), make(c), make(d)
