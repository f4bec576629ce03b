#include "host/ads/AdLines.h"

#include "host/ads/AdClasses.h"

#include <algorithm>
#include <sstream>

using enum AdLines::Word;

namespace {

struct Occasion {
    std::map<std::string, AdLines::Word> words;
    AdLines::Line usual;
};

const std::map<std::string, Occasion> kOccasions = {
    {"consent", {{{"given", Given}, {"refused", Refused}}, {{Given, 0.2}}}},
    {"load", {{{"loaded", Loaded}, {"failed", Failed}}, {{Loaded, 0.5}}}},
    {"video",
     {{{"completed", Completed}, {"closed", Closed}, {"failed", Failed}}, {{Completed, 5}, {Closed, 5}}}},
    {"interstitial", {{{"closed", Closed}, {"failed", Failed}}, {{Closed, 3}}}},
};

} // namespace

std::optional<AdLines::Line> AdLines::read(const std::string& key, const std::string& text) {
    const auto dot = key.find('.');
    const auto occasion = kOccasions.find(dot == std::string::npos ? key : key.substr(dot + 1));
    if (occasion == kOccasions.end() || (dot != std::string::npos && !AdClasses::has(key.substr(0, dot))))
        return {};

    Line line;
    std::istringstream list(text);
    for (std::string entry; std::getline(list, entry, ',');) {
        std::istringstream fields(entry);
        std::string word, rest;
        double seconds = 0;
        if (!(fields >> word >> seconds) || fields >> rest || seconds < 0 ||
            !occasion->second.words.contains(word))
            return {};
        line.push_back({occasion->second.words.at(word), seconds});
    }
    std::ranges::stable_sort(line, {}, &Report::seconds);
    return line;
}

void AdLines::set(const std::string& key, std::vector<Line> lines) {
    if (lines.empty())
        turns.erase(key);
    else
        turns[key] = std::move(lines);
}

AdLines::Line AdLines::next(const std::string& type, const std::string& occasion) {
    auto found = turns.find(AdClasses::shortName(type) + "." + occasion);
    if (found == turns.end())
        found = turns.find(occasion);
    if (found == turns.end())
        return kOccasions.at(occasion).usual;
    std::vector<Line>& lines = found->second;
    const Line line = lines.front();
    if (lines.size() > 1)
        lines.erase(lines.begin());
    return line;
}
