#include "upgrades/PanelParts.h"

#include "ads/Ads.h"
#include "services/Analytics.h"
#include "ui/FitText.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

namespace PanelParts {

void styleTitle(Label& title, const TitleLook& look) {
    StorePanel::setLabelFontSize(title, look.fontSize * deviceScale());
    title.setColor(look.color);
    if (look.outline > 0)
        title.setOutline(kBlack, look.outline * deviceScale());
    title.setBox({});
    fitText(title, look.room * deviceScale());
    moveBy(title, {0, look.up});
}

void moveBy(Node& node, Vec2 designPoints) {
    node.setPosition(node.position() + designPoints * deviceScale());
}

Weak<Label> addLine(const Layout& layout, const TextSpot& spot, const std::string& text, float room) {
    const auto label = layout.text(spot, text);
    fitText(*label, room * layout.unit());
    if (spot.align == Align::Left)
        label->setAnchor({0, 0.5f});
    return label;
}

Node& addListButton(Node& row, const std::shared_ptr<ScrollableButton>& button, const char* name, Vec2 shift,
                    std::function<void()> pressed) {
    const Layout layout(row);
    button->setName(name);
    button->setScale(layout.unit());
    button->setPosition(layout.point(kMiddle, shift));
    button->setCallback([pressed = std::move(pressed)](ScrollableButton&) { pressed(); });
    return *row.add(button);
}

void showInterstitial(const std::string& panelName) {
    sendPlainEvent("gaeIdle_AllInterstitialLoad_" + panelName);
    Ads::showInterstitial({.event = "gaeIdle_AllInterstitialShow_" + panelName});
}

} // namespace PanelParts
