#pragma once

#include "engine/tree/Weak.h"

#include <memory>
#include <string>

class Label;
class MenuItem;
class ScrollableButton;
class Sprite;

// What stands on a button that buys something: a title, and below it an icon with the price
// ("lblResourceText"). Without an icon there is only the title, in the middle.
struct PriceTag {
    Weak<Label> title;
    Weak<Sprite> icon;
    Weak<Label> price;
};

template <class Button> struct Priced : PriceTag { std::shared_ptr<Button> button; };

// `icon` is a file, or empty. A price of more than five characters gets a smaller font, and no price sticks
// out of its button.
namespace PriceButton {

// Not scaled, with a white title "lblTitle".
Priced<MenuItem> forMenu(const std::string& image, const std::string& title, const std::string& icon,
                         const std::string& price);
// At the device scale, with a black title "lblButtonText".
Priced<ScrollableButton> forList(const std::string& image, const std::string& title, const std::string& icon,
                                 const std::string& price);
// As `forList`, but in smaller type, for a low button.
Priced<ScrollableButton> forLowList(const std::string& image, const std::string& title,
                                    const std::string& icon, const std::string& price);
// As `forList`, for a row that stands beside the list and does not scroll.
Priced<MenuItem> forFixedRow(const std::string& image, const std::string& title, const std::string& icon,
                             const std::string& price);

} // namespace PriceButton
