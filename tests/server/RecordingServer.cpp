/*
 * Runs an HTTP server on a thread of its own, whose pool handles each GET request in `serve`.
 * There the request is noted, shown to the callback and held back for as long as the current
 * answer says. One mutex guards the lines, the answer and the count of releases, and the waiting
 * requests give it up while they wait. The port is settled before the thread starts and doesn't
 * change after that, so reading it needs no lock.
 */
#include "server/RecordingServer.h"

#include <httplib.h>

#include <filesystem>
#include <fstream>

namespace {

constexpr char kLoopback[] = "127.0.0.1";
constexpr int kThreads = 16; // each answer that is held back takes one

// There is always at least one piece, an empty one for an empty text. `word` must not be empty, or
// the search would never move on.
std::vector<std::string> split(const std::string& text, const std::string& word) {
    std::vector<std::string> pieces;
    std::size_t start = 0;
    for (std::size_t cut; (cut = text.find(word, start)) != std::string::npos; start = cut + word.size())
        pieces.push_back(text.substr(start, cut - start));
    pieces.push_back(text.substr(start));
    return pieces;
}

// Splits before it decodes, so an encoded separator within a value does no harm. A key without a
// value becomes "key = ", and a plus sign stays one.
std::string decoded(const std::string& pair, const std::string& separator) {
    const auto parts = split(pair, separator);
    return httplib::detail::decode_url(parts.front() + " = " + (parts.size() > 1 ? parts[1] : ""), false);
}

} // namespace

RecordingServer::RecordingServer(int wantedPort, std::function<void(const std::string&)> onRequest)
    : http(std::make_unique<httplib::Server>()), onRequest(std::move(onRequest)) {
    http->Get(".*", [this](const httplib::Request& request, httplib::Response& response) {
        serve(request, response);
    });
    http->set_keep_alive_max_count(1); // otherwise `stop` waits for idle connections
    http->new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
    port = wantedPort == 0                             ? http->bind_to_any_port(kLoopback)
           : http->bind_to_port(kLoopback, wantedPort) ? wantedPort
                                                       : -1;
    // Without a port no thread is started, which is why the destructor asks whether there is one
    // to join.
    if (port < 0)
        return;
    thread = std::thread([this] { http->listen_after_bind(); });
    // Only a server that runs can be stopped.
    while (!http->is_running())
        std::this_thread::yield();
}

RecordingServer::~RecordingServer() {
    // The answer without a delay has to be set before the release. The other way round, a request
    // that came between the two could be held back again, and `stop` and the join would wait for
    // it.
    answerWith({});
    release();
    http->stop();
    if (thread.joinable())
        thread.join();
}

std::string RecordingServer::address() const {
    return port < 0 ? "" : std::string("http://") + kLoopback + ":" + std::to_string(port);
}

bool RecordingServer::introduceTo(const std::string& folder) const {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    std::ofstream file(std::filesystem::path(folder) / "accounts.json");
    // `std::endl` flushes, so a folder that can't be written shows in the state of the stream.
    // That also covers a failure to create it.
    return static_cast<bool>(file << R"({"serverHost": ")" << address() << "\"}" << std::endl);
}

void RecordingServer::answerWith(Answer next) {
    // A request that is already held back keeps the answer it was given.
    const std::lock_guard guard(lock);
    answer = std::move(next);
}

void RecordingServer::release() {
    const std::lock_guard guard(lock);
    // A count and not a flag: it frees those who wait now and holds nothing open for later
    // requests, which start from the new number.
    ++releases;
    released.notify_all();
}

std::vector<std::string> RecordingServer::requestLines() const {
    const std::lock_guard guard(lock);
    return lines;
}

std::vector<std::string> RecordingServer::decodedPairs(const std::string& requestLine) {
    const auto mark = requestLine.find('?');
    if (mark == std::string::npos)
        return {};
    std::vector<std::string> pairs;
    // Takes what lies between the question mark and the last space: "GET /p?a=1&b HTTP/1.1" leaves
    // "a=1&b", which gives "a = 1" and "b = ".
    for (const std::string& pair :
         split(requestLine.substr(mark + 1, requestLine.rfind(' ') - mark - 1), "&")) {
        if (const std::string_view list = "data="; pair.starts_with(list)) {
            // "data=x-ludobrite-1-kalo-y-ludobrite-2" gives "data: x = 1" and "data: y = 2".
            for (const std::string& entry : split(pair.substr(list.size()), "-kalo-"))
                pairs.push_back("data: " + decoded(entry, "-ludobrite-"));
        } else {
            pairs.push_back(decoded(pair, "="));
        }
    }
    return pairs;
}

void RecordingServer::serve(const httplib::Request& request, httplib::Response& response) {
    std::unique_lock guard(lock);
    // Noted before the wait, so a request can be seen while its answer is still held back.
    lines.push_back(request.method + " " + request.target + " " + request.version);
    // The lock is held during the call, so the callback must not use a member that takes it.
    if (onRequest)
        onRequest(lines.back());
    const Answer given = answer;
    released.wait_for(guard, std::chrono::duration<double>(given.delay),
                      [this, before = releases] { return releases != before; });

    response.status = given.status;
    if (!given.breaksOff)
        return response.set_content(given.body, "text/plain");
    // Announces the full length but sends only half, 8 bytes of 16 for "half of a reply", and then
    // gives up the connection. The answer is captured by value because this runs after `serve` has
    // returned.
    response.set_content_provider(given.body.size(), "text/plain",
                                  [given](std::size_t, std::size_t, httplib::DataSink& sink) {
                                      sink.write(given.body.data(), given.body.size() / 2);
                                      return false;
                                  });
}
