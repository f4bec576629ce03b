/*
 * Checks the table that answers the game's calls to its host: the file it reads, the answers it
 * has, its reports of what it can't answer, and the calls it makes into the game. Two callbacks
 * note in one shared list what reached them, one on the main thread and one on the thread that
 * called. A call into the game leaves when advance() reaches its time; the one for the main thread
 * then also waits for a step of the bench.
 */
#include "host/HostTable.h"
#include "engine/system/Files.h"
#include "engine/system/HostCallback.h"
#include "engine/system/Settings.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

#include <thread>

// Never cleared, so the sizes expected below hold for a single run of the test in a process.
static std::vector<std::string> arrived;

HOST_CALLBACK(test_Class, onMain, (std::string)text, (int)whole, (bool)truth, (double)real) {
    EXPECT_TRUE(MainThread::isCurrent());
    arrived.push_back(text + std::to_string(whole) + (truth ? "y" : "n") + std::to_string(real));
}

HOST_CALLBACK_ANY_THREAD(test_Class, onItsThread) {
    EXPECT_FALSE(MainThread::isCurrent());
    arrived.push_back("at once");
}

static const char* const kText = "()Ljava/lang/String;";

TEST(HostTable, AnswersFromItsFileAndReportsWhatIsMissing) {
    std::string file = Files::writableFolder() + "host.txt";
    // Only the first = splits a line, so adOrder keeps its own. Two answers for one method are
    // given in turn and the last one stays: false, true, true.
    ASSERT_TRUE(Files::write(file, "# comment\n"
                                   "remote adOrder = a=1, b\n"
                                   "answer ApplicationManager.isConnectedToInternet = false\n"
                                   "answer ApplicationManager.isConnectedToInternet = true\n"
                                   "device deviceName = Pixel 7\n"
                                   "nonsense\n"));
    HostTable::install();
    HostTable::record(true);
    // Has to begin before the file is read, as its bad sixth line is reported during the reading.
    testing::internal::CaptureStderr();
    HostTable::readFile(file);
    auto remote = [](const std::string& key) {
        return HostBridge::callText("appbridge/FirebaseManager", "getRemoteConfigValue",
                                    "(Ljava/lang/String;)Ljava/lang/String;", {key});
    };
    EXPECT_EQ(remote("adOrder"), "a=1, b");
    EXPECT_EQ(remote("unset"), "");
    for (bool expected : {false, true, true})
        EXPECT_EQ(HostBridge::callBool("appbridge/ApplicationManager", "isConnectedToInternet", "()Z"),
                  expected);
    EXPECT_EQ(Settings::getText("deviceName"), "Pixel 7");
    EXPECT_EQ(HostBridge::callText("appbridge/ApplicationManager", "getDeviceOSVersion", kText), "13");
    for (int i = 0; i < 2; ++i) // the missing method is logged only once
        EXPECT_EQ(HostBridge::callText("appbridge/Nothing", "get", kText), "");
    // The descriptor is part of the method's identity: the text answer "13" doesn't serve a call
    // that wants a bool.
    EXPECT_FALSE(HostBridge::callBool("appbridge/ApplicationManager", "getDeviceOSVersion", "()Z"));
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              file + ":6: not understood: nonsense\n" +
                  "The host table has no method Nothing.get()Ljava/lang/String;\n"
                  "The host table has no method ApplicationManager.getDeviceOSVersion()Z\n");
    // 2 remote values, 3 questions about the connection, 1 version, 2 calls to Nothing and 1 with
    // the other descriptor: calls without an answer are recorded too.
    ASSERT_EQ(HostTable::recorded().size(), 9u);
    EXPECT_EQ(HostTable::recorded()[0].name, "FirebaseManager.getRemoteConfigValue");
    EXPECT_EQ(std::get<std::string>(HostTable::recorded()[0].arguments[0]), "adOrder");
}

TEST(HostTable, CallsTheGameFromAnotherThread) {
    Bench bench;
    HostTable::callGame(0.1, "test/Class", "onMain", {"late", 2, false, 0.5});
    HostTable::callGame(0, "test/Class", "onMain", {"é", 1, true, 0.25});
    // Texts are converted to the types that the callback declares, here a whole number, a truth
    // value and a real number.
    HostTable::callGame(0, "test/Class", "onMain", {"texts ", "7", "true", "1.5"});
    HostTable::callGame(0, "test/Class", "onItsThread");
    // The list is read right after this, so advance() must not return before the call on the other
    // thread is over.
    HostTable::advance(0);
    EXPECT_EQ(arrived, (std::vector<std::string>{"at once"}));
    bench.step();
    EXPECT_EQ(arrived, (std::vector<std::string>{"at once", "é1y0.250000", "texts 7y1.500000"}));
    HostTable::advance(0.1);
    bench.step();
    EXPECT_EQ(arrived.size(), 4u);
    EXPECT_FALSE(HostCallback::call("test/Class", "onMain", {"too few"}));
    EXPECT_FALSE(HostCallback::call("test/Class", "onNothing"));
}
