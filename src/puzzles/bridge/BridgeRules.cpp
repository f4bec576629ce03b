#include "puzzles/bridge/BridgeRules.h"

#include <iterator>

namespace {

using enum BrickType;
using enum BridgeSlot::Role;

constexpr float kPlank = 90; // the width of a plank
constexpr Bond kAsDrawn{}, kNoBond{.isShown = false}, kTurnedLeft{.rotation = -90},
    kTurnedRight{.rotation = 90};
constexpr int kPlanksToTipOver = 3;

const BridgeCrossGameLevel kLevels[] = {
    {{{BondedPlank, 1}}, 25, {}, {{BondedPlank, {0, 0}}}},
    {{{BondedPlank, 2}},
     75,
     {{5, -250}},
     {
         {BondedPlank, {-kPlank / 2 - 5, 0}, kRequired, kAsDrawn, kNoBond},
         {BondedPlank, {kPlank / 2 + 5, 0}, kRequired, kTurnedLeft},
     }},
    {{{BondedPlank, 1}},
     135,
     {{55, -250}, {-52, -250}},
     {
         {BondedPlank, {-kPlank, 0}, kFixed, kAsDrawn, kNoBond},
         {BondedPlank, {kPlank, 0}, kFixed, kNoBond},
         {BondedPlank, {0, 0}, kRequired, kTurnedLeft, kTurnedRight, 2},
     }},
    {{{BondedPlank, 2}, {LeftBrace, 1}, {RightBrace, 1}},
     75,
     {},
     {
         {BondedPlank, {-kPlank / 2, 0}, kRequired, kAsDrawn, kNoBond},
         {BondedPlank, {kPlank / 2, 0}, kRequired, kTurnedLeft, kAsDrawn, 2},
         {.type = LeftBraceSlot, .at = {5 - kPlank / 2, -50}, .z = 0},
         {.type = RightBraceSlot, .at = {kPlank / 2 - 5, -50}, .z = 0},
     }},
    {{{Plank, 3}, {LeftBrace, 1}, {RightBrace, 1}},
     130,
     {{0, -350}},
     {
         {Plank, {0, 0}},
         {LeftPlank, {-kPlank, 0}},
         {RightPlank, {kPlank, 0}},
         {LeftBraceSlot, {-kPlank, -50}},
         {RightBraceSlot, {kPlank, -50}},
         {Plank, {0, -50}, kDecoy},
         {Plank, {kPlank, -50}, kDecoy},
         {Plank, {-kPlank, -50}, kDecoy},
         {Plank, {0, -100}, kDecoy},
         {Plank, {kPlank, -100}, kDecoy},
         {Plank, {-kPlank, -100}, kDecoy},
         {LeftBraceSlot, {-kPlank, 0}, kDecoy, kNoBond},
         {LeftBraceSlot, {-kPlank, -100}, kDecoy, kNoBond},
         {RightBraceSlot, {kPlank, 0}, kDecoy, kNoBond},
         {RightBraceSlot, {kPlank, -100}, kDecoy, kNoBond},
     },
     true},
};

BrickType kindOf(BrickType type) {
    switch (type) {
    case LeftPlank:
    case RightPlank:
        return Plank;
    case LeftBraceSlot:
        return LeftBrace;
    case RightBraceSlot:
        return RightBrace;
    default:
        return type;
    }
}

} // namespace

const BridgeCrossGameLevel& BridgeCrossGameLevel::of(int level) {
    return kLevels[level % std::size(kLevels)];
}

bool BridgeRules::checkPatternType(BrickType a, BrickType b) {
    return kindOf(a) == kindOf(b);
}

BridgeRules::Crossing BridgeRules::crossing(const BridgeCrossGameLevel& level,
                                            const std::vector<bool>& filled) {
    int missing = 0, planks = 0;
    for (std::size_t i = 0; i < level.slots.size(); ++i) {
        if (level.slots[i].role != kRequired)
            continue;
        missing += !filled[i];
        planks += filled[i] && kindOf(level.slots[i].type) == Plank;
    }
    return missing == 0                 ? Crossing::Holds
           : planks == kPlanksToTipOver ? Crossing::TipsOver
                                        : Crossing::Collapses;
}
