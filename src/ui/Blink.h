#pragma once

#include <cstdint>

class Node;

// How a button asks to be tapped: it rests, darkens to a gray and brightens again, for ever.
struct Blink {
    float rest, seconds; // `seconds` to darken, and as many to brighten
    std::uint8_t gray;
};

inline constexpr Blink kStrongBlink{0.2f, 0.4f, 100};
inline constexpr Blink kSoftBlink{0.25f, 0.5f, 150};

// For a menu item or a sprite, such as the picture of a `ScrollableButton`. A node that is blinking already
// keeps its beat. The node's other actions go on.
void startBlinking(Node& node, const Blink& blink = kStrongBlink);
// Leaves the node white.
void stopBlinking(Node& node);

// The node grows from `scale` by a fifth and shrinks back, in the beat of `kStrongBlink`, for ever.
void startPulsing(Node& node, float scale);
