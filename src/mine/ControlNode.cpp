#include "mine/ControlNode.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/ScrollView.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "engine/tree/Random.h"
#include "engine/tree/Screen.h"
#include "mine/CashShortage.h"
#include "mine/MineBooks.h"
#include "mine/MineLook.h"
#include "mine/MineReports.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/Human.h"
#include "mine/builder/MineJoystick.h"
#include "mine/builder/VirtualJoystick.h"
#include "mine/builder/VirtualJoystickSkinnedBase.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "ui/HudLayers.h"
#include "upgrades/IdleLevelUp.h"
#include "upgrades/boosts/BoostManager.h"

#include <algorithm>

using namespace MineParts;

namespace {

// Layers of the column. The surface lies above the shafts, since the elevator hangs from it.
constexpr int kSurfaceZ = 1, kBuilderZ = 10'000;
constexpr float kElevatorMargin = 12; // from the left edge, in pixels of the pictures
// The elevator starts after the first creatures, which appear one a second.
constexpr float kElevatorStartSeconds = 2.05f;

constexpr int kBuilderRig = 9919;
// The builder starts between the first two shafts, outside of their circles. In pixels of the pictures.
constexpr float kBuilderStartBelowFirstShaft = 15;
// The builder stays this far from the column's edges.
constexpr float kSideMargin = 20, kTopMargin = 400, kBottomMargin = 100;
// The camera looks above the builder, so that the whole way of the coins is in view while he is at the first
// shaft.
constexpr Vec2 kFromWindowMiddle{0, -150};

// Two coins that fall from above the builder's head.
constexpr Vec2 kInstalmentFrom{0, 130};
constexpr Vec2 kInstalmentCoins[] = {{0, 0}, {0, 25}};
constexpr float kInstalmentSeconds = 0.3f;

constexpr int kHighestBredLevel = 100;

Weak<ControlNode> current;

} // namespace

ControlNode* ControlNode::sharedManager() {
    return current;
}

ProductionCell* ControlNode::cellAt(int shaft) {
    return current ? entryAt(current->cells, shaft).get() : nullptr;
}

bool ControlNode::init() {
    if (!MineBooks::hasAllItems() || !initWithTouch())
        return false;
    current = this;
    look = MineLook::choose();
    measure();
    loadScrollView();
    loadBuilder();
    loadJoystick();
    News<MineItemListener>::listen(this);
    return true;
}

void ControlNode::removeFromParentAndCleanup(bool cleanup) {
    if (current == this)
        current = nullptr;
    if (joystick)
        remove(joystick->parent());
    StorePanel::removeFromParentAndCleanup(cleanup);
}

// -- the column

void ControlNode::measure() {
    const Size shaft = MineParts::measure(look->column.measuredShaft, MineLook::kShaftSize);
    const Size sky = MineParts::measure(look->column.measuredSky, MineLook::kSkySize);
    artScale = Screen::size().width / shaft.width;
    cellHeight = shaft.height * artScale;
    skySize = {Screen::size().width, sky.height * artScale};
}

void ControlNode::loadScrollView() {
    const int shaftCount = MineBooks::shaftCount();
    const float groundY = cellHeight * static_cast<float>(shaftCount + 1);
    // The mine fills the whole window, even behind a cut-out.
    scrollView = add(ScrollView::create(Screen::size()));
    scrollView->setTouchEnabled(false);
    scrollView->setPosition(-Screen::safeArea().x, -Screen::safeArea().y);
    scrollView->setScrollSize({skySize.width, groundY + skySize.height});

    // `TopCell::create` needs the elevator.
    const auto cabin = Elevator::create();
    const auto surface = scrollView->add(TopCell::create(), kSurfaceZ);
    surface->setY(groundY);
    elevator = surface->add(cabin, look->elevator.z);
    const Size size = elevator->contentSize();
    const float restY = elevator->restY();
    elevator->setPosition(size.width / 2 + kElevatorMargin * artScale, restY);
    once("startElevator", kElevatorStartSeconds, [this, restY] { elevator->moveToGroundFloor(restY); });

    for (int i = 0; i < shaftCount; ++i) {
        cells.push_back(scrollView->add(ProductionCell::create(MineBooks::kFirstShaftIndex + i)));
        cells.back()->setY(groundY - cellHeight * static_cast<float>(i + 1));
    }
    loadLockedCell();
}

