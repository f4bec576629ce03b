#include "upgrades/IdleAllLevelUp.h"

#include "core/GameApplication.h"
#include "data/Goal.h"
#include "data/IdleResources.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBMyProduct.h"
#include "mine/ControlNode.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/TopCell.h"
#include "ui/Counters.h"
#include "ui/Objects.h"
#include "ui/PriceButton.h"
#include "ui/ScrollableButton.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/PanelParts.h"

using namespace PanelParts;

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreAllLevelUp;

constexpr TitleLook kTitle{.fontSize = 40, .up = -10, .outline = 0, .color = kBlack, .room = 170};
constexpr Vec2 kCrossShift{-25, 25}; // onto the window's corner, clear of the storage
constexpr float kHeadroom = 20;      // above the window, for the cross

// -- storage and warehouse

struct BuildingLook {
    const char* name; // of its button
    int itemType;
    const char* picture;
    const char* title;
    float x; // from the panel's middle
};
// In the order of IdleAllLevelUp::Building.
constexpr BuildingLook kBuildings[] = {
    {"btnStorage", DBIdleItem::kStorage, "storage.png", "Storage", -175},
    {"btnWarehouse", DBIdleItem::kWarehouse, "warehouse.png", "Warehouse", 175},
};
constexpr float kPictureHeight = 360, kNameHeight = 270, kButtonHeight = 220;
constexpr float kNameSize = 22;
constexpr Color kNameColor{94, 96, 111};
constexpr float kBuildingArrow = -45; // from the button's middle

// -- the list of shafts; a row's shifts count from its middle

constexpr Size kListSize{460, 600};
constexpr Vec2 kListCorner{-230, -430};
constexpr int kListLayer = 15;
constexpr Size kRowSize{kListSize.width, 135};
constexpr PictureSpot kRowGround{kFolder, "bg-alll-levelup-cell.png"};
constexpr PictureSpot kLock{kFolder, "img-cell-locked.png"};

constexpr float kUnlockButtonApart = 70; // from the row's middle, if there are two buttons
constexpr PictureSpot kSquare{kFolder, "img-cell-sqaure.png", kMiddle, {-165, 0}};
constexpr Vec2 kFirstSeat{-190, 25}, kFurtherSeat{-140, -25};
constexpr float kFaceWidth = 60;

// By the number of creatures at work; a third creature changes nothing.
struct ButtonPlaces {
    float levelUp, buy;
};
constexpr ButtonPlaces kButtonPlaces[] = {{0, 60}, {-10, 130}, {60, 0}};
constexpr float kBuyTextSize = 21, kBuyTextRoom = 76;
constexpr Vec2 kBuyTextShift{20, 14}, kNounShift{20, -7};
constexpr float kRowArrow = -90; // from the middle of the button that the arrow points at

Weak<IdleAllLevelUp> latest;

IdleItemData::Pointer itemOf(const BuildingLook& look) {
    return entryAt(IdleItemData::getAllIdleItemForType(look.itemType), 0);
}

std::string levelText(const IdleItemData& item) {
    return "Lv." + std::to_string(MineBooks::levelOf(item));
}

std::string priceText(const IdleItemData& item) {
    return ClickerCalculation::getAbbreviationForValue(item.getLevelUpPrice(1));
}

std::string cashIcon() {
    return Counters::idleIcon(IdleResources::kCash);
}

// For a button that hands its press to the shaft.
std::function<void()> ask(int shaft, void (*action)(ProductionCell&)) {
    return [shaft, action] {
        if (ProductionCell* const cell = ControlNode::cellAt(shaft))
            action(*cell);
    };
}

void addRowArrow(Node& row, PanelGuide::Target target) {
    const char* const meant = target == PanelGuide::UnlockButton   ? "btnUnlock"
                              : target == PanelGuide::PurchaseSlot ? "btnBuy"
                                                                   : "btnLevelUp";
    if (const Node* const button = row.childNamed(meant))
        PanelGuide::addArrow(row, {button->position().x / deviceScale() - kRowSize.width / 2 + kRowArrow, 0});
}

} // namespace

