#pragma once

#include "core/Numbers.h"
#include "data/records/DBProductInfo.h"

#include <vector>

// What the creature market lists, and what its creatures cost. No function touches a node.
namespace MarketRules {

struct Offer {
    DBProductInfo::Pointer creature;
    ResourceEntry price; // as the content gives it

    int videosNeeded() const;
    // Always less than `videosNeeded`, even if the content has lowered that number since: the last video buys
    // the creature.
    int videosSeen() const;
    // Each video lowers the price by the same share.
    ResourceEntry priceAfterVideos() const;
    // Stored at once; 0 forgets the creature.
    void setVideosSeen(int count) const;
};

// `creatures` must be sorted by level, the lowest first. The result begins with those that the player's level
// has reached, from the highest level down; the others follow from the lowest up. A creature whose price is
// not a single amount is left out, with a log line.
std::vector<Offer> offers(const DBProductInfo::List& creatures, int playerLevel);

} // namespace MarketRules
