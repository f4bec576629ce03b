#pragma once

#include "data/ProductData.h"

// The six places of a campaign's team, while the player chooses it. Every change is saved at once. A member's
// slot says nothing about his place on the field.
class TeamSlots {
public:
    static constexpr int kFewestFighters = 2;

    // Members for whom there is no slot leave the team.
    explicit TeamSlots(int teamType);

    // A member leaves; anybody else takes the first free slot. Returns the slot that has changed, or -1 when
    // all are taken.
    int toggle(const ProductData::Pointer& creature);
    bool holds(const ProductData::Pointer& creature) const;
    bool canFight() const;
    // In the order of the slots; null for a free slot.
    const ProductData::List& members() const { return slots; }

private:
    int teamType;
    ProductData::List slots;
};
