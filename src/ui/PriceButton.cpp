#include "ui/PriceButton.h"

#include "core/GameApplication.h"
#include "engine/nodes/Sprite.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

#include <algorithm>
#include <cmath>

namespace {

// In the button's own units.
constexpr float kIconWidth = 30;

struct Look {
    Vec2 middle; // of the button's picture, as a fraction of the content size
    const char* titleName;
    float titleSize;
    Color titleColor;
    float titleOutline;
    float rowShift; // the title stands this far above the middle, icon and price this far below
    float priceSize, longPriceSize;
    float priceOutline;
    float iconWidth = kIconWidth;
};
constexpr Look kMenuLook{{0.5f, 0.5f}, "lblTitle", 30, kWhite, 1, 18, 24, 18, 1};
constexpr Look kListLook{{0, 0}, "lblButtonText", 26, kBlack, 0, 15, 25, 22, 2};
constexpr Look kLowListLook{{0, 0}, "lblButtonText", 18, kBlack, 0, 12, 20, 18, 2, 25};

constexpr float kIconShift = -25;
constexpr float kPriceLeft = kIconShift + kIconWidth / 2 + 2.5f;
constexpr float kSmallestIcon = 0.6f;
constexpr float kEdge = 6;             // stays free at both sides
constexpr std::size_t kShortPrice = 5; // characters

struct Row {
    float iconShift = 0, textShift = 0; // to the left
    float iconScale = 1, textScale = 1;
};

// A price that would stick out of its button moves to the left with its icon. If that is not enough, first
// the icon gets smaller and then the price.
Row fitRow(float buttonWidth, float textWidth) {
    const float half = buttonWidth / 2 - kEdge;
    const float tooMuch = kPriceLeft + textWidth - half, freeAtLeft = half + kIconShift - kIconWidth / 2;
    if (tooMuch <= 0 || freeAtLeft < 0)
        return {};
    const float shift = std::min(tooMuch, freeAtLeft);
    const float saved = std::min(tooMuch - shift, kIconWidth * (1 - kSmallestIcon));
    return {shift + saved / 2, shift + saved, 1 - saved / kIconWidth,
            (textWidth - tooMuch + shift + saved) / textWidth};
}

PriceTag loadTag(Node& button, const Look& look, const std::string& title, const std::string& icon,
                 const std::string& price) {
    const Layout layout(button, Layout::Units::Own);
    const Size size = button.contentSize();
    PriceTag tag;
    tag.title = layout.text({.fontSize = look.titleSize,
                             .at = look.middle,
                             .shift = {0, icon.empty() ? 0 : look.rowShift},
                             .color = look.titleColor,
                             .outline = look.titleOutline},
                            title);
    tag.title->setName(look.titleName);
    fitText(*tag.title, size.width - 2 * kEdge);
    if (icon.empty())
        return tag;

    const float fontSize = price.size() > kShortPrice ? look.longPriceSize : look.priceSize;
    const Row row = fitRow(size.width, StorePanel::createLabel(price, fontSize)->contentSize().width);
    tag.icon = button.add(Sprite::create(icon));
    if (tag.icon) {
        tag.icon->setScale(row.iconScale * look.iconWidth / tag.icon->contentSize().width);
        tag.icon->setPosition(layout.point(look.middle, {kIconShift - row.iconShift, -look.rowShift}));
    }
    tag.price = layout.text({.fontSize = std::floor(fontSize * row.textScale),
                             .at = look.middle,
                             .shift = {kPriceLeft - row.textShift + size.width / 2, -look.rowShift},
                             .box = size,
                             .align = Align::Left,
                             .outline = look.priceOutline * row.textScale},
                            price);
    tag.price->setName("lblResourceText");
    return tag;
}

} // namespace

Priced<MenuItem> PriceButton::forMenu(const std::string& image, const std::string& title,
                                      const std::string& icon, const std::string& price) {
    auto button = StorePanel::createButton(image);
    return {loadTag(*button, kMenuLook, title, icon, price), button};
}

Priced<ScrollableButton> PriceButton::forList(const std::string& image, const std::string& title,
                                              const std::string& icon, const std::string& price) {
    auto button = ScrollableButton::create(image);
    button->setScale(GameApplication::sharedApplication()->deviceScale);
    return {loadTag(*button, kListLook, title, icon, price), button};
}

Priced<ScrollableButton> PriceButton::forLowList(const std::string& image, const std::string& title,
                                                 const std::string& icon, const std::string& price) {
    auto button = ScrollableButton::create(image);
    button->setScale(GameApplication::sharedApplication()->deviceScale);
    return {loadTag(*button, kLowListLook, title, icon, price), button};
}

Priced<MenuItem> PriceButton::forFixedRow(const std::string& image, const std::string& title,
                                          const std::string& icon, const std::string& price) {
    auto button = StorePanel::createButton(image);
    button->setScale(GameApplication::sharedApplication()->deviceScale);
    Look look = kListLook;
    look.middle = kMenuLook.middle;
    return {loadTag(*button, look, title, icon, price), button};
}