void ControlNode::loadLockedCell() {
    const auto end = scrollView->add(createGround(look->column.end, MineLook::kShaftSize));
    end->setAnchor({});
    end->setScale(skySize.width / end->contentSize().width, cellHeight / end->contentSize().height);
    railEnd = ProductionCell::addRailEnd(*end, look->column.railFolder);
    setShown(railEnd, cells.back()->level() > 0);
}

void ControlNode::shaftOpened(const ProductionCell& shaft) {
    if (ProductionCell* next = entryAt(cells, shaft.shaftNumber + 1))
        next->showOffer();
    else
        setShown(railEnd, true);
}

void ControlNode::creatureCameToWork(std::shared_ptr<IdleItemData> item) {
    for (ProductionCell* shaft : cells)
        if (&shaft->item() == item.get() && !item->products.empty()) {
            if (TagManager::getIsSecondCellUnlockTutorialEnabled() == 1)
                finishTutorialStep(BuySecondCreature);
            shaft->addIdleProducts(item->products.back());
            shaft->loadBreed();
        }
    for (ProductionCell* shaft : cells)
        shaft->removeTutorialArrow();
    if (GameHud* const hud = GameHud::sharedManager())
        hud->hideFinishedJigsaw();
    MineReports::goalProgress(Goal::CreatureBought, *item);
}

// -- builder

void ControlNode::loadBuilder() {
    const float unit = application->deviceScale;
    const Size column = scrollView->scrollSize();
    builder = scrollView->add(Human::create(kBuilderRig), kBuilderZ);
    builder->setPosition(column.width / 2,
                         cells.front()->position().y - kBuilderStartBelowFirstShaft * artScale);
    builderSpeed = MineRules::builderSpeed(MineBooks::levelOf(MineBooks::builder()));

    scrollView->content().run(
        act::follow(*builder, {0, 0, column.width, column.height}, kFromWindowMiddle * unit));
}

void ControlNode::loadJoystick() {
    const auto skin = MineJoystick::create();
    joystick = skin->getJoystick();
    application->hud->addChild(skin, HudLayers::kJoystick);
    eachFrame("updateAll", [this] { updateAll(); });
}

void ControlNode::updateAll() {
    // While a panel covers the mine, neither a finger that still steers nor a ring that fills may open a
    // window above that panel.
    if (isCovered() && joystick) {
        joystick->letGo();
        endRings();
    }
    const float unit = application->deviceScale;
    const Size column = scrollView->scrollSize();
    Vec2 step = joystick ? joystick->getVelocity() * (builderSpeed * unit) : Vec2{};
    const bool looksRight = step.x > 0;
    const Vec2 to = builder->position() + step;
    if (to.x + kSideMargin * unit >= column.width || to.x < kSideMargin * unit)
        step.x = 0;
    if (to.y + kTopMargin * unit >= column.height || to.y < kBottomMargin * unit)
        step.y = 0;
    if (step == Vec2{})
        return builder->setHumanAnimation(Human::State::Standing);

    builder->setPosition(builder->position() + step);
    builder->setHumanAnimation(Human::State::Walking);
    builder->setFacingRight(looksRight);
    if (Goal& goals = *Goal::sharedManager(); !goals.guidedGoals.empty())
        goals.goalFullStep();
}

void ControlNode::stickGrabbed() {
    hasGrabEndedPayment = builder->hasChild(installmentNode);
    removeNodeInstallment();
}

// Does nothing for a tap that has ended the instalments, since the release of that tap resumes them.
void ControlNode::spendTap(const Touch& touch) {
    if (joystick && !hasGrabEndedPayment)
        joystick->spendTap(touch);
}

