#include "upgrades/IdleLevelUp.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyProduct.h"
#include "engine/nodes/Sprite.h"
#include "mine/ControlNode.h"
#include "mine/MineBooks.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/PriceButton.h"
#include "ui/ScrollableButton.h"
#include "ui/Wobble.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/IdleUnlockMine.h"
#include "upgrades/PanelParts.h"

using PanelParts::addListButton;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreIdleLevelUp;
constexpr Vec2 kMiddle{0.5f, 0.5f}, kLeft{0, 0.5f}, kRight{1, 0.5f};
constexpr float kOutline = 2;

// The title and its plate lie above the window.
constexpr float kTitleUp = 62;
constexpr PictureSpot kTitlePlate{kFolder, "bg-title.png", kMiddle, {0, 449}};
constexpr float kHeadroom = 49;       // how far the plate rises above the window
constexpr float kCrossOutside = 7.5f; // the cross's middle lies this far left of and above the window

// -- the four fixed rows

constexpr PictureSpot kTopPlate{kFolder, "bg-storage-warehouse.png", kMiddle, {0, 215}};
constexpr float kFirstTopRow = 355, kTopRowDistance = 92.5f; // `kFirstTopRow` counts from the panel's middle
constexpr Size kTopRowSize{440, 86};
constexpr PictureSpot kTopRowGround{kFolder, "others-level-up-cell.png"};
constexpr Vec2 kTopPictureShift{45, 0};
constexpr Vec2 kTopTitleShift{-30, 0};
constexpr float kTopTitleLine = 30;
constexpr Vec2 kTopButtonShift{-75, 0};

struct TopRowLook {
    const char* name; // of its button
    int itemType;
    const char* picture;
    const char* title;
    float titleSize;
    bool costsVideos; // from level 2 on
};
// In the order of IdleLevelUp::TopRow.
constexpr TopRowLook kTopRows[] = {
    {"btnStorage", DBIdleItem::kStorage, "storage.png", "Storage", 28, false},
    {"btnWarehouse", DBIdleItem::kWarehouse, "warehouse.png", "Warehouse", 28, false},
    {"btnBuilder", DBIdleItem::kBuilder, "human.png", "Player\nSpeed", 28, true},
    {"btnCollector", DBIdleItem::kElevator, "elevator-derudi.png", "Collector Speed", 25, true},
};

// -- the list of shafts

constexpr PictureSpot kListPlate{kFolder, "bg-all-production.png", kMiddle, {0, -195}};
constexpr Size kListSize{435, 410};
constexpr int kListLayer = 15;
constexpr Size kRowSize{kListSize.width, 120};
constexpr PictureSpot kRowGround{kFolder, "level-up-cell.png"};
constexpr PictureSpot kLock{kFolder, "img-cell-locked.png"};

// From here on, shifts count from the row's middle, unless a comment names another point.
constexpr TextSpot kOfferTitle{.fontSize = 24, .shift = {0, 41}, .outline = kOutline};
constexpr Vec2 kUnlockShift{0, 4}, kUnlockBuyShift{0, -35};
constexpr float kSmallButtonTextSize = 15;

constexpr std::array<Vec2, 2> kEmptyShaftSlots{{{-80, 0}, {80, 0}}},
    kWorkedShaftSlots{{{-152.5f, 0}, {-10, 0}}};
constexpr Vec2 kSlotShift{0, 20}, kSlotButtonShift{0, -35}; // from the middle of a slot
constexpr float kFaceWidth = 100;
constexpr Vec2 kLevelUpShift{142.5f, 0};

// -- the guide

// The place of the arrow's tip, counted from the middle of a row.
constexpr Vec2 kTopArrow{115, 0}, kUnlockArrow{-30, 4}, kLevelUpArrow{77.5f, 0};
constexpr Vec2 kEmptyShaftArrow{30, 0}, kWorkedShaftArrow{-60, 0};

Weak<IdleLevelUp> latest;

IdleItemData::Pointer itemOf(const TopRowLook& look) {
    return entryAt(IdleItemData::getAllIdleItemForType(look.itemType), 0);
}

bool isAtTopLevel(const IdleItemData& item) {
    return item.item->type == DBIdleItem::kElevator &&
           item.myItem->itemMyLevel >= TagManager::getElevatorDerudiMaxLevel();
}

