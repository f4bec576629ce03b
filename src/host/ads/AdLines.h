#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

// What the stand-in networks report, and when: the `ad` lines of a host file (host/HostTable.h).
class AdLines {
public:
    enum class Word { Loaded, Failed, Completed, Closed, Given, Refused };

    struct Report {
        Word word;
        double seconds; // after the call
    };
    using Line = std::vector<Report>; // by time

    // The key is "load", "video", "interstitial" or "consent", perhaps with a class in front:
    // "IronSourceManager.load". None when key or text make no sense.
    static std::optional<Line> read(const std::string& key, const std::string& text);

    // The lines are used in turn, the last one for good. An empty list removes the key's earlier lines.
    void set(const std::string& key, std::vector<Line> lines);
    // The line whose turn it is when the Java class `type` is called. Lines for one class take precedence
    // over lines for all classes.
    Line next(const std::string& type, const std::string& occasion);

private:
    std::map<std::string, std::vector<Line>> turns;
};
