#pragma once

#include "engine/system/HostBridge.h"

#include <cstddef>
#include <list>
#include <string>
#include <type_traits>

// How the game calls a static method of the host app, from any thread:
//
//     HostMethod::call<JavaClasses::kApplicationManager, "isGameInstalledWithPackageName", bool>(packageId)
//
// The descriptor follows from the types: std::string, int, bool or double for the arguments; std::string,
// bool or none for the result. The names are fixed at compile time, so the library knows every method that it
// can call, and a test checks that the sample host has them all. Not for use while the library is being
// loaded.
namespace HostMethod {

// A text as the argument of a template.
template <std::size_t size> struct Name {
    constexpr Name(const char (&letters)[size]) { std::char_traits<char>::copy(text, letters, size); }
    constexpr bool empty() const { return size == 1; }

    char text[size] = {};
};

struct Signature {
    std::string classPath, method, descriptor;
};

// The signatures of all methods that a `call` in the program names, even if that `call` never runs.
const std::list<Signature>& all();

// -- what `call` is made of

const Signature& add(Signature signature);

template <class T> struct Java;
template <> struct Java<void> { static constexpr char kType[] = "V"; };
template <> struct Java<bool> { static constexpr char kType[] = "Z"; };
template <> struct Java<int> { static constexpr char kType[] = "I"; };
template <> struct Java<double> { static constexpr char kType[] = "D"; };
template <> struct Java<std::string> { static constexpr char kType[] = "Ljava/lang/String;"; };

template <class Result, class... T> std::string descriptor() {
    return (std::string("(") + ... + Java<T>::kType) + ")" + Java<Result>::kType;
}

template <Name classPath, Name method, class Result, class... T>
inline const Signature& kSignature = add({classPath.text, method.text, descriptor<Result, T...>()});

template <Name classPath, Name method, class Result = void, class... T> Result call(const T&... arguments) {
    const Signature& named = kSignature<classPath, method, Result, T...>;
    if constexpr (std::is_void_v<Result>)
        return HostBridge::call(named.classPath, named.method, named.descriptor, {arguments...});
    else if constexpr (std::is_same_v<Result, bool>)
        return HostBridge::callBool(named.classPath, named.method, named.descriptor, {arguments...});
    else
        return HostBridge::callText(named.classPath, named.method, named.descriptor, {arguments...});
}

} // namespace HostMethod
