#include "battle/map/TeamSlots.h"

#include "core/TagManager.h"
#include "data/records/DBMyFighter.h"

#include <algorithm>

// The save counts slots from 1.

TeamSlots::TeamSlots(int type) : teamType(type), slots(TagManager::maxFighterInTeam(type)) {
    for (const auto& member : ProductData::getFighterList(teamType)) {
        const int slot = member->myFighter->getFighterOrder(teamType) - 1;
        if (slot >= 0 && slot < std::ssize(slots) && !slots[slot])
            slots[slot] = member;
        else
            member->myFighter->removeFighterFromTeam(teamType);
    }
}

int TeamSlots::toggle(const ProductData::Pointer& creature) {
    const bool isMember = holds(creature);
    const auto place = std::ranges::find(slots, isMember ? creature : nullptr);
    if (place == slots.end())
        return -1;
    const int slot = static_cast<int>(place - slots.begin());
    *place = isMember ? nullptr : creature;
    if (isMember)
        creature->myFighter->removeFighterFromTeam(teamType);
    else
        creature->myFighter->addFighterInTeam(teamType, slot + 1);
    return slot;
}

bool TeamSlots::holds(const ProductData::Pointer& creature) const {
    return std::ranges::count(slots, creature) > 0;
}

bool TeamSlots::canFight() const {
    return std::ssize(slots) - std::ranges::count(slots, nullptr) >= kFewestFighters;
}
