#include "ui/Counters.h"

#include "core/GameApplication.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/StorePanel.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr Folder kFolder = Folders::kImagesResourceBar;

// In design points.
constexpr float kBarFontSize = 24;
constexpr float kBarTextGap = 5, kBarMargin = 8; // right of the icon, and at the end
constexpr int kBarLayer = 1, kBarTextLayer = 10;

constexpr char kCountTimer[] = "count";
constexpr float kCountStepSeconds = 0.05f;

struct BounceStep {
    float seconds, scale;
};
constexpr BounceStep kBounce[] = {{0.07f, 1.15f}, {0.1f, 0.85f}, {0.1f, 1.15f}, {0.125f, 1}};

template <class Row> std::string iconOf(const Row& row) {
    return kFolder + (row.resId == 0 ? "coins.png" : row.resName + ".png");
}

} // namespace

int Counters::nextValue(int from, int to) {
    const long long gap = static_cast<long long>(to) - from;
    return static_cast<int>(from + (std::abs(gap) < 4 ? std::clamp(gap, -1LL, 1LL) : gap / 4));
}

void Counters::count(Label& label, int from, int to, std::function<void(int)> shown) {
    auto step = [&label, value = from, to, shown = std::move(shown)]() mutable {
        value = nextValue(value, to);
        label.setText(StorePanel::getStringFromValue(value));
        if (shown)
            shown(value);
        if (value == to)
            label.cancel(kCountTimer);
    };
    step();
    if (nextValue(from, to) != to)
        label.every(kCountTimer, kCountStepSeconds, step);
}

void Counters::bounce(Node& icon) {
    std::vector<ActionPtr> steps;
    for (const BounceStep& step : kBounce)
        steps.push_back(
            act::scaleTo(step.seconds, step.scale * GameApplication::sharedApplication()->deviceScale));
    icon.stopActions();
    icon.run(act::sequence(std::move(steps)));
}

std::string Counters::icon(int type) {
    if (type == Resources::kExperience)
        return kFolder + "star.png";
    return iconOf(*Resources::sharedManager()->getResourceInfo(type));
}

std::string Counters::idleIcon(int type) {
    return iconOf(*IdleResources::sharedManager()->getIdleResourcesInfo(type));
}

bool ResourceBar::init(const std::string& resourceName, const std::string& amount) {
    const Layout layout(*this);
    const std::string barFile = resourceName + "-progress-bar.png", iconFile = resourceName + ".png";
    button = layout.button({.folder = kFolder, .file = barFile.c_str(), .at = {}, .z = kBarLayer}, {});
    button->setName("btnResource");
    button->parent()->setName("menuResource");
    setContentSize(button->scaledSize());

    icon = layout.picture({.folder = kFolder, .file = iconFile.c_str(), .z = kBarLayer});
    if (!icon)
        return true;
    const Size bar = button->contentSize();
    const float iconWidth = icon->contentSize().width;
    icon->setName("imgResource");
    icon->setPosition(layout.point({}, {(iconWidth - bar.width) / 2, 0}));

    amountLabel = layout.text({.fontSize = kBarFontSize,
                               .at = {},
                               .shift = {iconWidth + kBarTextGap - bar.width / 2, 0},
                               .z = kBarTextLayer},
                              "");
    amountLabel->setName("lblResourceAmount");
    amountLabel->setAnchor({0, 0.5f});
    StorePanel::addLabelShadow(*amountLabel);
    setAmount(amount);
    return true;
}

void ResourceBar::count(int from, int to, std::function<void(int)> shown) {
    if (!icon)
        return;
    Counters::bounce(*icon);
    Counters::count(*amountLabel, from, to, std::move(shown));
}

void ResourceBar::setAmount(const std::string& text, const Node* neighbour) {
    if (!amountLabel)
        return;
    amountLabel->cancel(kCountTimer);
    amountLabel->setText(text);
    const float end =
        neighbour ? neighbour->toNode(*this, {}).x : contentSize().width / 2 - kBarMargin * deviceScale();
    fitText(*amountLabel, end - amountLabel->position().x);
}
