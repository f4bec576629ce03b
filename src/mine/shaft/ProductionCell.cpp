#include "mine/shaft/ProductionCell.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleItemLevelUp.h"
#include "data/records/DBIdleMyItem.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Random.h"
#include "mine/BoostButton.h"
#include "mine/CashShortage.h"
#include "mine/ControlNode.h"
#include "mine/GemShortage.h"
#include "mine/MineReports.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/Human.h"
#include "mine/hud/FeatureGate.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/Breeding.h"
#include "mine/shaft/CoinBox.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/IdleProduct.h"
#include "services/KALORateApp.h"
#include "services/LocalNotificationManager.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Wobble.h"
#include "upgrades/IdleAllLevelUp.h"
#include "upgrades/IdleUnlockMine.h"

#include <algorithm>

using namespace MineParts;
using MineBooks::Paid;

namespace {

constexpr int kMinerZ = 2, kBreedingZ = 15;
constexpr float kBeforeMinersSeconds = 0.05f, kSecondsPerMiner = 1;
// The shafts load one after the other, the top ones first, so that no frame reads the creatures of several
// shafts.
constexpr float kSecondsBetweenShafts = 0.05f;
constexpr int kTapVoices = 5;

// Values of the remote setting that chooses the answer to a gem shortage.
constexpr int kOfferFreeGems = 0, kAlertForGems = 2;

ControlNode& mine() {
    return *ControlNode::sharedManager();
}

// New shafts and levels unlock features.
void showNewFeatures() {
    GameHud* hud = GameHud::sharedManager();
    if (!hud)
        return;
    hud->loadAll();
    if (TagManager::lockHudButtons() == FeatureGate::kLocksOnShafts)
        hud->showUnlockAlert();
}

void answerGemShortage() {
    const int answer = TagManager::getShortageTypeMineUnlock();
    if (answer == kOfferFreeGems)
        showGemShortage("MineShortage_AdViewPanel");
    else if (answer == kAlertForGems)
        showGemShortageAlert();
}

} // namespace

bool ProductionCell::init(int index) {
    itemIndex = index;
    shaftNumber = itemIndex - MineBooks::kFirstShaftIndex;
    look = mine().look;
    coins = item().myItem->getBoxAmount();
    loadValues();

    setContentSize({mine().skySize.width, mine().cellHeight});
    loadBG();
    if (item().item->hasBarrier)
        loadBarrier();
    if (level() > 0)
        loadUnlockedContent();
    else if (level() == 0)
        showOffer();
    listenTouches({.began = [this](const Touch& touch) {
        onTouchBegan(touch);
        return false;
    }});
    return true;
}

IdleItemData& ProductionCell::item() const {
    return MineBooks::item(itemIndex);
}

int ProductionCell::level() const {
    return MineBooks::levelOf(item());
}

bool ProductionCell::isAutomatic() const {
    return MineBooks::isAutomatic(item()) && !isBreeding;
}

bool ProductionCell::waitsForTap() const {
    return !isAutomatic() && !isBreeding &&
           std::ranges::none_of(miners, [](const auto& miner) { return miner->isWorking(); });
}

void ProductionCell::loadValues() {
    strength = MineBooks::strengthOf(item(), isBoosted);
    walkingTime = static_cast<float>(item().getLevelUpData()->walkingSpeed);
}

void ProductionCell::loadUnlockedContent() {
    loadElevatorPanel();
    loadCoinBucket();
    loadHumanCircle();
    if (!item().products.empty())
        once("loadMiners", kBeforeMinersSeconds + kSecondsBetweenShafts * static_cast<float>(shaftNumber),
             [this] { loadMiners(); });
}

// -- creatures

// Adding one creature a second spreads the work of building their bodies, and keeps them out of step with
// each other.
void ProductionCell::loadMiners() {
    loadBreed();
    if (TagManager::isProductLoadingDelayEnabled() != 1) {
        for (const auto& product : item().products)
            addIdleProducts(product);
        return;
    }
    every("next miner", kSecondsPerMiner, [this] {
        for (const auto& product : item().products)
            if (!hasMiner(*product))
                return addIdleProducts(product);
        cancel("next miner");
    });
}

bool ProductionCell::hasMiner(const ProductData& product) const {
    return std::ranges::any_of(miners,
                               [&](const auto& miner) { return miner->productData.get() == &product; });
}