IdleAllLevelUp* IdleAllLevelUp::sharedManager() {
    // A closed window lives until the frame ends.
    return latest && latest->parent() ? latest.get() : nullptr;
}

bool IdleAllLevelUp::init() {
    if (!initWithSmallWindow())
        return false;
    latest = this;
    shafts = IdleItemData::getAllIdleItemForType(DBIdleItem::kShaft);
    loadHead();
    loadBuilding(Storage);
    loadBuilding(Warehouse);
    // Before the arrow is set: the next goal may lead elsewhere.
    Goal::sharedManager()->checkGoalCompletion(Goal::AllLevelUpOpened, "0", 1, true, true);
    setTutorial();
    loadAllProductionCell();
    return true;
}

void IdleAllLevelUp::loadHead() {
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-all-level-up.png");
    loadCrossButton(kFolder + "btn-all-levelup-cross.png");
    if (backgroundSprite)
        moveBy(*crossMenu, kCrossShift);
    loadTitle("UPGRADE");
    styleTitle(*titleLabel, kTitle);
    keepWindowBelow(IdleScoreBar::height(), kHeadroom * deviceScale()); // the cash stays in sight
}

void IdleAllLevelUp::removeFromParentAndCleanup(bool cleanup) {
    PanelGuide::handBack();
    StorePanel::removeFromParentAndCleanup(cleanup);
}

// -- storage and warehouse

void IdleAllLevelUp::loadBuilding(Building building) {
    const BuildingLook& look = kBuildings[building];
    if (!itemOf(look))
        return;
    const Layout layout(*this);
    layout.picture(
        {Folders::kImagesIdleGameStoreAllLevelUpStorage, look.picture, kMiddle, {look.x, kPictureHeight}});
    layout.text({.fontSize = kNameSize, .shift = {look.x, kNameHeight}, .color = kNameColor}, look.title);
    updateBuilding(building);
}

void IdleAllLevelUp::updateBuilding(Building building) {
    const BuildingLook& look = kBuildings[building];
    const IdleItemData& item = *itemOf(look);
    if (buildingButtons[building])
        removeChild(buildingButtons[building]->parent());
    const Layout layout(*this);
    const auto button = PriceButton::forFixedRow(kFolder + "btn-storage-level-up.png", levelText(item),
                                                 cashIcon(), priceText(item))
                            .button;
    button->setName(look.name);
    button->setCallback([this, building](MenuItem&) { buildingCallBack(building); });
    add(Menu::create({button}), 1)->setPosition(layout.point(kMiddle, {look.x, kButtonHeight}));
    buildingButtons[building] = button;
}

void IdleAllLevelUp::buildingCallBack(Building building) {
    TopCell* const surface = TopCell::sharedManager();
    if (!surface)
        return;
    building == Storage ? surface->btnCallbackStorage(nullptr) : surface->btnCallbackWarehouse(nullptr);
    updateBuilding(building);
    setTutorial();
    PanelGuide::closeUnlessGuidedTo(*this, Goal::SurfaceLevelUp);
}

// -- the list of shafts

void IdleAllLevelUp::loadAllProductionCell() {
    const Layout layout(*this);
    table = add(TableView::create(this, kListSize * layout.unit()), kListLayer);
    table->setPosition(layout.point(kMiddle, kListCorner));
}

int IdleAllLevelUp::numberOfCellsInTableView(TableView&) {
    return static_cast<int>(shafts.size());
}

Size IdleAllLevelUp::cellSizeForTable(TableView&) {
    return kRowSize * deviceScale();
}

std::shared_ptr<TableCell> IdleAllLevelUp::tableCellAtIndex(TableView& list, int shaft) {
    const auto cell = TableCell::create();
    cell->setContentSize(cellSizeForTable(list));
    const Layout layout(*cell);
    layout.picture(kRowGround);

    const int level = MineBooks::levelOf(*shafts[shaft]);
    if (level < 0)
        layout.picture(kLock);
    else if (level == 0)
        loadOffer(*cell, shaft);
    else
        loadOpenShaft(*cell, shaft);
    if (shaft == guide.advice().shaft)
        addRowArrow(*cell, guide.advice().target);
    return cell;
}

