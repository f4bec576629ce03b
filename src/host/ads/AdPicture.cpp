#include "host/ads/AdPicture.h"

#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Screen.h"
#include "ui/FitText.h"

#include <algorithm>

namespace {

// All lengths are given for a window of this size, and scaled to the real one.
constexpr Size kSmallWindow{640, 960};
constexpr Color kGrey{88, 88, 92}, kDark{52, 52, 56}, kLight{200, 200, 204};
constexpr char kFace[] = "sans-serif";

struct Text {
    float fontSize, aboveMiddle;
    Color color;
};
constexpr Text kHeading{72, 150, kWhite}, kKind{36, 70, kWhite}, kDetail{24, 20, kLight};
constexpr Text kCountdown{120, -130, kLight}, kWarning{24, 0, kWhite}, kBannerText{28, 0, kWhite};

constexpr float kCrossSide = 72, kCrossMargin = 16, kCrossDegrees = 45;
constexpr Size kCrossBar{48, 5};
constexpr float kBannerHeight = 80;
constexpr float kTextRoom = 620;

float unit() {
    return std::min(Screen::size().width / kSmallWindow.width, Screen::size().height / kSmallWindow.height);
}

Weak<Label> write(Node& parent, const Text& style, const std::string& text, Vec2 middle) {
    const auto label = parent.add(Label::createSystem(text, kFace, style.fontSize * unit()));
    label->setColor(style.color);
    label->setAnchor({0.5f, 0.5f});
    fitText(*label, kTextRoom * unit());
    label->setPosition(middle.x, middle.y + style.aboveMiddle * unit());
    return label;
}

void drawCross(Node& page) {
    const Rect area = AdPicture::crossArea();
    page.add(ColorLayer::create(kDark, {area.width, area.height}))->setPosition(area.x, area.y);
    const Size size{kCrossBar.width * unit(), kCrossBar.height * unit()};
    for (const float degrees : {kCrossDegrees, -kCrossDegrees}) {
        const auto pivot = page.add(Node::create());
        pivot->setPosition(area.center());
        pivot->setRotation(degrees);
        pivot->add(ColorLayer::create(kWhite, size))->setPosition(-size.width / 2, -size.height / 2);
    }
}

std::shared_ptr<Node> createPage(const HostAds::Page& ad) {
    const auto page = ColorLayer::create(kGrey, Screen::size());
    const Vec2 middle = Screen::safeArea().center();
    write(*page, kHeading, ad.heading, middle);
    write(*page, kKind, ad.kind, middle);
    write(*page, kDetail, ad.detail, middle);
    if (ad.secondsLeft)
        write(*page, kCountdown, std::to_string(*ad.secondsLeft), middle);
    drawCross(*page);
    if (ad.isVideo && !ad.isCompleted) {
        const Rect cross = AdPicture::crossArea();
        write(*page, kWarning, "Close now: no reward", {cross.x - kCrossMargin * unit(), cross.center().y})
            ->setAnchor({1, 0.5f});
    }
    return page;
}

std::shared_ptr<Node> createBanner() {
    const Rect area{0, Screen::safeArea().y, Screen::size().width, kBannerHeight * unit()};
    const auto banner = ColorLayer::create(kGrey, {area.width, area.top()});
    write(*banner, kBannerText, "Test banner", area.center());
    return banner;
}

} // namespace

Rect AdPicture::crossArea() {
    const float side = kCrossSide * unit(), fromEdge = side + kCrossMargin * unit();
    return {Screen::safeArea().right() - fromEdge, Screen::safeArea().top() - fromEdge, side, side};
}

const DrawList& AdPicture::over(const DrawList& game) {
    if (const auto ad = HostAds::page()) {
        if (std::exchange(drawnPage, ad) != ad)
            page = createPage(*ad);
        list.begin(Screen::size());
        page->visit(list, {});
        return list;
    }
    if (!HostAds::isBannerShown())
        return game;
    if (!banner)
        banner = createBanner();
    list = game;
    banner->visit(list, {});
    return list;
}
