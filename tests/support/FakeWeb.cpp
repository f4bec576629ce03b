#include "support/FakeWeb.h"

#include "engine/tree/Screen.h"

#include <algorithm>

namespace {

void reply(Http::Handler handler, const Http::Answer& answer) {
    if (handler)
        MainThread::post([handler = std::move(handler), answer] { handler(answer); });
}

} // namespace

FakeWeb::FakeWeb() {
    Http::setTransport([this](const std::string& url, Http::Handler handler) {
        std::lock_guard guard(lock);
        urls.push_back(url);
        const auto known = std::ranges::find_if(
            answers, [&](const auto& entry) { return url.find(entry.first) != url.npos; });
        if (known != answers.end())
            reply(std::move(handler), known->second);
        else
            waiting.emplace_back(url, std::move(handler));
    });
}

FakeWeb::~FakeWeb() {
    Http::setTransport(nullptr);
}

std::vector<std::string> FakeWeb::requests() const {
    std::lock_guard guard(lock);
    return urls;
}

void FakeWeb::answer(const std::string& part, const std::string& body, int status) {
    const Http::Answer answer{true, status, body};
    std::lock_guard guard(lock);
    answers.insert(answers.begin(), {part, answer}); // the newest counts
    std::erase_if(waiting, [&](auto& request) {
        if (request.first.find(part) == request.first.npos)
            return false;
        reply(std::move(request.second), answer);
        return true;
    });
}
