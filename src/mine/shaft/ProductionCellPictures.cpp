// The looks of a shaft: background, rail, the builder's circles, and hints.

#include "core/Folders.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "mine/BoostButton.h"
#include "mine/ControlNode.h"
#include "mine/MineLook.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/GuideArrow.h"
#include "mine/shaft/CoinBox.h"
#include "mine/shaft/IdleProduct.h"
#include "mine/shaft/ProductionCell.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/PriceButton.h"

#include <algorithm>

using namespace Folders;
using namespace MineParts;

namespace {

// All lengths are in the units of the background, which carries the scale.
constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr int kCircleZ = 1, kRailZ = 2, kBoxZ = 2;
constexpr Vec2 kBoostButton{51, 130}; // the rail's width is added to x

struct Circle {
    BuilderCircle::Look look;
    Vec2 fromMiddle;
};
constexpr Circle kPriceCircle{{"human-rectangle", {320, 200}}, {}};
constexpr Circle kUpgradeCircle{{"human-cell-update", {112, 110}}, {-140, 60}};
constexpr Circle kBuyCircle{{"human-buy-product", {130, 110}}, {0, -20}};
constexpr Circle kCollectCircle{{"human-collct-coin", {190, 110}}, {-160, -65}};

constexpr float kPriceSize = 50, kLongPriceSize = 40, kPriceOutline = 3, kPriceIconGap = 5;
constexpr float kPriceRoom = 186;
constexpr std::size_t kLongPrice = 6;
constexpr float kVideoButtonInset = 20; // below the circle's top edge

// The guide's arrow. On the price it keeps clear of the amount and of the video button.
constexpr GuideArrow::Bounce kPriceArrow{{0, 30}, 1, 20}, kVideoPriceArrow{{125, 10}, 1, 20};
constexpr GuideArrow::Bounce kBuyArrow{{0, 10}, 1, 20}, kSmallArrow{{0, -12}, 0.65f, 12};

// The plate that names locked features lies below the price; a second icon shares the room of the first.
constexpr Place kInfo{kMiddle, {0, -76}, 3};
constexpr Place kInfoIcon{kMiddle, {-120, 0}};
constexpr float kSharedIconScale = 0.5f, kSharedIconGap = 2.5f;
constexpr TextSpot kInfoName{
    .fontSize = 28, .shift = {100, 15}, .box = {400, 50}, .align = Align::Left, .color = {224, 168, 11}};
constexpr TextSpot kInfoText{.fontSize = 22, .shift = {100, -20}, .box = {400, 50}, .align = Align::Left};
constexpr float kLongInfoSize = 18, kInfoLineHeight = 20;

Weak<BuilderCircle> addCircle(Node& background, const Circle& circle) {
    const auto node = background.add(BuilderCircle::create(circle.look), kCircleZ);
    node->setPosition(Place{kMiddle, circle.fromMiddle}.in(background));
    return node;
}

// The scale at which the rail is as high as the shaft.
float railScale(const Node& background, const std::string& folder) {
    return background.contentSize().height / measure(folder + "elevatorRail.png", MineLook::kRailSize).height;
}

} // namespace

// -- ground

std::string ProductionCell::getCellBgImageName() const {
    const std::size_t variant = shaftNumber % look->shaft.open.size();
    if (level() > 0)
        return look->shaft.open[variant].at(level());
    return level() == 0 ? look->shaft.onOffer[variant] : look->shaft.locked[variant];
}

void ProductionCell::loadBG() {
    const auto addGround = [this](const std::string& file) {
        const auto ground = add(createGround(file, MineLook::kShaftSize));
        ground->setScale(contentSize().width / ground->contentSize().width);
        ground->setPosition(Place{kMiddle}.in(*this));
        return ground;
    };
    // This ground shows through in titles whose shafts are not opaque.
    addGround(look->shaft.onOffer[shaftNumber % look->shaft.onOffer.size()]);
    background = addGround(getCellBgImageName());
}

