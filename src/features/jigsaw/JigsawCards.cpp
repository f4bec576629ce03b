#include "features/jigsaw/JigsawCards.h"

#include "data/records/DBProductInfo.h"
#include "engine/nodes/Sprite.h"
#include "features/jigsaw/JigsawPlacement.h"
#include "features/jigsaw/JigsawProgress.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

namespace {

using JigsawPlacement::CardState;

constexpr Folder kFolder = Folders::kImagesMiniGameJigsaw;

constexpr Size kLedge{630, 184};
constexpr PictureSpot kLedgePicture{kFolder, "bg-jigsaw-all-product-bar.png"};
constexpr float kBookEndWidth = 60, kCellWidth = 160;

// On a card: places from its middle, and all lengths in the pixels of its picture.
constexpr float kCardScale = 0.5f;
constexpr float kTextRoom = 250;
constexpr float kFaceWidth = 190;
constexpr Vec2 kFace{0, 38};
constexpr TextSpot kName{.fontSize = 40, .at = {}, .shift = {0, -80}};
constexpr float kStarWidth = 40, kStarGap = 2, kStarsBottom = 130;
constexpr int kAboveVeil = 10;

constexpr Vec2 kState{0, -132};
constexpr PictureSpot kLightVeil{.folder = kFolder, .file = "bg-jigsaw-shadow-layer.png", .at = {}, .z = 1};
constexpr TextSpot kRunning{.fontSize = 38, .at = {}, .shift = kState, .z = 2, .color = {0, 255, 0}};
constexpr PictureSpot kHeavyVeil{
    .folder = kFolder, .file = "bg-jigsaw-shadow-layer-fill.png", .at = {}, .z = 1};
constexpr int kHeavyVeilOpacity = 235;
constexpr TextSpot kLocked{
    .fontSize = 32, .at = {}, .shift = {0, -109}, .z = kAboveVeil, .box = {264, 110}, .color = {200, 0, 0}};
constexpr TextSpot kCompleted{.fontSize = 38, .at = {}, .shift = kState, .color = {255, 255, 0}};
constexpr PictureSpot kPlacePlate{
    .folder = kFolder, .file = "claim.png", .at = {}, .shift = {0, -142}, .scale = 1.14f};
constexpr TextSpot kPlace{.fontSize = 38, .at = {}, .shift = {0, -139}, .color = kBlack};

void loadCreature(Node& card, const DBProductInfo& info) {
    const Layout layout(card, Layout::Units::Own);
    layout.picture(Folders::kReplaceSkeletalAnimationAnimalFrontFace + "pi" + std::to_string(info.productId) +
                       "b.png",
                   kFaceWidth, {}, kFace);
    const auto stars = card.add(StorePanel::loadProductStar(info, kStarWidth, kStarGap), kAboveVeil);
    stars->setPosition(-stars->contentSize().width / 2, kStarsBottom);
}

// The heavy veil's band lies where the name would stand.
void loadState(Node& card, CardState state, const std::string& name) {
    const Layout layout(card, Layout::Units::Own);
    if (state != CardState::Locked)
        fitText(*layout.text(kName, name), kTextRoom);
    switch (state) {
    case CardState::Running:
        layout.picture(kLightVeil);
        layout.text(kRunning, "Running");
        break;
    case CardState::Locked:
        if (const auto veil = layout.picture(kHeavyVeil))
            veil->setOpacity(kHeavyVeilOpacity);
        layout.text(kLocked, "Unlock Previous Jigsaw");
        break;
    case CardState::Completed:
        layout.text(kCompleted, "Completed");
        break;
    case CardState::ReadyToPlace:
        layout.picture(kPlacePlate);
        fitText(*layout.text(kPlace, "Place In Mine"), kTextRoom);
        break;
    }
}

} // namespace

bool JigsawCards::init(Callback callback) {
    tapped = std::move(callback);
    setContentSize(kLedge);
    setAnchor({0.5f, 0});
    Layout(*this, Layout::Units::Own).picture(kLedgePicture);
    const auto table = add(TableView::create(this, {kLedge.width - 2 * kBookEndWidth, kLedge.height},
                                             ScrollView::Direction::Horizontal));
    table->setX(kBookEndWidth);
    table->reloadData();
    table->showCell(JigsawPlacement::getJigsawUnclaimedIndex());
    return true;
}

int JigsawCards::numberOfCellsInTableView(TableView&) {
    return JigsawProgress::kPuzzles.size();
}

Size JigsawCards::cellSizeForTable(TableView&) {
    return {kCellWidth, kLedge.height};
}

std::shared_ptr<TableCell> JigsawCards::tableCellAtIndex(TableView& table, int index) {
    auto cell = table.dequeueCell();
    if (!cell)
        cell = TableCell::create();
    cell->removeAllChildren();

    const auto info = DBProductInfo::getProductInfo(JigsawProgress::kPuzzles[index].productId);
    const auto card = cell->add(ScrollableButton::create(Folders::kReplaceStore + "background-" +
                                                         std::to_string(info->element) + ".png"));
    card->setScale(kCardScale);
    card->setPosition(kCellWidth / 2, kLedge.height / 2);
    card->setTag(index);
    card->setCallback([this](ScrollableButton& sender) { tapped(sender.tag()); });
    loadCreature(*card, *info);
    loadState(*card, JigsawPlacement::cardState(index), info->name);
    return cell;
}
