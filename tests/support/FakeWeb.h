#pragma once

#include "engine/system/Http.h"

#include <mutex>
#include <string>
#include <utility>
#include <vector>

// Stands in for the network while it lives: remembers what was asked for, and answers as it was told to.
// Requests for which it has no answer wait for ever.
class FakeWeb {
public:
    FakeWeb();
    ~FakeWeb();

    // The addresses so far, in order.
    std::vector<std::string> requests() const;
    // Answers all requests whose address contains `part`, also those that are waiting already. The answer
    // comes with the next frame.
    void answer(const std::string& part, const std::string& body, int status = 200);

private:
    mutable std::mutex lock;
    std::vector<std::string> urls;
    std::vector<std::pair<std::string, Http::Handler>> waiting;
    std::vector<std::pair<std::string, Http::Answer>> answers;
};
