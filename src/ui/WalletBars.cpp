#include "ui/WalletBars.h"

#include "data/IdleResources.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/StorePanel.h"

namespace {

constexpr int kBarLayer = 10, kFlightLayer = 100; // in the panel
constexpr Vec2 kTopRight{1, 1};

} // namespace

Weak<WalletBars> WalletBars::addTo(Node& panel, const Look& look) {
    return panel.add(makeNode<WalletBars>(panel.contentSize(), look), kBarLayer);
}

Weak<WalletBars> WalletBars::addGemsTo(Node& panel, Vec2 shift) {
    const auto bars = addTo(panel, {kUsual.scale, shift, shift});
    bars->cashBar->setVisible(false);
    return bars;
}

bool WalletBars::init(Size panelSize, const Look& look) {
    setContentSize(panelSize);
    const auto place = [&](const std::shared_ptr<ResourceBar>& bar, Vec2 shift) {
        bar->setScale(look.scale);
        const Size size = bar->scaledSize();
        bar->setPosition(Layout(*this).point(kTopRight, shift) - Vec2{size.width, size.height} * 0.5f);
        return add(bar);
    };
    shownGems = Resources::sharedManager()->amountOfResource(Resources::kGems);
    gemsBar = place(StorePanel::loadResourceScorBar(Resources::kGems, false), look.gemsShift);
    cashBar = place(StorePanel::loadIdleResourceScorBar(IdleResources::kCash), look.cashShift);
    return true;
}

void WalletBars::fly(int resourceId, Vec2 from) {
    const bool isGems = resourceId == Resources::kGems;
    if (!isGems && resourceId != Resources::kCoins)
        return;
    Audio::playEffect(Folders::kReplaceSound + "boxOpen.mp3");
    parent()->add(ResourceFlyAnimation::create(resourceId, ResourceFlight::kMostIcons,
                                               parent()->fromWindow(from), landing(resourceId)),
                  kFlightLayer);
    isGems ? updateGemsIn(ResourceFlyAnimation::totalDuration) : update(resourceId);
}

void WalletBars::fly(const std::string& rewards, Vec2 from) {
    for (const ResourceEntry& entry : RewardData::resourceReward(rewards))
        fly(entry.id, from);
}

Vec2 WalletBars::landing(int resourceId) const {
    const ResourceBar& bar = *(resourceId == Resources::kGems ? gemsBar : cashBar);
    return bar.toWindow(bar.icon ? bar.icon->position() : Vec2{});
}

void WalletBars::updateGemsIn(float seconds) {
    ++countsDue;
    run(act::sequence({act::delay(seconds), act::call([this] {
                           --countsDue;
                           update(Resources::kGems);
                       })}));
}

void WalletBars::update(int resourceId) {
    if (resourceId == Resources::kCoins)
        return cashBar->setAmount(ClickerCalculation::getAbbreviationForValue(
            IdleResources::sharedManager()->amountOfIdleResource(IdleResources::kCash)));
    const int gems = Resources::sharedManager()->amountOfResource(Resources::kGems);
    if (gems == shownGems)
        return;
    Audio::playEffect(Folders::kReplaceSound + "coinAd.mp3");
    gemsBar->count(shownGems, gems, [this](int value) { shownGems = value; });
}
