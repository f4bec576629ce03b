// The bridge to a Java host app, used when a Java machine has loaded the library. Calls go to static methods
// of the app's classes.

#include "engine/system/HostBridge.h"
#include "engine/system/HostCallback.h"
#include "engine/system/Log.h"

#include <jni.h>

#include <mutex>
#include <unordered_map>

namespace {

constexpr jint kVersion = JNI_VERSION_1_6;

JavaVM* machine = nullptr;
jobject classLoader = nullptr; // the app's own: threads that Java didn't start would only find Java's classes
jmethodID loadClass = nullptr;

// A JDK's jni.h hands the environment out as a void*, a phone's as a JNIEnv*.
template <class Environment> JNIEnv* attachBy(jint (JavaVM::*attach)(Environment**, void*)) {
    Environment* environment = nullptr;
    return (machine->*attach)(&environment, nullptr) == JNI_OK ? static_cast<JNIEnv*>(environment) : nullptr;
}

// The environment of this thread. A thread that Java didn't start joins the machine for the rest of its life,
// as a daemon that Java doesn't wait for at exit.
JNIEnv* currentEnvironment() {
    void* environment = nullptr;
    if (machine->GetEnv(&environment, kVersion) == JNI_OK)
        return static_cast<JNIEnv*>(environment);
    JNIEnv* const attached = attachBy(&JavaVM::AttachCurrentThreadAsDaemon);
    if (!attached)
        return nullptr;
    struct Leaver {
        ~Leaver() { machine->DetachCurrentThread(); }
    };
    static thread_local Leaver atThreadEnd;
    static_cast<void>(atThreadEnd);
    return attached;
}

// -- texts: Java's own "modified UTF-8" would break every character beyond the first 65,536, emoji above all

std::u16string toUtf16(const std::string& text) {
    std::u16string out;
    for (std::size_t i = 0; i < text.size();) {
        unsigned char first = text[i++];
        int more = first < 0x80   ? 0
                   : first < 0xC2 ? -1
                   : first < 0xE0 ? 1
                   : first < 0xF0 ? 2
                   : first < 0xF5 ? 3
                                  : -1;
        char32_t code = more <= 0 ? first : first & (0x3F >> more);
        std::size_t place = i;
        for (int rest = more; rest > 0; --rest, ++place) {
            if (place == text.size() || (text[place] & 0xC0) != 0x80) {
                more = -1;
                break;
            }
            code = code << 6 | (text[place] & 0x3F);
        }
        bool isOverlong = (more == 2 && code < 0x800) || (more == 3 && code < 0x10000);
        if (more < 0 || isOverlong || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) {
            out += u'\uFFFD';
            continue; // with the next byte
        }
        i = place;
        if (code >= 0x10000) {
            out += static_cast<char16_t>(0xD7C0 + (code >> 10));
            out += static_cast<char16_t>(0xDC00 + (code & 0x3FF));
        } else {
            out += static_cast<char16_t>(code);
        }
    }
    return out;
}

std::string toUtf8(const std::u16string& text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t code = text[i];
        bool isPair = (code & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
        if (isPair)
            code = 0x10000 + ((code & 0x3FF) << 10) + (text[++i] & 0x3FF);
        else if ((code & 0xF800) == 0xD800)
            code = 0xFFFD;
        int more = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        constexpr unsigned char starts[] = {0, 0xC0, 0xE0, 0xF0};
        out += static_cast<char>(starts[more] | code >> (6 * more));
        while (more-- > 0)
            out += static_cast<char>(0x80 | (code >> (6 * more) & 0x3F));
    }
    return out;
}

jstring toJava(JNIEnv* java, const std::string& text) {
    std::u16string units = toUtf16(text);
    return java->NewString(reinterpret_cast<const jchar*>(units.data()), static_cast<jsize>(units.size()));
}

std::string fromJava(JNIEnv* java, jstring text) {
    if (!text)
        return {};
    std::u16string units(static_cast<std::size_t>(java->GetStringLength(text)), u'\0');
    java->GetStringRegion(text, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));
    return toUtf8(units);
}

// -- calls

// True when Java had thrown. Until the exception is cleared, nothing else may be called.
bool clearException(JNIEnv* java) {
    if (!java->ExceptionCheck())
        return false;
    java->ExceptionClear();
    return true;
}

struct Method {
    jclass type = nullptr;
    jmethodID id = nullptr;
};