void ProductionCell::addIdleProducts(const std::shared_ptr<ProductData>& product) {
    if (level() <= 0 || hasMiner(*product))
        return;
    miners.push_back(background->add(IdleProduct::create(shaftNumber, product), kMinerZ));
    if (TagManager::getProductPositionType() == 1)
        for (int z = kMinerZ + static_cast<int>(miners.size()); IdleProduct * miner : miners)
            miner->setZ(--z);
    loadBoostBtn();
    setHumanCircleVisible();
    if (isBreeding)
        pose(*miners.back());
    if (isAutomatic())
        startRestingMiners();
    Elevator::sharedManager()->reloadElevatorAnim();

    if (GameHud* hud = GameHud::sharedManager(); hud && shaftNumber == 1)
        hud->loadAll();
    if (shaftNumber == 0) {
        ControlNode::finishTutorialStep(ControlNode::BuyCreature);
        if (ControlNode::getTutorialProgress() == ControlNode::TapCreature)
            miners.front()->loadArrowSprite();
    }
}

void ProductionCell::startRestingMiners() {
    for (IdleProduct* miner : miners)
        if (!miner->isWorking()) {
            miner->removeArrowSprite();
            miner->transporterAnimation();
        }
}

void ProductionCell::onTouchBegan(const Touch& touch) {
    bool isHit = false, isRestingHit = false;
    for (const IdleProduct* miner : miners)
        if (miner->isTransporterTouched(touch)) {
            isHit = true;
            isRestingHit |= !miner->isWorking();
        }
    if (!isHit || item().item->hasBarrier)
        return;
    mine().spendTap(touch);
    if (!isRestingHit || isAutomatic() || isBreeding)
        return;
    playSound("tapProduct/tap-dragon-" + std::to_string(Random::between(1, kTapVoices)) + ".mp3");
    startRestingMiners();
    if (shaftNumber == 0 && TagManager::isTutorialFast() == 1 &&
        ControlNode::getTutorialProgress() == ControlNode::TapCreature)
        passTutorialToElevator();
    MineReports::creatureTapped();
}

void ProductionCell::passTutorialToElevator() {
    ControlNode::finishTutorialStep(ControlNode::TapCreature);
    if (ControlNode::getTutorialProgress() == ControlNode::TapElevator)
        Elevator::sharedManager()->loadTutorial();
}

// -- breeding

void ProductionCell::loadBreed() {
    const std::string& record = item().myItem->c3;
    if (breeding || record == BreedRules::kDone)
        return;
    // A breeding that has begun is carried to its end, even if remote settings no longer let one begin.
    if (BreedRules::Record::read(record) ||
        BreedRules::qualifies(shaftNumber + 1, level(), static_cast<int>(item().products.size())))
        breeding = background->add(Breeding::create(*this), kBreedingZ);
}

void ProductionCell::setBreeding(bool isOn) {
    isBreeding = isOn;
    for (IdleProduct* miner : miners)
        isOn ? pose(*miner) : miner->resetBreedProducts();
    boostBtnVisible();
}

void ProductionCell::pose(IdleProduct& miner) {
    miner.loadBreedProducts(&miner == miners.front().get() ? IdleProduct::Side::Left
                                                           : IdleProduct::Side::Right);
}

// -- coin box

void ProductionCell::dropLoad(const BigNumber& load) {
    coins = ClickerCalculation::addition(coins, load);
    MineBooks::drop(item(), load);
    coinBox->showGrown(coins);
}

void ProductionCell::takeForElevator(const BigNumber& amount) {
    coins = MineRules::rest(coins, amount);
    takenAmount = ClickerCalculation::addition(takenAmount, amount);
    coinBox->showShrunk(coins);
    showCoinFlyToElevator(false);
}

BigNumber ProductionCell::handOverTaken() {
    return std::exchange(takenAmount, {});
}

void ProductionCell::takeFromBox(const BigNumber& amount) {
    coins = MineRules::rest(coins, amount);
    MineBooks::setShaftAmount(item(), ClickerCalculation::addition(coins, takenAmount));
    coinBox->showShrunk(coins);
}

void ProductionCell::showCoinFlyToElevator(bool toBuilder) {
    if (coinBox)
        toBuilder ? coinBox->flyTo(*mine().builder) : coinBox->flyToElevator();
}

// -- level-up and boost

void ProductionCell::levelUpCell(int levels) {
    if (level() <= 0 || levels <= 0)
        return;
    if (!MineBooks::buyLevels(item(), levels, [&] { MineReports::beforeShaftLevelUp(shaftNumber, levels); }))
        return showCashShortage();
    playSound("floor-level-upgrade.mp3");
    loadValues();
    for (IdleProduct* miner : miners)
        miner->loadProductBody();
    if (isAutomatic())
        startRestingMiners();
    boostBtnVisible();
    MineReports::shaftLevelUp(shaftNumber, levels);
    showNewFeatures();
    if (IdleAllLevelUp* window = IdleAllLevelUp::sharedManager())
        window->levelUpComplete(shaftNumber);
    loadBreed();
}

void ProductionCell::boostAction() {
    setBoosted(true);
    once("revertBoost", BoostButton::kBoostSeconds, [this] { setBoosted(false); });
}

void ProductionCell::setBoosted(bool isOn) {
    isBoosted = isOn;
    loadValues();
    if (boostButton)
        boostButton->setBoosted(isOn);
}

