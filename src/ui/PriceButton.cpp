#include "ui/PriceButton.h"

#include "core/GameApplication.h"
#include "engine/Sprite.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

namespace {

// In the button's own units.
struct Look {
    Vec2 middle; // of the picture, as a fraction of the button
    const char* titleName;
    float titleSize;
    Color titleColor;
    float titleOutline;
    float rowShift; // the title stands this far above the middle, icon and price this far below
    float priceSize, longPriceSize;
    float priceOutline;
};
constexpr Look kMenuLook{{0.5f, 0.5f}, "lblTitle", 30, kWhite, 1, 18, 24, 18, 1};
constexpr Look kListLook{{0, 0}, "lblButtonText", 26, kBlack, 0, 15, 25, 22, 2};

constexpr float kIconWidth = 30;
constexpr float kIconShift = -25;
constexpr float kPriceGap = 2.5f;
constexpr std::size_t kShortPrice = 5; // characters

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
    if (icon.empty())
        return tag;

    tag.icon = button.add(Sprite::create(icon));
    if (tag.icon) {
        tag.icon->setScale(kIconWidth / tag.icon->contentSize().width);
        tag.icon->setPosition(layout.point(look.middle, {kIconShift, -look.rowShift}));
    }
    const float priceLeft = kIconShift + kIconWidth / 2 + kPriceGap;
    tag.price = layout.text({.fontSize = price.size() > kShortPrice ? look.longPriceSize : look.priceSize,
                             .at = look.middle,
                             .shift = {priceLeft + size.width / 2, -look.rowShift},
                             .box = size,
                             .align = Align::Left,
                             .outline = look.priceOutline},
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
