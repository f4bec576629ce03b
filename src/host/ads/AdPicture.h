#pragma once

#include "engine/draw/DrawList.h"
#include "host/ads/HostAds.h"

#include <memory>
#include <optional>

class Node;

// Draws the page and the banner of `HostAds` in plain grey, so that nobody takes them for the game. Their
// nodes belong to no scene.
class AdPicture {
public:
    // Where a finger closes the page; window units.
    static Rect crossArea();

    // What the window shows: the game's picture, with the banner on it or the page in its place.
    const DrawList& over(const DrawList& game);

private:
    std::optional<HostAds::Page> drawnPage;
    std::shared_ptr<Node> page, banner;
    DrawList list;
};
