#include "minigames/hub/PlayerSelection.h"

#include "core/GameApplication.h"
#include "core/Localized.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Audio.h"
#include "engine/tree/Screen.h"
#include "minigames/MinigameLauncher.h"
#include "minigames/hub/MinigameTable.h"
#include "services/Analytics.h"
#include "ui/BouncingArrow.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"
#include "ui/ScrollableButton.h"
#include "ui/WalletBars.h"
#include "ui/Wobble.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStorePlayerSelection;

// Everything hangs from the top of the safe area.
constexpr Vec2 kTop{0.5f, 1};
constexpr int kFrontLayer = 15;

constexpr float kTableDepth = 375, kTableHeight = 310;
constexpr Size kCellSize{200, 300};
constexpr Vec2 kMiddle{0.5f, 0.5f}, kCardShift{0, 15};
constexpr PictureSpot kHighlight{kFolder, "card-highlight.png", kMiddle, kCardShift};
constexpr int kCardLayer = 1;
constexpr TextSpot kName{.fontSize = 22, .at = kTop, .shift = {0, -30}, .z = kCardLayer};
constexpr TextSpot kNoun{.fontSize = 22, .at = kTop, .shift = {0, -54}, .z = kCardLayer};
constexpr std::size_t kLongName = 17;
constexpr float kLongNameSize = 16;
constexpr float kFaceWidth = 150;
constexpr Vec2 kFaceShift{0, -8};

constexpr PictureSpot kStage{kFolder, "stage.png", kTop, {0, -540}, 1};
constexpr Vec2 kPreviewShift{0, -540};
constexpr float kDragonPreviewScale = 0.8f;
constexpr int kPreviewLayer = 2, kBusySequence = 3;
struct PreviewSpot {
    int age;
    Vec2 place;
};
constexpr PreviewSpot kPreviewSpots[] = {
    {Objects::kAdult, {-180, 0}}, {Objects::kLegendary, {180, 0}}, {Objects::kYoung, {0, -50}}};

constexpr PictureSpot kPlay{kFolder, "btn-buy.png", kTop, {0, -655}, kFrontLayer};
constexpr TextSpot kPlayText{.fontSize = 40, .shift = {0, 4}, .outline = 2};
constexpr float kPlayTextRoom = 190;
constexpr Vec2 kArrowShift{-105, -655};

constexpr float kFirstRowDepth = 1030, kRowStep = 350, kBelowLastRow = 50;
constexpr float kBarAboveRow = 270;
constexpr TextSpot kRowTitle{.fontSize = 32, .at = {0, 0}, .shift = {50, 32}, .outline = 2};

std::vector<std::string> rowTitles() {
    return {"All Minigames", "Trending in " + PlayerSelection::getCountryName(), "New & Popular Minigames"};
}

// A bar across the window, with its lower left corner at `corner`.
void addRowBar(Node& container, Vec2 corner, const std::string& title) {
    const auto bar = container.add(Node::create());
    bar->setPosition(corner);
    const Layout layout(*bar);
    const float width = Screen::size().width;
    if (const auto awning = layout.picture({kFolder, "mini-game-bar.png"})) {
        awning->setAnchor({});
        awning->setScale(width / awning->contentSize().width, layout.unit());
    }
    const auto label = layout.text(kRowTitle, title);
    label->setAnchor({0, 0.5f});
    fitText(*label, width - 2 * label->position().x);
}

} // namespace

bool PlayerSelection::init() {
    if (!initWithTouch())
        return false;
    coverMainScreen();
    loadBackground(kFolder + "preview-bg-1.png");
    selectedProductId = getStoredProductId();
    const auto all = DBProductInfo::getElementaLALLProducts(0, 0);
    orderedProducts = inOrderOfCards({all.begin(), all.end()}, application->userInfo->level);

    const bool hasRows = !isFirstSessionFlow();
    loadContainer(hasRows);
    loadCreatureTable();
    loadPlayButton();
    Layout(*container).picture(kStage);
    loadSelectedProduct();
    WalletBars::addTo(*this)->gemsBar->setVisible(false);
    loadCrossButton();
    if (hasRows)
        loadRows();
    return true;
}

void PlayerSelection::crossCallBack(MenuItem* sender) {
    StorePanel::crossCallBack(sender);
    startGoals();
}

void PlayerSelection::loadContainer(bool hasRows) {
    const Size window = Screen::size();
    const Rect safeArea = Screen::safeArea();
    const float depth = kFirstRowDepth + (MinigameTable::kRowCount - 1) * kRowStep + kBelowLastRow;
    const float way = hasRows ? std::max(0.f, depth * application->deviceScale - safeArea.height) : 0;

    const auto scrollView = add(ScrollView::create(window));
    scrollView->setPosition(-safeArea.x, -safeArea.y);
    scrollView->setScrollSize({window.width, window.height + way});
    scrollView->setOffset(scrollView->minimumOffset());
    scrollView->setTouchEnabled(hasRows);

    container = scrollView->add(Node::create());
    container->setContentSize(panelSize);
    container->setPosition(safeArea.x, safeArea.y + way);
}

