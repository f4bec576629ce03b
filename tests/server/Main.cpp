// Prints what the game reports: each request as it came, and below it the decoded pairs.
#include "server/RecordingServer.h"

#include <cstdlib>
#include <iostream>
#include <map>
#include <unistd.h>

namespace {

constexpr char kUsage[] = "usage: recording-server FOLDER [ANSWER [PORT]]\n"
                          "Then start the game with ./run --data FOLDER; it finds the address there.\n"
                          "ANSWER is now, late, never, 500 or half. Type one of them at any time, or release "
                          "for what is held back.\n";

// "never" is a delay too, only a very long one, so `release` sends that answer as well. "half"
// announces the whole body and breaks off within it.
const std::map<std::string, RecordingServer::Answer> kAnswers = {
    {"now", {.body = "ok\n"}},
    {"late", {.body = "ok\n", .delay = 5}},
    {"never", {.body = "ok\n", .delay = RecordingServer::kNever}},
    {"500", {.status = 500}},
    {"half", {.body = "half of a reply\n", .breaksOff = true}},
};

// Runs on a thread of the server while the server holds its lock, so the output of two requests
// can't mix. It must therefore call no member that takes the lock; `decodedPairs` is static and
// takes none.
void print(const std::string& requestLine) {
    std::cout << requestLine << '\n';
    for (const std::string& pair : RecordingServer::decodedPairs(requestLine))
        std::cout << "    " << pair << '\n';
    // Flushes, so that a request shows at once even when the output goes into a file or a pipe.
    std::cout << std::endl;
}

} // namespace

int main(int count, char** arguments) {
    const std::string first = count > 2 ? arguments[2] : "now";
    if (count < 2 || count > 4 || arguments[1][0] == '-' || !kAnswers.contains(first)) {
        std::cerr << kUsage;
        return 2;
    }
    // A port that isn't a number reads as 0 and so takes a free one.
    RecordingServer server(count > 3 ? std::atoi(arguments[3]) : 0, print);
    server.answerWith(kAnswers.at(first));
    // The address is checked first, so that no file without one is written.
    if (server.address().empty() || !server.introduceTo(arguments[1])) {
        std::cerr << "The port is taken, or the folder can't be written.\n";
        return 1;
    }
    std::cerr << "Listening on " << server.address() << '\n';
    for (std::string word; std::cin >> word;) {
        if (kAnswers.contains(word))
            server.answerWith(kAnswers.at(word));
        else if (word == "release")
            server.release();
        else
            std::cerr << kUsage;
    }
    pause(); // without a keyboard the server runs until it is killed
}