void ControlNode::spendTapsOn(MenuItem& button) {
    button.setTapsOnly(true);
    button.listenTouches({.began = [](const Touch& touch) {
        if (current && touch.node->parent()->isVisible() && touch.node->covers(touch.location))
            current->spendTap(touch);
        return false;
    }});
}

void ControlNode::openUpgrades() {
    // A finger may be steering again by now. Its release must not trigger a circle under the window.
    if (joystick)
        joystick->letGo();
    application->selectedCellIndex = -1;
    const auto isWindow = [this](const auto& node) {
        return node.get() != this && dynamic_cast<const StorePanel*>(node.get());
    };
    if (std::ranges::none_of(application->hud->children(), isWindow))
        application->hud->add(IdleLevelUp::create(), HudLayers::kPanel);
}

void ControlNode::endRings() {
    for (ProductionCell* shaft : cells)
        shaft->removeJoystickProgressBar();
    if (BuilderCircle* circle = TopCell::sharedManager()->upgradeCircle)
        circle->removeBar();
}

void ControlNode::humanLevelUpCallBack(MenuItem*) {
    if (MineBooks::levelOf(MineBooks::builder()) != 1)
        ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "PlayerUpdate");
    else if (MineBooks::buyLevels(MineBooks::builder(), 1))
        showBuilderLevelUp();
    else
        showCashShortage();
}

void ControlNode::provideContentForConditionalAd(const std::string&) {
    humanLevelUp();
}

void ControlNode::humanLevelUp() {
    MineBooks::grantLevel(MineBooks::builder());
    showBuilderLevelUp();
}

void ControlNode::showBuilderLevelUp() {
    if (IdleLevelUp* window = IdleLevelUp::sharedManager()) {
        window->updateHumanData();
        window->removeFromParent();
    }
    builderSpeed = MineRules::builderSpeed(MineBooks::levelOf(MineBooks::builder()));
    if (GameHud* hud = GameHud::sharedManager())
        hud->loadSpeedUpText("Player Speed Up");
}

void ControlNode::loadNodeInstallment(ProductionCell& shaft) {
    removeNodeInstallment();
    installmentNode = builder->add(Node::create());
    installmentNode->setScale(application->deviceScale);
    installmentNode->setPosition(kInstalmentFrom * application->deviceScale);
    for (const Vec2 at : kInstalmentCoins)
        addPicture(*installmentNode, {Folders::kImagesIdleGameStoreUnlockCell + "cash.png", {.shift = at}});
    runLeg(*installmentNode, act::moveTo(kInstalmentSeconds, {}),
           [paid = Weak<ProductionCell>(&shaft)] { paid->callAfterAnimation(); });
}

void ControlNode::removeNodeInstallment() {
    remove(installmentNode);
}

// -- bred creatures and new features

int ControlNode::getProductFor(int kind) {
    const int star = MineRules::starFor(kind, Random::below(MineRules::kStarDraws));
    auto candidates = DBProductInfo::getStarLALLProducts(star, kHighestBredLevel);
    if (candidates.empty())
        candidates = DBProductInfo::getLevelALLProducts(kHighestBredLevel);
    return candidates.empty() ? 0 : candidates[Random::below(static_cast<int>(candidates.size()))]->productId;
}

void ControlNode::showAlertForNewFeatureUnlock(const std::string& name, int tag, Vec2 from) {
    const auto alert = AlertView::create("New Benefits", "You have unlocked " + name + ".", this);
    alert->addButtonWithTitle("Go to");
    alert->alertTag = tag;
    alert->show();
    alert->showAnimation(from);
}

void ControlNode::alertViewCallBack(int alertTag, int) {
    GameHud* hud = GameHud::sharedManager();
    if (!hud)
        return;
    if (alertTag == FreeRewards)
        hud->freeRewardsCallBack(nullptr);
    else if (alertTag == Battle)
        hud->fightCallBack(nullptr);
    else if (alertTag == Jigsaw)
        hud->jigsawButtonCallBack(nullptr);
    else if (alertTag == Boost)
        BoostManager::sharedManager()->adBtnCallBack();
    else if (alertTag == Boost100)
        BoostManager::sharedManager()->boost100CallBack();
}
