#pragma once

#include <functional>
#include <string>

// Requests to the web. A request belongs to the application and outlives the screen that sends it. Its
// handler is called on the main thread, also when no answer comes. No request is repeated, and the game does
// not wait for requests when it ends.
namespace Http {

struct Answer {
    bool answered = false; // false: no connection, time-out, broken off
    int status = 0;
    std::string body;
};

using Handler = std::function<void(const Answer&)>;

// Sends the address exactly as it stands, so the caller must have encoded it.
void get(const std::string& url, Handler handler);

// Takes the place of the network until it is set to null: tests record requests and answer them.
using Transport = std::function<void(const std::string& url, Handler handler)>;
void setTransport(Transport transport);

} // namespace Http
