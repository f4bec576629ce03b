#include "puzzles/pins/PinLevels.h"

namespace {

constexpr bool kUpright = true, kLying = false;
constexpr char kPull[] = "pin-pull.mp3", kCoins[] = "coin-movement.mp3", kStones[] = "stone-fall.mp3";

constexpr Vec2 kLong{1.05f, 1.05f}, kSlanting{1, 0.85f}, kShort{0.65f, 0.75f};
constexpr Vec2 kUp{0, 400}, kUpLeft{-400, 200}, kUpRight{400, 200};
constexpr Vec2 kGoldAbove{0, 170}, kGoldBelow{190, -230};
constexpr float kFloor = -385;

// A pin's blocker is the unseen wall that holds things up, so its upper edge must lie on that of the drawn
// rod. This one is for the long horizontal pins.
const PuzzleParts::Polygon kShelf{{-230, 24}, {230, 24}, {230, -34}};

// clang-format off
const PinLevel kLevels[] = {
    {.tower = "tower2.png",
     .pins = {{kLying, {{40, 20}, kLong}, kShelf, {500, 0}, {kCoins, kPull}}},
     .creature = {0, kFloor}, .gold = kGoldAbove,
     .tutorial = "Pull or touch the pin to move", .tutorialY = -20},

    {.tower = "tower2.png",
     .pins = {{kLying, {{40, 20}, kLong}, kShelf, {500, 0}, {kPull}},
              {kUpright, {{0, -280}, kLong}, {}, kUp, {kCoins, kPull}}},
     .creature = {-100, kFloor}, .gold = kGoldBelow,
     .tutorial = "Pins can block each other", .tutorialY = 60},

    {.tower = "tower3.png",
     .pins = {{kUpright, {{-95, 142}, kSlanting, 0, -57}, {{-230, 207}, {-225, 247}, {93, 44}}, kUpLeft, {kCoins, kPull}},
              {kUpright, {{-100, -76}, kSlanting, 0, -57}, {{-220, -19}, {-215, 20}, {83, -172}}, kUpLeft, {kPull}},
              {kUpright, {{100, -76}, kSlanting, 0, 57}, {{220, -19}, {215, 20}, {-83, -172}}, kUpRight, {kStones, kPull}}},
     .creature = {-100, kFloor}, .gold = kGoldAbove,
     .tutorial = "Stone can hurt dragon", .tutorialY = 287,
     .danger = PinLevel::Danger::Rocks,
     .dividers = {{{0, -280}, {30, 170}}},
     .ramps = {{{0, 111}, {210, 237}, {215, 205}}}},

    {.tower = "tower1.png",
     .pins = {{kUpright, {{-95, 51}, kSlanting, 20, -57}, {{-230, 117}, {-225, 156}, {93, -46}}, kUpLeft, {kCoins, kPull}},
              {kUpright, {{95, 51}, kSlanting, 20, 57}, {{230, 117}, {225, 156}, {-93, -46}}, kUpRight, {kCoins, kPull}}},
     .creature = {120, kFloor}, .gold = kGoldAbove,
     .tutorial = "Fire can damage gold", .tutorialY = 237,
     .danger = PinLevel::Danger::Fire,
     .dividers = {{{0, -230}, {30, 300}}}},

    {.tower = "tower2.png",
     .pins = {{kUpright, {{0, 185}, {0.95f, 0.85f}}, {}, kUp, {kPull}},
              {kLying, {{140, 23}, kShort}, {{-5, 26}, {280, 26}, {280, -30}}, {400, 0}, {kCoins, kPull}},
              {kLying, {{-140, 12}, kShort, 2, 180}, {{5, 26}, {-280, 26}, {-280, -30}}, {-400, 0}, {kStones, kPull}}},
     .creature = {-100, 70}, .gold = kGoldBelow,
     .tutorial = "Stone can hurt dragon", .tutorialY = -82,
     .danger = PinLevel::Danger::Stone},
};
// clang-format on

} // namespace

const PinLevel& PinLevel::of(int level) {
    return kLevels[level - 1];
}
