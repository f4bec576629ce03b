// The game's side of HostApp.java.

#include "engine/system/HostCallback.h"
#include "engine/tree/Engine.h"
#include "engine/tree/Screen.h"

#include <thread>

static const std::string kApp = "appbridge/HostApp";
static const std::string kGetText = "()Ljava/lang/String;";

// Sends each result back to Java, where it can be compared.
static void tell(const std::string& text) {
    HostBridge::call(kApp, "receive", "(Ljava/lang/String;)V", {text});
}

HOST_CALLBACK_ANY_THREAD(HostApp, onText, (std::string)text) {
    tell(HostBridge::callText(kApp, "echo", "(Ljava/lang/String;)Ljava/lang/String;", {text}));
}

HOST_CALLBACK_ANY_THREAD(HostApp, onTextForOtherThread, (std::string)text) {
    // Java doesn't know this new thread, so the bridge has to attach it. The join keeps the
    // captured text alive until it is sent.
    std::thread([&] { tell(text); }).join();
}

HOST_CALLBACK_ANY_THREAD(HostApp, onQuestions) {
    tell(HostBridge::callText(kApp, "describe", "(Ljava/lang/String;IZD)Ljava/lang/String;",
                              {"a", 7, true, 0.25}));
    auto isYes = [](const char* text) {
        return HostBridge::callBool(kApp, "isYes", "(Ljava/lang/String;)Z", {text}) ? "true" : "false";
    };
    tell(std::string("yes: ") + isYes("yes") + ", no: " + isYes("no"));
    auto get = [](const std::string& type, const char* method) {
        return "'" + HostBridge::callText(type, method, kGetText) + "'";
    };
    tell("null: " + get(kApp, "nothing"));
    // A Java exception left pending would spoil the JNI calls after it, so the answers below also
    // show that it was cleared.
    tell("exception: " + get(kApp, "fail"));
    tell("class: " + get("appbridge/Missing", "get"));
    tell("method: " + get(kApp, "missing"));
    tell(std::string("descriptor: ") + (HostBridge::callBool(kApp, "nothing", "()Z") ? "true" : "false"));
    // Asked a second time, because a failed search must give the same answer when it is repeated.
    tell("class again: " + get("appbridge/Missing", "get"));
    tell("method again: " + get(kApp, "missing"));
}

static int arrived = 0;
// The number expected next from each thread, so thread must be 0 to 3 and its numbers count up
// from 0.
static int next[4];
static bool inOrder = true;

HOST_CALLBACK(HostApp, onArrival, (int)thread, (int)number) {
    // Order is checked within a thread, not between threads. After the first mismatch inOrder
    // stays false and the counting of next stops.
    inOrder = inOrder && MainThread::isCurrent() && next[thread]++ == number;
    ++arrived;
}

HOST_CALLBACK_ANY_THREAD(HostApp, onFrame) {
    // Arrivals wait for the main thread, and the step lets them in before they are told.
    Engine::shared().step(Engine::kNominalFrame);
    tell(std::to_string(arrived) + (inOrder ? " in order" : " out of order"));
}
