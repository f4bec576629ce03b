#pragma once

#include "ui/Layout.h"

#include <functional>
#include <memory>
#include <string>

class ScrollableButton;

// What the windows that sell levels, boosts and cash have in common.
namespace PanelParts {

inline constexpr Vec2 kMiddle{0.5f, 0.5f};
// The colour of texts on green buttons.
inline constexpr Color kDarkGreen{13, 77, 24};

struct TitleLook {
    float fontSize = 36;
    float up = 0; // from where `StorePanel::loadTitle` has put it
    float outline = 1;
    Color color = kWhite;
    float room = 300; // a wider title shrinks
};
void styleTitle(Label& title, const TitleLook& look);
void moveBy(Node& node, Vec2 designPoints);

// Adds a text that shrinks to be no wider than `room`. `spot` must have no box.
Weak<Label> addLine(const Layout& layout, const TextSpot& spot, const std::string& text, float room);
// `shift` counts from the row's middle.
Node& addListButton(Node& row, const std::shared_ptr<ScrollableButton>& button, const char* name, Vec2 shift,
                    std::function<void()> pressed);

// An interstitial, if one is ready; both the asking and the showing are reported under the panel's name.
void showInterstitial(const std::string& panelName);

} // namespace PanelParts
