#include "upgrades/boosts/BoostPanel100x.h"

#include "core/KALOApplicationWrapper.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "engine/tree/Input.h"
#include "mine/hud/IdleScoreBar.h"
#include "upgrades/PanelParts.h"
#include "upgrades/boosts/BoostManager.h"
#include "upgrades/boosts/BoostRules.h"
#include "upgrades/boosts/VideoOffer.h"
#include "upgrades/rewards/CashRules.h"

using namespace PanelParts;
using BoostRules::kHundredfoldSeconds;

namespace {

constexpr char kName[] = "BoostPanel100x"; // in reports
constexpr Folder kFolder = Folders::kImagesIdleGameStoreBoost100;

constexpr Vec2 kCrossShift{0, -42};
constexpr TitleLook kTitle{.fontSize = 32};
constexpr PictureSpot kGlow{kFolder, "bg-center-glow.png", kMiddle, {0, 32}};
constexpr PictureSpot kBadge{kFolder, "bg-center.png", kMiddle, {0, 30}};
constexpr TextSpot kFactor{.fontSize = 46, .shift = {0, 50}, .outline = 2};
constexpr float kFactorRoom = 130;

// While the boost runs.
constexpr PictureSpot kClock{kFolder, "clock.png", kMiddle, {-30, -140}};
constexpr TextSpot kTime{.fontSize = 25, .shift = {25, -140}};
constexpr float kEarnedHeight = -230;
// Once the boost is over.
constexpr float kSumHeight = -180;
constexpr PictureSpot kClaimButton{kFolder, "btn-free.png", kMiddle, {0, -256}, 1, 0.8f};
constexpr TextSpot kClaimText{.fontSize = 32, .shift = {0, 4}, .color = kDarkGreen};
constexpr float kClaimRoom = 190;

constexpr float kIncomeSize = 25, kIncomeAbovePlate = 45;

int secondsLeft() {
    return BoostManager::sharedManager()->boost100TimeLeft();
}

BigNumber cashOf(int seconds) {
    return BoostRules::hundredfold(IdleScoreBar::sharedManager()->getIdleCashAmount(), seconds);
}

std::string cashText(int seconds) {
    return ClickerCalculation::getAbbreviationForValue(cashOf(seconds));
}

// "Income" above a plate; returns the label on the plate.
Weak<Label> addIncome(const Layout& layout, float height) {
    layout.text({.fontSize = kIncomeSize, .shift = {0, height + kIncomeAbovePlate}}, "Income");
    layout.picture({kFolder, "boosted-cash.png", kMiddle, {0, height}});
    return layout.text({.fontSize = kIncomeSize, .shift = {0, height}}, "0");
}

} // namespace

bool BoostPanel100x::init() {
    if (!BoostManager::sharedManager() || !initWithSmallWindow())
        return false;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-boost100x-panel.png");
    loadCrossButton();
    moveBy(*crossMenu, kCrossShift);
    loadTitle("Boost Bonus");
    styleTitle(*titleLabel, kTitle);

    loadCenterInfo();
    offerNode =
        addVideoOffer(*this, kFolder, "Get " + cashText(kHundredfoldSeconds) + " coins in 30 seconds!",
                      [this] { boost100CallBack(); });
    loadTimeLeftInfo();
    loadClaimInfo();
    loadBoostView();
    News<WalletListener>::listen(this);
    return true;
}

void BoostPanel100x::loadCenterInfo() {
    const Layout layout(*this);
    layout.picture(kGlow);
    layout.picture(kBadge);
    addLine(layout, kFactor, std::to_string(TagManager::getBoost100Value()) + "x", kFactorRoom);
}

Weak<Node> BoostPanel100x::addView() {
    const auto view = add(Node::create(), 1);
    view->setContentSize(panelSize);
    return view;
}

void BoostPanel100x::loadTimeLeftInfo() {
    runningNode = addView();
    const Layout layout(*runningNode);
    layout.picture(kClock);
    timeLeftLabel = layout.text(kTime, "");
    earnedLabel = addIncome(layout, kEarnedHeight);
}

void BoostPanel100x::loadClaimInfo() {
    claimNode = addView();
    const Layout layout(*claimNode);
    claimAmountLabel = addIncome(layout, kSumHeight);
    const auto button = layout.button(kClaimButton, [this](MenuItem&) { boost100ClaimCallBack(); });
    addLine(Layout(*button, Layout::Units::Own), kClaimText, localized("Claim"), kClaimRoom);
}

void BoostPanel100x::loadBoostView() {
    KALOApplicationWrapper::log("loadBoostView start", kName);
    const bool isRunning = secondsLeft() > 0;
    const bool hasSum = !isRunning && BoostRules::isLumpSumWaiting();
    runningNode->setVisible(isRunning);
    claimNode->setVisible(hasSum);
    offerNode->setVisible(!isRunning && !hasSum);
    TapRuns::end(); // the buttons for video and claim lie at the same place
    showLumpSum();
    if (isRunning)
        updateTimeLeft();
    KALOApplicationWrapper::log("loadBoostView end", kName);
}

void BoostPanel100x::incomeChanged() {
    showLumpSum();
    if (runningNode->isVisible())
        secondsLeft() >= 0 ? updateTimeLeft() : loadBoostView();
}

void BoostPanel100x::showLumpSum() {
    lumpSum = cashOf(kHundredfoldSeconds);
    claimAmountLabel->setText(ClickerCalculation::getAbbreviationForValue(lumpSum));
}

void BoostPanel100x::updateTimeLeft() {
    timeLeftLabel->setText(getTimeString(secondsLeft()));
    earnedLabel->setText(cashText(kHundredfoldSeconds - secondsLeft()));
}

void BoostPanel100x::boost100CallBack() {
    if (secondsLeft() < 0)
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, kName);
}

void BoostPanel100x::provideContentForConditionalAd(const std::string&) {
    KALOApplicationWrapper::log("provideContentForConditionalAd", kName);
    BoostManager::sharedManager()->startBoost100();
    loadBoostView();
}

void BoostPanel100x::boost100ClaimCallBack() {
    if (!BoostRules::isLumpSumWaiting()) // another window has paid it
        return loadBoostView();
    CashRules::pay(lumpSum);
    BoostRules::setLumpSumWaiting(false);
    loadBoostView();
    showInterstitial(kName);
}
