#include "engine/system/HostBridge.h"

#include "engine/system/Log.h"

#include <memory>
#include <mutex>

namespace {

struct State {
    std::mutex lock;
    std::shared_ptr<const HostBridge::Handler> handler;
};

State& state() {
    static auto& shared = *new State;
    return shared;
}

// Whether the arguments match a descriptor such as "(Ljava/lang/String;I)V".
bool fits(std::string_view descriptor, const HostBridge::Arguments& arguments) {
    std::size_t place = 1;
    for (const HostBridge::Argument& argument : arguments) {
        constexpr std::string_view kinds[] = {"Ljava/lang/String;", "I", "Z", "D"};
        std::string_view kind = kinds[argument.index()];
        if (descriptor.substr(place, kind.size()) != kind)
            return false;
        place += kind.size();
    }
    return descriptor[place] == ')';
}

HostBridge::Argument ask(const std::string& classPath, const std::string& method,
                         const std::string& descriptor, const HostBridge::Arguments& arguments) {
    ASSERT(fits(descriptor, arguments), (classPath + "." + method + descriptor).c_str());
    std::shared_ptr<const HostBridge::Handler> handler;
    {
        std::lock_guard guard(state().lock);
        handler = state().handler;
    }
    // Without the lock: the handler may take long, or call the bridge again.
    if (handler && *handler)
        return (*handler)(classPath, method, descriptor, arguments);
    Log::once("No host app answers " + classPath + "." + method);
    return {};
}

template <class T> T held(const HostBridge::Argument& answer) {
    auto value = std::get_if<T>(&answer);
    return value ? *value : T();
}

} // namespace

namespace HostBridge {

void call(const std::string& classPath, const std::string& method, const std::string& descriptor,
          const Arguments& arguments) {
    ask(classPath, method, descriptor, arguments);
}

std::string callText(const std::string& classPath, const std::string& method, const std::string& descriptor,
                     const Arguments& arguments) {
    return held<std::string>(ask(classPath, method, descriptor, arguments));
}

bool callBool(const std::string& classPath, const std::string& method, const std::string& descriptor,
              const Arguments& arguments) {
    return held<bool>(ask(classPath, method, descriptor, arguments));
}

void setHandler(Handler handler) {
    auto fresh = std::make_shared<const Handler>(std::move(handler));
    std::lock_guard guard(state().lock);
    state().handler = std::move(fresh);
}

} // namespace HostBridge