// `make` is one of the functions in `PriceButton`.
template <class Make>
auto levelUpButton(Make make, const std::string& image, const IdleItemData& item, bool costsVideo) {
    const std::string level = "Lv." + std::to_string(item.myItem->itemMyLevel);
    if (isAtTopLevel(item))
        return make(image, "Max Level", "", "").button;
    if (costsVideo)
        return make(kFolder + "btn-other-level-up-ads.png", level,
                    Folders::kImagesIdleGameStoreOfflineEarning + "ad-icon.png", "1")
            .button;
    return make(image, level, Counters::idleIcon(IdleResources::kCash),
                ClickerCalculation::getAbbreviationForValue(item.getLevelUpPrice(1)))
        .button;
}

void addSmallButton(Node& row, Vec2 shift, std::function<void()> pressed) {
    addListButton(row, ScrollableButton::create(kFolder + "btn-buy.png"), "btnBuy", shift,
                  std::move(pressed));
    Layout(row).text({.fontSize = kSmallButtonTextSize, .shift = shift, .outline = kOutline}, "Buy");
}

} // namespace

IdleLevelUp* IdleLevelUp::sharedManager() {
    // A closed window lives until the frame ends.
    return latest && latest->parent() ? latest.get() : nullptr;
}

bool IdleLevelUp::init() {
    if (!initWithSmallWindow())
        return false;
    latest = this;
    shafts = IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft);
    loadHead();
    Layout(*this).picture(kTopPlate);
    for (const TopRow row : {Storage, Warehouse, Builder, Collector})
        loadTopRow(row);
    setTutorial();
    loadAllProductionCell();
    return true;
}

void IdleLevelUp::loadHead() {
    const float scale = application->deviceScale;
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-idle-level-up.png");
    loadCrossButton(kFolder + "btn-idle-levelup-cross.png");
    loadTitle("UPGRADE");
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, kOutline * application->deviceScale);
    if (!backgroundSprite)
        return;
    Layout(*this).picture(kTitlePlate);
    const Rect window = backgroundSprite->boundingBox();
    crossMenu->setPosition(window.x - kCrossOutside * scale, window.top() + kCrossOutside * scale);
    titleLabel->setY(titleLabel->position().y + kTitleUp * scale);
    keepWindowBelow(IdleScoreBar::height(), kHeadroom * scale); // the cash stays in sight
}

void IdleLevelUp::removeFromParentAndCleanup(bool cleanup) {
    PanelGuide::handBack();
    StorePanel::removeFromParentAndCleanup(cleanup);
}

// -- the four fixed rows

void IdleLevelUp::loadTopRow(TopRow row) {
    const TopRowLook& look = kTopRows[row];
    if (!itemOf(look))
        return;
    Node& node = *(topRows[row] = add(Node::create()));
    node.setContentSize(kTopRowSize * application->deviceScale);
    node.setAnchor(kMiddle);
    node.setPosition(
        Layout(*this).point(kMiddle, {0, kFirstTopRow - kTopRowDistance * static_cast<float>(row)}));

    const Layout layout(node);
    layout.picture(kTopRowGround);
    layout.picture({kFolder, look.picture, kLeft, kTopPictureShift});
    layout.text({.fontSize = look.titleSize, .shift = kTopTitleShift, .outline = kOutline}, look.title)
        ->setLineHeight(kTopTitleLine * layout.unit());
    updateTopRow(row);
}

void IdleLevelUp::updateTopRow(TopRow row) {
    const TopRowLook& look = kTopRows[row];
    const auto item = itemOf(look);
    if (!item || !topRows[row])
        return;
    if (topButtons[row])
        topRows[row]->removeChild(topButtons[row]->parent());
    const bool costsVideo = look.costsVideos && item->myItem->itemMyLevel != 1;
    const auto button =
        levelUpButton(PriceButton::forFixedRow, kFolder + "btn-other-level-up.png", *item, costsVideo);
    button->setName(look.name);
    button->setCallback([this, row](MenuItem&) { topRowCallBack(row); });
    topRows[row]
        ->add(Menu::create({button}))
        ->setPosition(Layout(*topRows[row]).point(kRight, kTopButtonShift));
    topButtons[row] = button;
}

// When builder or collector has gained a level, the mine refreshes the row and closes the window: now, or
// when the video has ended.
void IdleLevelUp::topRowCallBack(TopRow row) {
    ControlNode* const mine = ControlNode::sharedManager();
    TopCell* const surface = TopCell::sharedManager();
    if (!mine || !surface)
        return;
    const auto item = itemOf(kTopRows[row]);
    if (isAtTopLevel(*item))
        return wobble(*topButtons[row]);
    if (row == Builder)
        return mine->humanLevelUpCallBack(nullptr);
    if (row == Collector)
        return surface->elevatorDerudiLevelUpCallBack(nullptr);

    const bool isAtCap = item->myItem->itemMyLevel >= TagManager::getMaxLevelForWarhouseStorage();
    if (row == Storage)
        surface->btnCallbackStorage(nullptr);
    else
        surface->btnCallbackWarehouse(nullptr);
    updateTopRow(row);
    if (isAtCap)
        wobble(*topButtons[row]);
    setTutorial();
    PanelGuide::closeUnlessGuidedTo(*this, Goal::SurfaceLevelUp);
}

