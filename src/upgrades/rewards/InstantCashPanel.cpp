#include "upgrades/rewards/InstantCashPanel.h"

#include "core/Localized.h"
#include "data/Resources.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "mine/GemShortage.h"
#include "mine/hud/IdleScoreBar.h"
#include "services/Analytics.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/ScrollableButton.h"
#include "ui/Wobble.h"
#include "upgrades/PanelParts.h"
#include "upgrades/rewards/CashRules.h"

#include <utility>

using namespace PanelParts;

namespace {

struct InstantCoinOffer {
    const char* label;
    int secondsOfIncome;
    int gems;
    const char *heap, *button;
    const char* event;  // follows "gaeIdle_InstantCoinBuy_"
    float pulseSeconds; // until the counter's coin swells
};
constexpr InstantCoinOffer kOffers[] = {
    {"5 minutes", 300, 0, "coin1.png", "btn-free.png", "Free", 1.5f},
    {"20 minutes", 1200, 0, "coin2.png", "btn-watch-ads.png", "AdWatch", 0},
    {"12 hours", 43'200, 500, "coin3.png", "btn-buy.png", "Button3", 1},
    {"1 day", 86'400, 900, "coin4.png", "btn-buy.png", "Button4", 1},
    {"3 days", 259'200, 2000, "coin5.png", "btn-buy.png", "Button5", 1},
};

constexpr Folder kFolder = Folders::kImagesIdleGameStoreInstantCash;

constexpr TitleLook kTitle{.outline = 2, .room = 280};
constexpr Size kListSize{450, 470};
constexpr Vec2 kListCorner{-225, -295};
constexpr int kListLayer = 15;

// A row of the list; places count from its middle.
constexpr Size kRowSize{450, 130};
constexpr PictureSpot kRowGround{kFolder, "product-cell.png"};
constexpr PictureSpot kHeapGround{kFolder, "cash-bg.png", kMiddle, {-147, 2}};
constexpr Vec2 kHeapShift{-147, -2};
constexpr float kHeapScale = 0.75f;
constexpr TextSpot kGet{.fontSize = 19, .shift = {-180, 35}, .outline = 2};
constexpr TextSpot kLabel{.fontSize = 22, .shift = {-4, 20}, .color = {154, 105, 74}};
constexpr TextSpot kAmount{.fontSize = 30, .shift = {-4, -14}, .color = {84, 46, 24}};
constexpr float kTextRoom = 140;
constexpr Vec2 kButtonShift{143, 0};

// On a button, in its own units.
constexpr PictureSpot kGrayLayer{kFolder, "btnGrayLayer.png", {}};
constexpr TextSpot kFree{.fontSize = 24, .at = {}, .shift = {0, 3}, .outline = 2};
constexpr float kGemWidth = 34;
constexpr Vec2 kGemShift{-38, 3};
constexpr TextSpot kPrice{.fontSize = 24, .at = {}, .shift = {18, 3}, .outline = 2};
constexpr float kButtonTextRoom = 112;

// The first two rows can be claimed again only after a wait.
struct WaitRule {
    const char* startKey;
    int seconds;
    const char* text;
    TextSpot spot; // on the button
    float room;
};
constexpr WaitRule kWaitRules[] = {
    {"instantCoinPileStartTime",
     4 * 3600,
     "Free in ",
     {.fontSize = 20, .at = {}, .shift = {0, 3}, .box = {110, 60}, .outline = 2},
     kButtonTextRoom},
    {"instantCoinSackStartTime",
     90,
     "Next Ad in ",
     {.fontSize = 16, .at = {}, .shift = {0, 42}, .outline = 2},
     140},
};
constexpr float kWaitLine = 21;

void report(int row) {
    sendPlainEvent(std::string("gaeIdle_InstantCoinBuy_") + kOffers[row].event);
}

} // namespace

bool InstantCashPanel::init() {
    if (!initWithSmallWindow())
        return false;
    loadBackgroundColor();
    loadSmallBackground(Folders::kImagesIdleGameStoreBoost100 + "bg-boost100x-panel.png");
    loadCrossButton();
    loadTitle(localized("Instant Coin"));
    styleTitle(*titleLabel, kTitle);
    for (const Row row : {Free, Video})
        readWait(row);
    income = IdleScoreBar::sharedManager()->getIdleCashAmount();

    const Layout layout(*this);
    table = add(TableView::create(this, kListSize * layout.unit()), kListLayer);
    table->setPosition(layout.point(kMiddle, kListCorner));
    News<WalletListener>::listen(this);
    return true;
}

// -- rows

int InstantCashPanel::numberOfCellsInTableView(TableView&) {
    return std::size(kOffers);
}

Size InstantCashPanel::cellSizeForTable(TableView&) {
    return kRowSize * deviceScale();
}

std::shared_ptr<TableCell> InstantCashPanel::tableCellAtIndex(TableView& list, int row) {
    const auto cell = TableCell::create();
    cell->setContentSize(cellSizeForTable(list));
    const Layout layout(*cell);
    layout.picture(kRowGround);
    layout.picture(kHeapGround);
    layout.picture({kFolder, kOffers[row].heap, kMiddle, kHeapShift, 0, kHeapScale});
    layout.text(kGet, "GET");
    addLine(layout, kLabel, kOffers[row].label, kTextRoom);
    addLine(layout, kAmount, ClickerCalculation::getAbbreviationForValue(rewardOf(row)), kTextRoom);
    loadButton(*cell, row);
    return cell;
}

void InstantCashPanel::loadButton(Node& cell, int row) {
    const Layout layout(cell);
    const auto button = cell.add(ScrollableButton::create(kFolder + kOffers[row].button));
    button->setName("btnBuy" + std::to_string(row));
    button->setScale(layout.unit());
    button->setPosition(layout.point(kMiddle, kButtonShift));
    button->setCallback([this, row](ScrollableButton& sender) { buttonClicked(sender, row); });

    const Layout onButton(*button, Layout::Units::Own);
    if (row >= FirstForGems) {
        onButton.picture(Counters::icon(Resources::kGems), kGemWidth, {}, kGemShift);
        onButton.text(kPrice, std::to_string(kOffers[row].gems));
    } else if (waits[row].countdown.isRunning()) {
        onButton.picture(kGrayLayer);
        waits[row].label = onButton.text(kWaitRules[row].spot, "");
        waits[row].label->setLineHeight(kWaitLine);
        showTimeLeft(row);
    } else if (row == Free) {
        addLine(onButton, kFree, localized("Free"), kButtonTextRoom);
    }
}

void InstantCashPanel::incomeChanged() {
    const BigNumber now = IdleScoreBar::sharedManager()->getIdleCashAmount();
    if (std::exchange(income, now) == now)
        return;
    for (int row = 0; row < std::ssize(kOffers); ++row)
        table->updateCellAtIndex(row);
}

// -- paying

BigNumber InstantCashPanel::rewardOf(int row) const {
    return CashRules::times(income, kOffers[row].secondsOfIncome);
}

void InstantCashPanel::buttonClicked(Node& button, int row) {
    if (row < FirstForGems) {
        if (waits[row].countdown.isRunning())
            return wobble(button);
        readWait(static_cast<Row>(row)); // the row may have been claimed in another `InstantCashPanel`
        if (waits[row].countdown.isRunning())
            return table->updateCellAtIndex(row);
    }
    if (row == Free) {
        claim(Free);
        Audio::playEffect(Folders::kReplaceSound + "instant-coin-collect.mp3");
    } else if (row == Video) {
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "InstantCoinBuyAdWatch");
    } else if (CashRules::buy(rewardOf(row), kOffers[row].gems, "InstantCoinSpend")) {
        showPayment(kOffers[row].pulseSeconds);
    } else {
        return showGemShortage("InstantCashProduct_AdViewPanel");
    }
    report(row);
}

void InstantCashPanel::provideContentForConditionalAd(const std::string&) {
    claim(Video);
}

void InstantCashPanel::claim(Row row) {
    CashRules::pay(rewardOf(row));
    setWait(row, Countdown::begin(kWaitRules[row].startKey, kWaitRules[row].seconds));
    table->updateCellAtIndex(row);
    showPayment(kOffers[row].pulseSeconds);
}

void InstantCashPanel::showPayment(float pulseSeconds) {
    IdleScoreBar& scoreBar = *IdleScoreBar::sharedManager();
    scoreBar.flyCoinsToCounter(toWindow(Layout(*this).point(kMiddle, {})));
    scoreBar.run(act::sequence(
        {act::delay(pulseSeconds), act::call([bar = &scoreBar] { bar->animateScoreBarCoinIcon(); })}));
}

// -- waiting

void InstantCashPanel::readWait(Row row) {
    setWait(row, Countdown::stored(kWaitRules[row].startKey, kWaitRules[row].seconds));
}

void InstantCashPanel::setWait(Row row, const Countdown& countdown) {
    waits[row].countdown = countdown;
    if (countdown.isRunning())
        eachSecond(kWaitRules[row].startKey, [this, row] { tick(row); });
}

void InstantCashPanel::tick(Row row) {
    waits[row].countdown.tick();
    if (waits[row].countdown.isRunning())
        return showTimeLeft(row);
    cancel(kWaitRules[row].startKey);
    table->updateCellAtIndex(row);
}

void InstantCashPanel::showTimeLeft(int row) {
    if (Label* const label = waits[row].label) {
        label->setText(kWaitRules[row].text + getClockTimeString(waits[row].countdown.left()));
        fitText(*label, kWaitRules[row].room);
    }
}