// -- unlock

BigNumber ProductionCell::getUnlockPrice() const {
    return MineBooks::unlockOf(itemIndex).price;
}

BigNumber ProductionCell::getCurrentUnlockPrice() const {
    return MineBooks::unlockOf(itemIndex).left();
}

int ProductionCell::getTotalNumberOfAdsNeed() const {
    return MineBooks::unlockOf(itemIndex).videosNeeded;
}

int ProductionCell::getTotalNumberOfAdsSeen() const {
    return MineBooks::unlockOf(itemIndex).videosSeen();
}

void ProductionCell::setProductionCellSelected() {
    GameApplication::sharedApplication()->selectedCellIndex = shaftNumber;
    if (level() == 0 && TagManager::isUnlockPanelOpen() == 1)
        mine().loadNodeInstallment(*this);
    else if (level() == 0)
        IdleUnlockMine::open(shaftNumber);
    else if (!miners.empty())
        mainCircle->fillBar([] { mine().openUpgrades(); });
}

void ProductionCell::removeJoystickProgressBar() {
    if (mainCircle)
        mainCircle->removeBar();
}

void ProductionCell::callAfterAnimation() {
    const Paid paid = MineBooks::payInstalment(itemIndex);
    paid == Paid::Part ? mine().loadNodeInstallment(*this) : mine().removeNodeInstallment();
    if (paid == Paid::Nothing && level() == 0)
        wobble(*mainCircle);
    showPayment(paid);
}

void ProductionCell::btnAdLvlUnlockCallback(MenuItem*) {
    Goal::sharedManager()->removeGoalAssistence(false);
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "ProductionCell");
}

void ProductionCell::provideContentForConditionalAd(const std::string&) {
    showPayment(MineBooks::payByVideo(itemIndex));
    if (IdleAllLevelUp* window = IdleAllLevelUp::sharedManager())
        window->unlockAdsComplete(shaftNumber);
    if (IdleUnlockMine* window = IdleUnlockMine::sharedManager())
        window->unlockAdsComplete();
}

void ProductionCell::unlockFinish(int payment) {
    playSound("tap-button.mp3");
    if (level() != 0)
        return;
    if (payment == WithCash)
        buyWithCash();
    else if (payment == WithGems)
        buyWithGems();
}

void ProductionCell::buyWithCash() {
    const Paid paid = MineBooks::payInCash(itemIndex);
    if (paid == Paid::Nothing)
        return showCashShortage();
    Goal::sharedManager()->removeGoalAssistence(false);
    showPayment(paid);
}

void ProductionCell::buyWithGems() {
    const int gems =
        TagManager::getBuyMineGemsMultplier() * (getTotalNumberOfAdsNeed() - getTotalNumberOfAdsSeen());
    const Paid paid = MineBooks::payInGems(itemIndex, gems);
    if (paid == Paid::Nothing)
        return answerGemShortage();
    ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, "MineUnlock", "0", gems);
    Goal::sharedManager()->removeGoalAssistence(false);
    showPayment(paid);
}

void ProductionCell::unlockComplete() {
    showPayment(MineBooks::openForFree(itemIndex));
}

void ProductionCell::showPayment(Paid paid) {
    if (paid == Paid::Part)
        setUnlockPriceText();
    else if (paid == Paid::All)
        unlockCell();
}

void ProductionCell::unlockCell() {
    mine().removeNodeInstallment();
    remove(railEnd);
    remove(lockedInfo);
    removeTutorialArrow();
    background->setPicture(getCellBgImageName());
    loadValues();
    loadUnlockedContent();
    playSound("floor-unlocked.mp3");
    showGemReward();
    mine().shaftOpened(*this);

    if (shaftNumber == 0 || (shaftNumber == 1 && TagManager::getIsSecondCellUnlockTutorialEnabled() == 1)) {
        ControlNode::setTutorialProgress(ControlNode::getTutorialProgress() + 1);
        mine().cells.front()->boostBtnVisible();
    }
    MineReports::shaftOpened(shaftNumber);
    showNewFeatures();
    if (LocalNotificationManager::isEnabledByShaft(shaftNumber))
        LocalNotificationManager::sharedManager()->requestAuthorization();
    KALORateApp::sharedManager()->requestAppRate(shaftNumber);
    if (IdleAllLevelUp* window = IdleAllLevelUp::sharedManager())
        window->unlockComplete(shaftNumber);
}

void ProductionCell::showGemReward() {
    IdleScoreBar& scoreBar = *IdleScoreBar::sharedManager();
    if (TagManager::getBucksFlyAnimationEnable() == 1)
        scoreBar.flyGemsToCounter(toWindow(background->position()));
    scoreBar.animateScoreBarBucksIcon();
    playSound("reward-gems.mp3");
}