// Methods that were found are kept for good: a remote setting may be read in every frame.
Method findMethod(JNIEnv* java, const std::string& classPath, const std::string& name,
                  const std::string& descriptor) {
    static auto& lock = *new std::mutex;
    static auto& known = *new std::unordered_map<std::string, Method>;
    std::string key = classPath + "." + name + descriptor;
    {
        std::lock_guard guard(lock);
        if (auto method = known.find(key); method != known.end())
            return method->second;
    }
    std::string dotted = classPath;
    for (char& c : dotted)
        c = c == '/' ? '.' : c;
    jstring className = toJava(java, dotted);
    auto type = static_cast<jclass>(java->CallObjectMethod(classLoader, loadClass, className));
    if (clearException(java) || !type) {
        Log::once("The host app has no class " + classPath);
        return {};
    }
    jmethodID id = java->GetStaticMethodID(type, name.c_str(), descriptor.c_str());
    if (clearException(java) || !id) {
        Log::once("The host app has no method " + key);
        return {};
    }
    std::lock_guard guard(lock);
    Method& method = known[key];
    if (!method.id) // otherwise another thread was quicker
        method = {static_cast<jclass>(java->NewGlobalRef(type)), id};
    return method;
}

HostBridge::Argument callMethod(JNIEnv* java, const Method& method, char result, const jvalue* arguments) {
    switch (result) {
    case 'Z':
        return java->CallStaticBooleanMethodA(method.type, method.id, arguments) == JNI_TRUE;
    case ';': {
        auto text = static_cast<jstring>(java->CallStaticObjectMethodA(method.type, method.id, arguments));
        return java->ExceptionCheck() ? std::string() : fromJava(java, text);
    }
    default:
        java->CallStaticVoidMethodA(method.type, method.id, arguments);
        return {};
    }
}

HostBridge::Argument callJava(const std::string& classPath, const std::string& method,
                              const std::string& descriptor, const HostBridge::Arguments& arguments) {
    JNIEnv* java = currentEnvironment();
    // The local frame releases the texts made for this call, however long the calling thread lives.
    if (!java || java->PushLocalFrame(static_cast<jint>(arguments.size()) + 8) != JNI_OK) {
        Log::line("Java can't be called from this thread: " + classPath + "." + method);
        return {};
    }
    HostBridge::Argument answer;
    if (Method found = findMethod(java, classPath, method, descriptor); found.id) {
        std::vector<jvalue> values(arguments.size());
        for (std::size_t i = 0; i < values.size(); ++i) {
            if (auto text = std::get_if<std::string>(&arguments[i]))
                values[i].l = toJava(java, *text);
            else if (auto whole = std::get_if<std::int32_t>(&arguments[i]))
                values[i].i = *whole;
            else if (auto truth = std::get_if<bool>(&arguments[i]))
                values[i].z = *truth;
            else
                values[i].d = std::get<double>(arguments[i]);
        }
        answer = callMethod(java, found, descriptor.back(), values.data());
        if (clearException(java)) {
            Log::line("The host app failed in " + classPath + "." + method);
            answer = {};
        }
    }
    java->PopLocalFrame(nullptr);
    return answer;
}

// The loader that knows the app's classes: the one of the thread that is loading the library.
jobject findClassLoader(JNIEnv* java) {
    jclass thread = java->FindClass("java/lang/Thread");
    jmethodID current = java->GetStaticMethodID(thread, "currentThread", "()Ljava/lang/Thread;");
    jmethodID loader = java->GetMethodID(thread, "getContextClassLoader", "()Ljava/lang/ClassLoader;");
    jobject self = java->CallStaticObjectMethod(thread, current);
    if (clearException(java) || !self)
        return nullptr;
    jobject found = java->CallObjectMethod(self, loader);
    return clearException(java) ? nullptr : found;
}

} // namespace

std::string HostCallback::copy(void* environment, JavaText text) {
    return fromJava(static_cast<JNIEnv*>(environment), static_cast<jstring>(text));
}

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* loadingMachine, void*) {
    machine = loadingMachine;
    void* environment = nullptr;
    if (machine->GetEnv(&environment, kVersion) != JNI_OK)
        return JNI_ERR;
    auto java = static_cast<JNIEnv*>(environment);
    jobject loader = findClassLoader(java);
    if (!loader)
        return JNI_ERR;
    classLoader = java->NewGlobalRef(loader);
    loadClass = java->GetMethodID(java->FindClass("java/lang/ClassLoader"), "loadClass",
                                  "(Ljava/lang/String;)Ljava/lang/Class;");
    HostBridge::setHandler(callJava);
    return kVersion;
}
