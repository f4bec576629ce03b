#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace httplib {
class Server;
struct Request;
struct Response;
} // namespace httplib

// The report server's stand-in on the loopback address: it notes every request and answers as it was told.
// A fixture for tests; Main.cpp makes it a program that prints what the game sends. Safe from any thread.
class RecordingServer {
public:
    struct Answer {
        int status = 200;
        std::string body;
        double delay = 0;       // seconds; `release` ends it early
        bool breaksOff = false; // in the middle of the body
    };
    static constexpr double kNever = 1e6;

    // Port 0 takes a free one. `onRequest` gets each request line, one at a time.
    explicit RecordingServer(int port = 0, std::function<void(const std::string&)> onRequest = {});
    ~RecordingServer();

    // "http://127.0.0.1:8642"; empty when the port is taken.
    std::string address() const;
    // Writes the accounts file that makes a game with this writable folder report here.
    [[nodiscard]] bool introduceTo(const std::string& folder) const;

    // Applies to the requests from now on.
    void answerWith(Answer answer);
    // Sends the answers that are being held back.
    void release();

    // As they came: "GET /path?query HTTP/1.1".
    std::vector<std::string> requestLines() const;
    // The pairs of a request line, decoded: "key = value". Those in its `data` list are given one by one, as
    // "data: key = value".
    static std::vector<std::string> decodedPairs(const std::string& requestLine);

private:
    void serve(const httplib::Request& request, httplib::Response& response);

    const std::unique_ptr<httplib::Server> http;
    const std::function<void(const std::string&)> onRequest;
    int port;
    std::thread thread;

    mutable std::mutex lock;
    std::condition_variable released;
    int releases = 0;
    Answer answer;
    std::vector<std::string> lines;
};