// -- the list of shafts

void IdleLevelUp::loadAllProductionCell() {
    const Layout layout(*this);
    layout.picture(kListPlate);
    table = add(TableView::create(this, kListSize * layout.unit()), kListLayer);
    table->setPosition(
        layout.point(kMiddle, kListPlate.shift - Vec2{kListSize.width, kListSize.height} * 0.5f));
}

int IdleLevelUp::numberOfCellsInTableView(TableView&) {
    return static_cast<int>(shafts.size());
}

Size IdleLevelUp::cellSizeForTable(TableView&) {
    return kRowSize * application->deviceScale;
}

std::shared_ptr<TableCell> IdleLevelUp::tableCellAtIndex(TableView& list, int shaft) {
    const auto cell = TableCell::create();
    cell->setContentSize(cellSizeForTable(list));
    const Layout layout(*cell);
    layout.picture(kRowGround);

    const int level = shafts[shaft]->myItem->itemMyLevel;
    if (level < 0)
        layout.picture(kLock);
    else if (level == 0)
        loadOffer(*cell, shaft);
    else
        loadOpenShaft(*cell, shaft);
    if (shaft == guide.advice().shaft)
        loadRowArrow(*cell, shaft);
    return cell;
}

void IdleLevelUp::loadOffer(Node& cell, int shaft) {
    const auto unlock = [this, shaft] { unlockCallBack(shaft); };
    addListButton(cell, ScrollableButton::create(kFolder + "btn-unlock-habitat.png"), "btnUnlockIcon",
                  kUnlockShift, unlock);
    addSmallButton(cell, kUnlockBuyShift, unlock);
    Layout(cell).text(kOfferTitle, application->habitatNoun + " " + std::to_string(shaft + 1));
}

void IdleLevelUp::loadOpenShaft(Node& cell, int shaft) {
    const IdleItemData& item = *shafts[shaft];
    const auto& slots = item.products.empty() ? kEmptyShaftSlots : kWorkedShaftSlots;
    for (int slot = 0; slot < std::ssize(slots); ++slot)
        if (const auto creature = entryAt(item.products, slot))
            Layout(cell).picture(Objects::productFace(creature->myProduct->productId), kFaceWidth, kMiddle,
                                 slots[slot]);
        else
            loadPurchaseSlot(cell, shaft, slots[slot]);
    if (!item.products.empty())
        addListButton(cell, levelUpButton(PriceButton::forList, kFolder + "btn-level-up.png", item, false),
                      "btnLevelUp", kLevelUpShift, [this, shaft] { levelUpCallBack(shaft); });
}

void IdleLevelUp::loadPurchaseSlot(Node& cell, int shaft, Vec2 shift) {
    const auto buy = [this, shaft] { buyCallBack(shaft); };
    addListButton(cell, ScrollableButton::create(kFolder + "btn-buy-product.png"), "btnBuyProduct",
                  shift + kSlotShift, buy);
    addSmallButton(cell, shift + kSlotButtonShift, buy);
}

void IdleLevelUp::levelUpCallBack(int shaft) {
    if (ProductionCell* const cell = ControlNode::cellAt(shaft))
        cell->levelUpCell(1);
    if (table)
        table->updateCellAtIndex(shaft);
    setTutorial();
    PanelGuide::closeUnlessGuidedTo(*this, Goal::ShaftLevelUp);
}

void IdleLevelUp::unlockCallBack(int shaft) {
    removeFromParent();
    IdleUnlockMine::open(shaft);
}

void IdleLevelUp::buyCallBack(int shaft) {
    removeFromParent();
    IdleBuyProduct::open(shaft);
}

// -- the guide

void IdleLevelUp::setTutorial() {
    guide.follow(shafts, table, {topRows[Storage], kTopArrow}, {topRows[Warehouse], kTopArrow});
}

void IdleLevelUp::loadRowArrow(Node& cell, int shaft) const {
    const PanelGuide::Target button = guide.advice().target;
    if (button == PanelGuide::PurchaseSlot)
        PanelGuide::addArrow(cell, shafts[shaft]->products.empty() ? kEmptyShaftArrow : kWorkedShaftArrow);
    else
        PanelGuide::addArrow(cell, button == PanelGuide::UnlockButton ? kUnlockArrow : kLevelUpArrow);
}
