#include "mine/builder/MineJoystick.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/Lists.h"
#include "engine/nodes/Sprite.h"
#include "mine/ControlNode.h"
#include "mine/MineParts.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/Human.h"
#include "mine/builder/VirtualJoystick.h"
#include "mine/builder/VirtualJoystickSkinnedBase.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "ui/Wobble.h"
#include "upgrades/IdleBuyProduct.h"

namespace {

// The remote setting `isJoystickVisible` is the index of the row; a value without a row means the last one.
struct Look {
    Folder folder;
    const char *ground, *thumb;
};
constexpr Look kLooks[] = {
    {Folders::kImagesJoystickHide, "joystick-back.png", "joystick-stick.png"},
    {Folders::kImagesJoystick, "joystick-back-b.png", "joystick-stick-b.png"},
    {Folders::kImagesJoystick, "joystick-back.png", "joystick-stick.png"},
};
constexpr Rect kAreaWithoutPicture{0, 0, 160, 160};

const Look& chosenLook() {
    const auto wanted = static_cast<std::size_t>(TagManager::isJoystickVisible());
    return kLooks[std::min(wanted, std::size(kLooks) - 1)];
}

// When the builder stands on the circle, plays the sound that all circles share.
bool stopsOn(const BuilderCircle* circle, const Human& builder) {
    if (!BuilderCircle::isUnder(circle, builder))
        return false;
    MineParts::playSound("upgrade-panel-pop-up.mp3");
    return true;
}

void openMarketFor(const ProductionCell& shaft) {
    if (shaft.miners.size() < ProductionCell::kMostBoughtCreatures)
        IdleBuyProduct::open(shaft.shaftNumber);
}

void collectFrom(const ProductionCell& shaft, Human& builder) {
    if (ClickerCalculation::isNumberZero(shaft.boxAmount()))
        wobble(*shaft.collectCircle);
    builder.startCollectCoin(shaft.shaftNumber);
}

// Where circles overlap, the first one counts.
bool runCircleOf(ProductionCell& shaft, Human& builder) {
    if (stopsOn(shaft.mainCircle, builder))
        shaft.setProductionCellSelected();
    else if (stopsOn(shaft.buyCircle, builder))
        openMarketFor(shaft);
    else if (stopsOn(shaft.collectCircle, builder))
        collectFrom(shaft, builder);
    else
        return false;
    return true;
}

// Where the two circles overlap, both count.
bool runCirclesOf(TopCell& surface, Human& builder) {
    const bool upgrades = stopsOn(surface.upgradeCircle, builder);
    if (upgrades)
        surface.setWarehouseSelected();
    const bool delivers = stopsOn(surface.deliverCircle, builder);
    if (delivers)
        builder.giveResourceOnce();
    return upgrades || delivers;
}

void grabbed() {
    if (GameHud* hud = GameHud::sharedManager())
        hud->removeSwipeAnimation();
    if (ControlNode* mine = ControlNode::sharedManager())
        mine->stickGrabbed();
}

void released() {
    ControlNode* mine = ControlNode::sharedManager();
    if (!mine)
        return;
    for (ProductionCell* shaft : mine->cells)
        if (runCircleOf(*shaft, *mine->builder))
            return;
    if (runCirclesOf(*TopCell::sharedManager(), *mine->builder))
        return;
    const int selected = std::exchange(GameApplication::sharedApplication()->selectedCellIndex, -1);
    if (ProductionCell* shaft = entryAt(mine->cells, selected))
        shaft->removeJoystickProgressBar();
}

} // namespace

std::shared_ptr<VirtualJoystickSkinnedBase> MineJoystick::create() {
    auto stick = VirtualJoystick::create(kAreaWithoutPicture);
    stick->setOnTouchVisible(true);
    stick->setGrabbed(grabbed);
    stick->setReleased(released);

    const Look& look = chosenLook();
    auto skin = VirtualJoystickSkinnedBase::create();
    skin->setBackgroundSprite(Sprite::create(look.folder + look.ground));
    skin->setThumbSprite(Sprite::create(look.folder + look.thumb));
    skin->setJoystick(stick);
    skin->setVisible(false);
    return skin;
}
