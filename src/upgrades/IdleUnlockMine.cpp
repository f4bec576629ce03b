#include "upgrades/IdleUnlockMine.h"

#include "core/GameApplication.h"
#include "data/Goal.h"
#include "data/IdleResources.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"
#include "ui/Counters.h"
#include "ui/HudLayers.h"
#include "ui/PriceButton.h"
#include "upgrades/PanelGuide.h"
#include "upgrades/PanelParts.h"

using namespace PanelParts;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreUnlockCell;

constexpr TitleLook kTitle{.up = -8, .outline = 0, .color = kBlack, .room = 260};
constexpr int kShaftPictures = 3;
constexpr float kShaftWidth = 250;
constexpr Vec2 kButtonsShift{0, -150};
constexpr float kButtonGap = 5;
// The arrow's tip: left of a lone button, or of the first of two.
constexpr Vec2 kArrowAtOne{-130, -150}, kArrowAtTwo{-205, -150};

Weak<IdleUnlockMine> latest;

} // namespace

void IdleUnlockMine::open(int shaft) {
    if (!sharedManager())
        GameApplication::sharedApplication()->hud->add(create(shaft), HudLayers::kPanel);
}

IdleUnlockMine* IdleUnlockMine::sharedManager() {
    // A closed window lives until the frame ends.
    return latest && latest->parent() ? latest.get() : nullptr;
}

bool IdleUnlockMine::init(int shaft) {
    cellIndex = shaft;
    if (!isOnOffer() || !initWithSmallWindow())
        return false;
    latest = this;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-unlock-cell.png");
    loadCrossButton(Folders::kImagesIdleGameStoreAllLevelUp + "btn-all-levelup-cross.png");
    Layout(*this).picture(Folders::kImagesIdleGameBackgroundTagABC + "production-cell-bg-narrow-" +
                              std::to_string(cellIndex % kShaftPictures + 1) + ".png",
                          kShaftWidth, kMiddle, {});
    loadTitle("New " + application->habitatNoun);
    styleTitle(*titleLabel, kTitle);
    loadUnlockButton();
    setTutorial();
    return true;
}

void IdleUnlockMine::removeFromParentAndCleanup(bool cleanup) {
    PanelGuide::handBack();
    StorePanel::removeFromParentAndCleanup(cleanup);
}

bool IdleUnlockMine::isOnOffer() const {
    return cellIndex >= 0 && cellIndex < MineBooks::shaftCount() &&
           MineBooks::levelOf(MineBooks::item(MineBooks::kFirstShaftIndex + cellIndex)) == 0;
}

void IdleUnlockMine::loadUnlockButton() {
    const MineRules::Unlock unlock = MineBooks::unlockOf(MineBooks::kFirstShaftIndex + cellIndex);
    const Layout layout(*this);
    removeChild(unlockMenu);
    unlockMenu = add(Menu::create(), 1);
    const auto addButton = [&](const Priced<MenuItem>& priced, ItemCallback pressed) {
        priced.button->setScale(layout.unit());
        priced.button->setCallback(std::move(pressed));
        unlockMenu->add(priced.button);
    };
    addButton(PriceButton::forMenu(kFolder + "btn-cell-unlock.png", "Buy",
                                   Counters::idleIcon(IdleResources::kCash),
                                   ClickerCalculation::getAbbreviationForValue(unlock.left())),
              [this](MenuItem&) { unlockCallBack(); });
    if (unlock.offersVideos())
        addButton(PriceButton::forMenu(kFolder + "btn-cell-unlock-ads.png", "Unlock Now",
                                       Folders::kImagesIdleGame + "buy-ad-icon.png", unlock.videoCount()),
                  [this](MenuItem&) {
                      if (ProductionCell* const cell = ControlNode::cellAt(cellIndex))
                          cell->btnAdLvlUnlockCallback(nullptr);
                  });
    unlockMenu->alignInRow(kButtonGap * layout.unit());
    unlockMenu->setPosition(layout.point(kMiddle, kButtonsShift));
}

void IdleUnlockMine::setTutorial() {
    const DBGoalInfo* const goal = PanelGuide::guidedGoal();
    if (!goal || goal->goalType != Goal::ShaftUnlocked)
        return;
    PanelGuide::addArrow(*this, unlockMenu->children().size() == 1 ? kArrowAtOne : kArrowAtTwo);
    Goal::sharedManager()->letWindowGuide(PanelGuide::Button);
}

// When cash is short, the shaft tells the player.
void IdleUnlockMine::unlockCallBack() {
    if (ProductionCell* const cell = ControlNode::cellAt(cellIndex))
        cell->unlockFinish(ProductionCell::WithCash);
    if (!isOnOffer())
        removeFromParent();
}

void IdleUnlockMine::unlockAdsComplete() {
    isOnOffer() ? loadUnlockButton() : removeFromParent();
}