void ProductionCell::loadBarrier() {
    if (const auto barrier = addPicture(*this, {kImagesIdleGame + "barrier.png", {kMiddle}}))
        barrier->setContentSize(contentSize());
}

void ProductionCell::loadElevatorPanel() {
    const std::string& folder = look->shaft.railFolder;
    railSprite = background->add(createGround(folder + "elevatorRail.png", MineLook::kRailSize), kRailZ);
    railSprite->setAnchor({});
    railSprite->setScale(railScale(*background, folder));
    railSprite->setX(MineLook::kRailMargin);
}

Weak<Sprite> ProductionCell::addRailEnd(Node& ground, const std::string& folder) {
    constexpr Vec2 kTopLeft{0, 1};
    return addPicture(ground, {folder + "elevatorRailEnd.png",
                               {kTopLeft, {MineLook::kRailMargin, 0}, kRailZ},
                               railScale(ground, folder),
                               kTopLeft});
}

void ProductionCell::showOffer() {
    if (level() != 0)
        return;
    background->setPicture(getCellBgImageName());
    remove(railEnd);
    railEnd = addRailEnd(*background, look->shaft.railFolder);
    loadPriceCircle();
}

void ProductionCell::loadCoinBucket() {
    coinBox = background->add(CoinBox::create(*look, railSprite->scaledSize().width, coins), kBoxZ);
}

void ProductionCell::loadBoostBtn() {
    if (boostButton || TagManager::getIsBoost5xMineEnabled() != 1)
        return;
    boostButton = BoostButton::addTo(
        *background, {{}, kBoostButton + Vec2{railSprite->scaledSize().width, 0}, kBoxZ}, itemIndex);
    boostBtnVisible();
}

void ProductionCell::boostBtnVisible() {
    if (!boostButton)
        return;
    const bool isInTutorial = shaftNumber == 0 && TagManager::getIsSecondCellUnlockTutorialEnabled() == 1 &&
                              ControlNode::getTutorialProgress() <= ControlNode::LastStep;
    boostButton->setVisible(!isInTutorial && isAutomatic());
}

// -- circles

void ProductionCell::loadHumanCircle() {
    remove(mainCircle);
    mainCircle = addCircle(*background, kUpgradeCircle);
    buyCircle = addCircle(*background, kBuyCircle);
    collectCircle = addCircle(*background, kCollectCircle);
    setHumanCircleVisible();
}

void ProductionCell::setHumanCircleVisible() {
    mainCircle->setVisible(!item().products.empty());
    buyCircle->setVisible(item().products.size() < kMostBoughtCreatures);
}

void ProductionCell::loadPriceCircle() {
    remove(mainCircle);
    mainCircle = addCircle(*background, kPriceCircle);
    unlockPriceLabel = mainCircle->add(StorePanel::createLabel("", kPriceSize));
    unlockPriceIcon =
        addPicture(*mainCircle, {.file = kImagesIdleGameStoreUnlockCell + "cash.png", .anchor = {1, 0.5f}});

    if (MineBooks::unlockOf(itemIndex).offersVideos() && TagManager::isUnlockPanelOpen() == 1) {
        const auto video =
            PriceButton::forMenu(kImagesIdleGameHumanCircle + "btn-unlock-cell-ads.png", "Unlock Now",
                                 kImagesIdleGameHumanCircle + "unlock-cell-ads-icon.png", "0/0");
        video.button->setCallback([this](MenuItem& sender) { btnAdLvlUnlockCallback(&sender); });
        ControlNode::spendTapsOn(*video.button);
        circleVideoText = video.price;
        mainCircle->add(Menu::create({video.button}), 1)
            ->setPosition(0, mainCircle->area().height / 2 - kVideoButtonInset);
    }
    setUnlockPriceText();
}

