#include "upgrades/IdleBuyProduct.h"

#include "ads/Ads.h"
#include "app/GameNode.h"
#include "core/CreatureNoun.h"
#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "mine/ControlNode.h"
#include "mine/GemShortage.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/ProductionCell.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ScrollableButton.h"

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStoreBuyProduct;

constexpr float kTitleSize = 45, kTitleDown = 10;
constexpr Color kTitleColor{104, 106, 122};

constexpr Size kListSize{600, 800};
constexpr Vec2 kListCorner{-300, -435}; // from the panel's middle
constexpr int kListLayer = 15;

// A row of the list.
constexpr Size kRowSize{600, 165};
constexpr Vec2 kLeft{0, 0.5f}, kRight{1, 0.5f};
constexpr PictureSpot kRowGround{kFolder, "bg-buy-product-cell.png"};
constexpr TextSpot kName{.fontSize = 30, .box = {200, kRowSize.height}, .outline = 1};
constexpr float kFaceWidth = 128;
constexpr Vec2 kFaceShift{104, 0};
constexpr float kButtonMargin = 40;
constexpr float kButtonGap = 2; // between price and video button

// From the middle of a button.
constexpr float kIconWidth = 38;
constexpr Vec2 kIconShift{-36, 2};
constexpr TextSpot kAmount{
    .fontSize = 28, .at = {}, .shift = {38, 2}, .box = {100, 30}, .align = Align::Left, .color = kBlack};
constexpr float kAmountOutline = 2;

constexpr int kPurchaseSounds = 6;

// The first purchases are reported by their numbers.
constexpr int kPurchasesAsProgress = 5, kPurchasesAsActivity = 20;
constexpr int kPurchaseCounter = 0; // key for `GameApplication::getBattleId`

std::string faceOf(int productId) {
    const bool isAquarium = GameApplication::sharedApplication()->isAquariumTitle;
    return isAquarium ? Objects::productIcon(productId) : Objects::productFace(productId);
}

// `line` counts button heights above the row's middle.
Weak<ScrollableButton> addPriceButton(Node& row, const char* file, float line, const std::string& icon,
                                      const std::string& amount) {
    const Layout layout(row);
    const auto button = row.add(ScrollableButton::create(kFolder + file));
    const Size size = button->contentSize();
    button->setScale(layout.unit());
    const Vec2 shift{-size.width / 2 - kButtonMargin, line * (size.height + kButtonGap)};
    button->setPosition(layout.point(kRight, shift));

    layout.picture(icon, kIconWidth, kRight, shift + kIconShift);
    TextSpot spot = kAmount;
    spot.at = kRight;
    spot.shift = spot.shift + shift;
    layout.text(spot, amount)->setOutline(kWhite, kAmountOutline * layout.unit());
    return button;
}

void reportPurchase(const ResourceEntry& price) {
    KALONetworking& server = *KALONetworking::getInstance();
    if (const int reported = Settings::getInt(SettingsKeys::kProductBuyId); reported < kPurchasesAsProgress) {
        Settings::setInt(SettingsKeys::kProductBuyId, reported + 1);
        server.sendCustomEvent(ProgressEvents::kProductBuy(reported + 1));
    }
    if (price.id == Resources::kGems && price.amount > 0)
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, "BuyProduct", "0", price.amount);

    const int number = GameApplication::getBattleId(kPurchaseCounter);
    if (number <= kPurchasesAsActivity)
        server.sendUserActivity(Activities::kBuyProduct(number));
    server.sendUserBattleStatus(number, 1, 0, 1);
    GameApplication::updateBattleId(kPurchaseCounter);
}

} // namespace

void IdleBuyProduct::open(int shaft) {
    GameApplication::sharedApplication()->placementItemIndex = MineBooks::kFirstShaftIndex + shaft;
    GameHud::loadStorePanel(PanelId::kCreatureMarket);
}

bool IdleBuyProduct::init() {
    if (!initWithSmallWindow())
        return false;
    itemIndex = application->placementItemIndex;
    if (ControlNode* const mine = ControlNode::sharedManager())
        mine->endRings();
    loadHead();

    const GoalData::List& goals = Goal::sharedManager()->guidedGoals;
    isGuided = !goals.empty() && goals.front()->goalInfo->goalType == Goal::CreatureBought;
    isAdBuyEnabled = TagManager::getIsDerudiAdBuyEnabled() == 1;
    const auto notOwned =
        allWhere(DBProductInfo::getElementaLALLProducts(0, 0), [](const DBProductInfo& creature) {
            return !ProductData::getProductDataForProductId(creature.productId);
        });
    listedProducts = MarketRules::offers(notOwned, application->userInfo->level);

    const Layout layout(*this);
    table = add(TableView::create(this, kListSize * layout.unit()), kListLayer);
    table->setPosition(layout.point({0.5f, 0.5f}, kListCorner));
    return true;
}

