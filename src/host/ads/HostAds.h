#pragma once

#include "host/ads/AdLines.h"

#include <optional>
#include <string>
#include <vector>

// The ad networks' side on Linux. It knows the game only as Java does: it is called through the host table
// and answers through it. HostTable.h tells how its answers are scripted. Safe from any thread.
namespace HostAds {

// The ad that covers the game, or the other app that a promotion has opened.
struct Page {
    std::string heading, kind, detail;
    bool isVideo = false;
    bool isCompleted = false;
    std::optional<int> secondsLeft; // none: it stands until the player closes it

    bool operator==(const Page&) const = default;
};

// -- for the host table

void install();
// Forgets lines, loaded ads, page and banner.
void reset();
void setLines(const std::string& key, std::vector<AdLines::Line> lines);
// Passes all due reports to the host table.
void advance(double seconds);

// -- for whoever runs the frames

// To be called between two frames. Shows what the game has asked for; an ad waits until the one before it has
// closed.
void raisePage();
std::optional<Page> page();
// Closes the page as the player does. The ad reports only that it has closed; its later reports are dropped.
void closePage();
bool isBannerShown();

} // namespace HostAds
