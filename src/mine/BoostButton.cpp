#include "mine/BoostButton.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/tree/MakeNode.h"
#include "mine/ControlNode.h"
#include "ui/HudLayers.h"
#include "ui/StorePanel.h"
#include "upgrades/boosts/BoostPanel5x.h"

namespace {

constexpr Color kGrey{166, 166, 166};

} // namespace

Weak<BoostButton> BoostButton::addTo(Node& parent, const MineParts::Place& place, int itemIndex) {
    const auto item = StorePanel::createButton(Folders::kImagesIdleGameStoreBoost5x + "btn-5x.png");
    item->setName("btnBoost5x");
    item->setCallback([itemIndex](MenuItem&) {
        MineParts::playSound("tap-button.mp3");
        GameApplication::sharedApplication()->hud->add(BoostPanel5x::create(itemIndex), HudLayers::kPanel);
    });
    ControlNode::spendTapsOn(*item);
    const auto menu = makeNode<BoostButton>(std::vector{item});
    menu->button = item;
    menu->setPosition(place.in(parent));
    return parent.add(menu, place.z);
}

void BoostButton::setBoosted(bool isBoosted) {
    button->setEnabled(!isBoosted);
    button->setColor(isBoosted ? kGrey : kWhite);
}
