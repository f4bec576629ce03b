#include "upgrades/rewards/OfflineEarningReward.h"

#include "core/Localized.h"
#include "data/IdleResources.h"
#include "ui/Counters.h"
#include "upgrades/PanelParts.h"
#include "upgrades/rewards/CashRules.h"

using namespace PanelParts;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreOfflineEarning;

constexpr Vec2 kCrossShift{0, -50};
constexpr TitleLook kTitle{.fontSize = 32, .outline = 0};
constexpr TextSpot kMessage{.fontSize = 20, .shift = {0, 160}, .outline = 1};
constexpr float kMessageRoom = 450;

constexpr float kBarHeight = -145;
constexpr PictureSpot kPictures[] = {
    {kFolder, "bg-offline-earning-wizard.png", kMiddle, {0, 10}},
    {kFolder, "bg-reward-amount-bar.png", kMiddle, {0, kBarHeight}},
    {kFolder, "offline-earning-arrow.png", kMiddle, {0, kBarHeight}},
};
// The x of the two amounts' coins, from the panel's middle. The text begins `kAmountGap` to the right of it.
constexpr float kSingleCoin = -170, kMultipliedCoin = 52;
constexpr float kCoinWidth = 40, kAmountGap = 26, kAmountSize = 25, kAmountRoom = 115;

constexpr Vec2 kCollectShift{0, -228};
constexpr float kCollectTextSize = 35; // when the button's picture is missing

void addAmount(const Layout& layout, float coinX, const BigNumber& amount) {
    layout.picture(Counters::idleIcon(IdleResources::kCash), kCoinWidth, kMiddle, {coinX, kBarHeight});
    addLine(layout,
            {.fontSize = kAmountSize, .shift = {coinX + kAmountGap, kBarHeight}, .align = Align::Left},
            ClickerCalculation::getAbbreviationForValue(amount), kAmountRoom);
}

} // namespace

bool OfflineEarningReward::init(const BigNumber& amount, int multiplier) {
    if (!initWithSmallWindow())
        return false;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-offline-earning-reward.png");
    loadCrossButton();
    moveBy(*crossMenu, kCrossShift);
    loadTitle(localized("Offline Earning"));
    styleTitle(*titleLabel, kTitle);

    const Layout layout(*this);
    for (const PictureSpot& picture : kPictures)
        layout.picture(picture);
    addLine(layout, kMessage, "You multiplied your profits by " + std::to_string(multiplier) + "X, Master!",
            kMessageRoom);
    addAmount(layout, kSingleCoin, amount);
    addAmount(layout, kMultipliedCoin, CashRules::times(amount, multiplier));
    loadCollectInfo();
    return true;
}

void OfflineEarningReward::loadCollectInfo() {
    const Layout layout(*this);
    const auto collect = createButtonOrText(kFolder + "btn-collect.png", "OK", kCollectTextSize);
    collect->setName("btnCollect");
    collect->setScale(layout.unit());
    collect->setCallback([this](MenuItem&) { removeFromParent(); });
    add(Menu::create({collect}), 1)->setPosition(layout.point(kMiddle, kCollectShift));
}