void IdleBuyProduct::loadHead() {
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-buy-product-panel.png");
    loadCrossButton(Folders::kImagesIdleGameStoreAllLevelUp + "btn-all-levelup-cross.png");

    loadTitle(GameApplication::capitalizeWord(creaturePlural()));
    setLabelFontSize(*titleLabel, kTitleSize * application->deviceScale);
    titleLabel->setColor(kTitleColor);
    titleLabel->setY(titleLabel->position().y - kTitleDown * application->deviceScale);
    keepWindowBelow(IdleScoreBar::height()); // the gems stay in sight
}

void IdleBuyProduct::removeFromParentAndCleanup(bool cleanup) {
    StorePanel::removeFromParentAndCleanup(cleanup);
    Goal::sharedManager()->goalFullStep();
}

// -- rows

int IdleBuyProduct::numberOfCellsInTableView(TableView&) {
    return static_cast<int>(listedProducts.size());
}

Size IdleBuyProduct::cellSizeForTable(TableView&) {
    return kRowSize * application->deviceScale;
}

std::shared_ptr<TableCell> IdleBuyProduct::tableCellAtIndex(TableView& list, int index) {
    const auto cell = TableCell::create();
    cell->setContentSize(cellSizeForTable(list));
    const DBProductInfo& creature = *listedProducts[index].creature;
    const Layout layout(*cell);
    layout.picture(kRowGround);
    addLabelShadow(*layout.text(kName, creature.name + "\n" + application->creatureNoun));
    layout.picture(faceOf(creature.productId), kFaceWidth, kLeft, kFaceShift);
    loadButtons(*cell, index);
    return cell;
}

void IdleBuyProduct::loadButtons(Node& cell, int index) {
    const MarketRules::Offer& offer = listedProducts[index];
    const bool hasVideo = isAdBuyEnabled && !isGuided;
    const ResourceEntry price = priceOf(offer);
    const auto buy = addPriceButton(cell, "btn-buy.png", hasVideo ? 0.5f : 0, Counters::icon(price.id),
                                    std::to_string(price.amount));
    buy->setName("btnBuy");
    buy->setCallback([this, index](ScrollableButton&) { buttonClicked(index); });
    if (isGuided && index == 0)
        buy->add(ControlNode::loadTutorialArrow(-buy->contentSize().width / 2, 0, 1));
    if (!hasVideo)
        return;

    const std::string count = std::to_string(offer.videosSeen()) + "/" + std::to_string(offer.videosNeeded());
    const auto video =
        addPriceButton(cell, "btn-buy-ads.png", -0.5f, Folders::kImagesIdleGame + "buy-ad-icon.png", count);
    video->setName("btnVideo");
    video->setCallback([this, index](ScrollableButton&) { buttonAdClicked(index); });
}

// -- buying

ResourceEntry IdleBuyProduct::priceOf(const MarketRules::Offer& offer) const {
    return isAdBuyEnabled && !isGuided ? offer.priceAfterVideos() : offer.price;
}

void IdleBuyProduct::buttonClicked(int index) {
    if (Ads::isUnderWay())
        return;
    const std::string voice = std::to_string(Random::between(1, kPurchaseSounds));
    Audio::playEffect(Folders::kReplaceSoundBuyDerudiMarket + "buy-dragon-market-" + voice + ".mp3");
    Audio::playEffect(Folders::kReplaceSound + "confetti.mp3");

    const ResourceEntry price = priceOf(listedProducts[index]);
    if (!Resources::sharedManager()->checkResourceAvailable(price.id, price.amount, false)) {
        showGemShortage("IdleBuyProduct_AdViewPanel");
    } else if (place(listedProducts[index], price)) {
        reportPurchase(price);
        removeFromParent();
    }
}

bool IdleBuyProduct::place(const MarketRules::Offer& offer, const ResourceEntry& price) {
    // Since the list was made, the player may have got the creature, or the shaft may have filled up.
    const auto shaft = entryAt(application->idleItemList, itemIndex);
    if (ProductData::getProductDataForProductId(offer.creature->productId) ||
        (shaft && shaft->products.size() >= ProductionCell::kMostBoughtCreatures))
        return false;
    application->placementItemIndex = itemIndex; // another panel may have changed it
    application->placementMode = GameNode::kPlaceAtOnce;
    application->pendingProductIds = {offer.creature->productId};
    if (!application->gameNode || !application->gameNode->createTileSprite(std::to_string(price.id) + "," +
                                                                           std::to_string(price.amount)))
        return false;
    if (isAdBuyEnabled)
        offer.setVideosSeen(0);
    return true;
}

void IdleBuyProduct::buttonAdClicked(int index) {
    if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "IdleBuyProduct"))
        videoProductId = listedProducts[index].creature->productId;
}

void IdleBuyProduct::provideContentForConditionalAd(const std::string&) {
    const auto offer = std::ranges::find(listedProducts, videoProductId,
                                         [](const auto& listed) { return listed.creature->productId; });
    if (offer == listedProducts.end())
        return;
    if (const int seen = offer->videosSeen() + 1; seen < offer->videosNeeded()) {
        offer->setVideosSeen(seen);
        table->updateCellAtIndex(static_cast<int>(offer - listedProducts.begin()));
    } else if (place(*offer, {offer->price.id, 0})) {
        removeFromParent();
    }
}