// -- the creature

void PlayerSelection::loadCreatureTable() {
    const float unit = application->deviceScale;
    creatureTable = container->add(TableView::create(this, {Screen::size().width, kTableHeight * unit},
                                                     TableView::Direction::Horizontal),
                                   kFrontLayer);
    creatureTable->setPosition(-Screen::safeArea().x, panelSize.height - kTableDepth * unit);
    creatureTable->setSwallows(false);
}

int PlayerSelection::numberOfCellsInTableView(TableView&) {
    return static_cast<int>(orderedProducts.size());
}

Size PlayerSelection::cellSizeForTable(TableView&) {
    return kCellSize * application->deviceScale;
}

std::shared_ptr<TableCell> PlayerSelection::tableCellAtIndex(TableView& table, int index) {
    const DBProductInfo& creature = *orderedProducts[index];
    const auto cell = TableCell::create();
    cell->setContentSize(cellSizeForTable(table));
    const Layout layout(*cell);
    if (creature.productId == selectedProductId)
        if (const auto highlight = layout.picture(kHighlight))
            highlight->setName("highlight");

    const auto card = cell->add(ScrollableButton::create(kFolder + "bg-buy-product-cell-2.png"), kCardLayer);
    card->setScale(layout.unit());
    card->setPosition(layout.point(kMiddle, kCardShift));
    card->setCallback([this, index](ScrollableButton&) { buttonClicked(index); });

    const std::string face = application->isAquariumTitle ? Objects::productIcon(creature.productId)
                                                          : Objects::productFace(creature.productId);
    if (const auto icon = layout.picture(face, kFaceWidth, kMiddle, kFaceShift))
        icon->setZ(kCardLayer);
    TextSpot name = kName;
    if (creature.name.size() >= kLongName)
        name.fontSize = kLongNameSize;
    addLabelShadow(*layout.text(name, creature.name));
    addLabelShadow(*layout.text(kNoun, application->creatureNoun));
    return cell;
}

void PlayerSelection::buttonClicked(int index) {
    Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    const auto before = std::ranges::find(orderedProducts, selectedProductId,
                                          [](const auto& info) { return info->productId; });
    selectedProductId = orderedProducts[index]->productId;
    setSelectedProductId(selectedProductId);
    creatureTable->updateCellAtIndex(static_cast<int>(before - orderedProducts.begin()));
    creatureTable->updateCellAtIndex(index);
    loadSelectedProduct();
}

void PlayerSelection::loadSelectedProduct() {
    const Layout layout(*container);
    container->removeChild(preview);
    preview = container->add(Node::create(), kPreviewLayer);
    preview->setPosition(layout.point(kTop, kPreviewShift));
    preview->setScale(layout.unit() * (application->isDerudiTitle ? kDragonPreviewScale : 1));
    for (const PreviewSpot& spot : kPreviewSpots) {
        const auto body = preview->add(ProductBody::create(getSelectedProductId(), spot.age, false));
        body->setPosition(spot.place);
        body->addShadow();
        body->startNewAnimation(kBusySequence);
    }
}

// -- the games

void PlayerSelection::loadPlayButton() {
    const Layout layout(*container);
    const auto play = layout.button(kPlay, [this](MenuItem& sender) { confirmButtonCallBack(sender); });
    const std::string text = localized("PLAY");
    fitText(*Layout(*play, Layout::Units::Own).text(kPlayText, text), kPlayTextRoom);

    if (getMinigameProgress() == 1)
        container
            ->add(BouncingArrow::create(kFolder + "tutorial-arrow-left.png", BouncingArrow::Pointing::Right),
                  kFrontLayer)
            ->pointAt(layout.point(kTop, kArrowShift), layout.unit(),
                      BouncingArrow::kUsualSwing * layout.unit());
}

void PlayerSelection::confirmButtonCallBack(MenuItem& sender) {
    sendPlainEvent("MiniGameSelectBtnClicked");
    Audio::playEffect(Folders::kReplaceSound + "fight-button.mp3");
    if (isShownAtFirstSession() && !isMinigameEnable(HubId::kTower))
        showLockedAlert(HubId::kTower);
    else if (MinigameLauncher::start(HubId::kTower))
        removeFromParent();
    else
        wobble(sender);
}

void PlayerSelection::loadRows() {
    const float unit = application->deviceScale;
    Vec2 corner{-Screen::safeArea().x, panelSize.height - kFirstRowDepth * unit};
    int type = 0;
    for (const std::string& title : rowTitles()) {
        container->add(MinigameTable::create(type++, this))->setPosition(corner);
        addRowBar(*container, corner + Vec2{0, kBarAboveRow * unit}, title);
        corner.y -= kRowStep * unit;
    }
}
