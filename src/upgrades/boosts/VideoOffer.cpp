#include "upgrades/boosts/VideoOffer.h"

#include "upgrades/PanelParts.h"

using namespace PanelParts;

namespace {

constexpr int kLayer = 2;
constexpr Vec2 kRibbonShift{0, -120};
constexpr TextSpot kRibbonText{.fontSize = 26, .shift = {0, -113}, .color = kBlack};
constexpr TextSpot kPromise{.fontSize = 24, .shift = {0, -178}, .outline = 1};
constexpr float kPromiseRoom = 430;
constexpr PictureSpot kButton{Folders::kImagesIdleGameStoreBoost100, "btn-watch-ads.png", kMiddle, {0, -245}};

} // namespace

Weak<Node> addVideoOffer(Node& panel, Folder folder, const std::string& promise,
                         std::function<void()> pressed) {
    const auto offer = panel.add(Node::create(), kLayer);
    offer->setContentSize(panel.contentSize());
    const Layout layout(*offer);
    layout.picture({folder, "center-ribbon.png", kMiddle, kRibbonShift});
    layout.text(kRibbonText, "Watch An Ad");
    addLine(layout, kPromise, promise, kPromiseRoom);
    layout.button(kButton, [pressed = std::move(pressed)](MenuItem&) { pressed(); })->setName("btnWatch");
    return offer;
}
