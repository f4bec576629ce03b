#pragma once

#include <string>

// What the store tells about a promoted app. KALONetworking fetches it, the settings keep it under the app's
// id, and the game's own ad shows it.
struct KALOAppInfo {
    std::string appId;
    std::string title; // empty: nothing is known about the app
    float score = 0;
    int ratings = 0;
    int reviews = 0;
    int minInstalls = 0;
    std::string installs;

    // A member that is missing or of another type keeps its default.
    static KALOAppInfo parseAppInfo(const std::string& reply);

    void setMemberDataToUserDefaults() const;
    // The result has no `appId`.
    static KALOAppInfo getMemberDataFromUserDefaults(const std::string& appId);

    // "9999", "12 thousands", "2 million"
    std::string getFormattedRatings() const;
    std::string getFormattedInstalls() const;
};