void IdleAllLevelUp::loadOffer(Node& cell, int shaft) {
    const MineRules::Unlock unlock = MineBooks::unlockOf(MineBooks::kFirstShaftIndex + shaft);
    const float apart = unlock.offersVideos() ? kUnlockButtonApart : 0;
    addListButton(cell,
                  PriceButton::forLowList(kFolder + "btn-cell-unlock.png", "New Habitat", cashIcon(),
                                          ClickerCalculation::getAbbreviationForValue(unlock.left()))
                      .button,
                  "btnUnlock", {-apart, 0},
                  ask(shaft, [](ProductionCell& it) { it.unlockFinish(ProductionCell::WithCash); }));
    if (unlock.offersVideos())
        addListButton(cell,
                      PriceButton::forLowList(kFolder + "btn-cell-unlock-ads.png", "Unlock Now",
                                              Folders::kImagesIdleGame + "buy-ad-icon.png",
                                              unlock.videoCount())
                          .button,
                      "btnUnlockAds", {apart, 0},
                      ask(shaft, [](ProductionCell& it) { it.btnAdLvlUnlockCallback(nullptr); }));
}

void IdleAllLevelUp::loadOpenShaft(Node& cell, int shaft) {
    const IdleItemData& item = *shafts[shaft];
    const std::size_t workers = item.products.size(), most = ProductionCell::kMostBoughtCreatures;
    const auto buy = [this, shaft] { buyCallBack(shaft); };
    const Layout layout(cell);
    layout.picture(kSquare);
    for (std::size_t seat = 0; seat < std::max(workers, most); ++seat) {
        const Vec2 shift = seat == 0 ? kFirstSeat : kFurtherSeat;
        if (seat < workers)
            layout.picture(Objects::productFace(item.products[seat]->myProduct->productId), kFaceWidth,
                           kMiddle, shift);
        else
            addListButton(cell, ScrollableButton::create(kFolder + "btn-all-levelup-buy-product.png"),
                          "btnBuyProduct", shift, buy);
    }

    const ButtonPlaces& places = kButtonPlaces[std::min(workers, most)];
    if (workers < most) {
        const Layout onButton(addListButton(cell,
                                            ScrollableButton::create(kFolder + "btn-cell-buy-product.png"),
                                            "btnBuy", {places.buy, 0}, buy),
                              Layout::Units::Own);
        for (const auto& [text, shift] :
             {std::pair<std::string, Vec2>{"Buy", kBuyTextShift}, {application->creatureNoun, kNounShift}})
            addLine(onButton, {.fontSize = kBuyTextSize, .at = {}, .shift = shift, .outline = 2}, text,
                    kBuyTextRoom);
    }
    if (workers > 0)
        addListButton(cell,
                      PriceButton::forLowList(kFolder + "btn-cell-level-up.png", levelText(item), cashIcon(),
                                              priceText(item))
                          .button,
                      "btnLevelUp", {places.levelUp, 0},
                      ask(shaft, [](ProductionCell& it) { it.levelUpCell(1); }));
}

void IdleAllLevelUp::buyCallBack(int shaft) {
    removeFromParent();
    IdleBuyProduct::open(shaft);
}

// -- news from the shafts

void IdleAllLevelUp::levelUpComplete(int shaft) {
    table->updateCellAtIndex(shaft);
    setTutorial();
    PanelGuide::closeUnlessGuidedTo(*this, Goal::ShaftLevelUp);
}

void IdleAllLevelUp::unlockComplete(int shaft) {
    table->updateCellAtIndex(shaft);
    table->updateCellAtIndex(shaft + 1);
    setTutorial();
    PanelGuide::closeUnlessGuidedTo(*this, Goal::ShaftUnlocked);
}

void IdleAllLevelUp::unlockAdsComplete(int shaft) {
    table->updateCellAtIndex(shaft);
}

void IdleAllLevelUp::setTutorial() {
    const auto arrowAt = [this](Building building) {
        return PanelGuide::Follower::Spot{this, {kBuildings[building].x + kBuildingArrow, kButtonHeight}};
    };
    guide.follow(shafts, table, arrowAt(Storage), arrowAt(Warehouse));
}
