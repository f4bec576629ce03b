#include "mine/BoostButton.h"

#include "core/Folders.h"
#include "engine/tree/MakeNode.h"
#include "mine/ControlNode.h"
#include "ui/StorePanel.h"

namespace {

constexpr Color kGrey{166, 166, 166};

} // namespace

Weak<BoostButton> BoostButton::addTo(Node& parent, const MineParts::Place& place) {
    const auto item = StorePanel::createButton(Folders::kImagesIdleGameStoreBoost5x + "btn-5x.png");
    // The panel that sells the boost for a video is not in the game yet.
    item->setCallback([](MenuItem&) { MineParts::playSound("tap-button.mp3"); });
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