void ProductionCell::setUnlockPriceText() {
    const std::string price = ClickerCalculation::getAbbreviationForValue(getCurrentUnlockPrice());
    unlockPriceLabel->setText(price);
    StorePanel::setLabelFontSize(*unlockPriceLabel, price.size() < kLongPrice ? kPriceSize : kLongPriceSize);
    unlockPriceLabel->setOutline(kBlack, kPriceOutline);
    fitText(*unlockPriceLabel, kPriceRoom);
    if (unlockPriceIcon)
        unlockPriceIcon->setX(-unlockPriceLabel->scaledSize().width / 2 - kPriceIconGap);
    if (circleVideoText)
        circleVideoText->setText(MineBooks::unlockOf(itemIndex).videoCount());
}

// -- hints

// A shaft must be open and have a creature before anything else can be asked of it.
BuilderCircle* ProductionCell::guidedCircle() const {
    const auto& guided = Goal::sharedManager()->currentGoal;
    if (guided.empty() || level() < 0)
        return nullptr;
    if (level() == 0)
        return mainCircle;
    if (item().products.empty())
        return buyCircle;
    switch (guided.front()->goalInfo->goalType) {
    case Goal::CreatureBought:
        return buyCircle->isVisible() ? buyCircle : mainCircle;
    case Goal::ShaftUnlocked:
    case Goal::ShaftLevelUp:
        return mainCircle;
    case Goal::BuilderCollected:
        return ClickerCalculation::isNumberZero(coins) && waitsForTap() ? nullptr : collectCircle;
    default:
        return nullptr;
    }
}

GuideArrow* ProductionCell::loadTutorialArrow() {
    BuilderCircle* const circle = guidedCircle();
    if (!circle) {
        remove(guideArrow);
        return waitsForTap() && !miners.empty() ? miners.front()->loadArrowSprite() : nullptr;
    }
    if (!miners.empty())
        miners.front()->removeArrowSprite();
    const auto& onPrice = circleVideoText ? kVideoPriceArrow : kPriceArrow;
    GuideArrow::keepOn(guideArrow, *circle,
                       level() == 0          ? onPrice
                       : circle == buyCircle ? kBuyArrow
                                             : kSmallArrow);
    return guideArrow;
}

void ProductionCell::removeTutorialArrow() {
    remove(guideArrow);
    for (IdleProduct* miner : miners)
        miner->removeArrowSprite();
}

void ProductionCell::showLockedInfo(const std::string& icon, const std::string& name, int mineNumber,
                                    int neededLevel) {
    const bool isFirst = !lockedInfo;
    if (isFirst)
        lockedInfo = addPicture(*background, {kImagesIdleGameLocked + "info-bg.png", kInfo});
    if (!lockedInfo)
        return;
    const auto picture =
        addPicture(*lockedInfo, {kImagesIdleGameLocked + icon + ".png", kInfoIcon, 1, {1, 0.5f}});
    if (!isFirst) {
        for (const auto& [sprite, side] : {std::pair{lockedInfoIcon, 1.f}, {picture, -1.f}})
            if (sprite) {
                sprite->setScale(kSharedIconScale);
                sprite->setY(kInfoIcon.in(*lockedInfo).y +
                             side * (sprite->scaledSize().height / 2 + kSharedIconGap));
            }
        for (Label* label : {lockedInfoName, lockedInfoText})
            label->setText(label->text() + " & " + name);
        return;
    }

    const Layout layout(*lockedInfo, Layout::Units::Own);
    const bool needsLevels = neededLevel >= 2;
    TextSpot spot = kInfoText;
    if (needsLevels)
        spot.fontSize = kLongInfoSize;
    lockedInfoIcon = picture;
    lockedInfoName = layout.text(kInfoName, name);
    lockedInfoText = layout.text(spot, (needsLevels ? "Unlock and level up mine " : "Unlock mine ") +
                                           std::to_string(mineNumber) + " to avail " + name);
    if (StorePanel::isLatinFont())
        lockedInfoText->setLineHeight(kInfoLineHeight);
}
