/*
 * Sends real requests to a small web server that runs in this process and checks the answers
 * `Http` hands back. Requests go out at once, but their callbacks run on the main thread while the
 * bench steps, so each test steps until it has counted all its answers. The server echoes the
 * address it was asked for and counts how many slow requests are open at the same time.
 */
#include "engine/system/Http.h"
#include "support/Bench.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <chrono>
#include <thread>

namespace {

// A web server on this machine that tells what it was asked for.
class Server {
public:
    Server() {
        // Must be registered before the pattern below, which matches every path: httplib takes the
        // first handler that fits.
        http.Get("/slow", [this](const httplib::Request&, httplib::Response& answer) {
            int now = ++slow;
            // Raises the maximum without a lock. If another thread was quicker, the failed
            // exchange loads its value into `most`, and the loop ends once that is not below
            // `now`.
            for (int most = mostAtOnce; most < now && !mostAtOnce.compare_exchange_weak(most, now);) {
            }
            // Waits until four connections have come, which takes longer on a busy machine.
            for (int waited = 0; waited < 30 || (mostAtOnce < 4 && waited < 1000); waited += 10)
                std::this_thread::sleep_for(std::chrono::milliseconds(10));
            --slow;
            answer.set_content("late", "text/plain");
        });
        http.Get(".*", [](const httplib::Request& request, httplib::Response& answer) {
            answer.status = request.path == "/missing" ? 404 : 200;
            // The target is the address as it was sent, undecoded. The zero byte shows that a body
            // isn't cut off there.
            answer.set_content(request.target + std::string("\0|", 2), "text/plain");
        });
        http.set_keep_alive_max_count(1); // otherwise the destructor waits for idle connections
        // Twelve threads are more than the nine slow requests, so a limit of four can't come from
        // the server.
        http.new_task_queue = [] { return new httplib::ThreadPool(12); };
        // The port is bound before the thread starts, so `url` is right as soon as the constructor
        // returns.
        port = http.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { http.listen_after_bind(); });
    }
    ~Server() {
        http.stop();
        thread.join();
    }
    std::string url(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }

    std::atomic<int> slow = 0, mostAtOnce = 0;

private:
    httplib::Server http;
    int port = 0;
    std::thread thread;
};

// Answers arrive only through steps, and the limit of 2000 keeps a lost one from hanging the test.
// ASSERT leaves only this function, and the caller goes on.
template <class Condition> void stepUntil(Bench& bench, Condition isDone) {
    for (int i = 0; i < 2000 && !isDone(); ++i) {
        bench.step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_TRUE(isDone());
}

} // namespace

TEST(Http, SendsTheAddressUnchangedAndAnswersOnTheMainThread) {
    Bench bench;
    Server server;
    Http::Answer found, missing, refused;
    int answers = 0;
    auto into = [&](Http::Answer& place) {
        return [&](const Http::Answer& answer) {
            EXPECT_TRUE(MainThread::isCurrent());
            place = answer;
            ++answers;
        };
    };
    Http::get(server.url("/a/../b?a=%20b&c=%E2%82%AC"), into(found));
    Http::get(server.url("/missing"), into(missing));
    // Nothing is expected to listen on port 1, and the next address is no web address. Both must
    // still call back, which makes four answers.
    Http::get("http://127.0.0.1:1/", into(refused));
    Http::get("file:///etc/hostname", into(refused));
    EXPECT_EQ(answers, 0);
    stepUntil(bench, [&] { return answers == 4; });

    EXPECT_TRUE(found.answered);
    EXPECT_EQ(found.status, 200);
    // 26 characters of address plus the 2 added bytes. Neither the dots nor the escapes were
    // resolved.
    EXPECT_EQ(found.body, std::string("/a/../b?a=%20b&c=%E2%82%AC\0|", 28));
    EXPECT_TRUE(missing.answered);
    EXPECT_EQ(missing.status, 404);
    EXPECT_FALSE(refused.answered);
    EXPECT_EQ(refused.body, "");
}

TEST(Http, KeepsToFourConnectionsAndMayAskAgainInAnAnswer) {
    Bench bench;
    Server server;
    int answers = 0;
    for (int i = 0; i < 9; ++i)
        Http::get(server.url("/slow"), [&](const Http::Answer& answer) {
            EXPECT_EQ(answer.body, "late");
            // The ninth answer sends a tenth request from within its callback, which must not
            // block or get lost.
            if (++answers == 9)
                Http::get(server.url("/last"), [&](const Http::Answer&) { ++answers; });
        });
    stepUntil(bench, [&] { return answers == 10; });
    // Less than four would mean that requests wait needlessly, more that the limit is broken.
    EXPECT_EQ(server.mostAtOnce, 4);
}
