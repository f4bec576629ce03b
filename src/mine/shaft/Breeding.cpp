#include "mine/shaft/Breeding.h"

#include "app/GameNode.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyProduct.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "mine/ControlNode.h"
#include "mine/GemShortage.h"
#include "mine/MineParts.h"
#include "mine/shaft/LevelUpMark.h"
#include "mine/shaft/ProductionCell.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/Layout.h"

using namespace MineParts;

namespace {

// In the units of the shaft's background.
constexpr Folder kFolder = Folders::kReplaceBreed;
constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr PictureSpot kStartButton{kFolder, "btn-breed-cross-start.png", kMiddle, {0, 60}};
constexpr PictureSpot kPlaceButton{kFolder, "btn-breed-cross-place.png", kMiddle, {0, 60}};
constexpr PictureSpot kTimerBar{kFolder, "bg-timer-bar.png", kMiddle, {0, 78}};
constexpr TextSpot kTimerText{.fontSize = 24, .shift = {0, 80}};
constexpr PictureSpot kInstantButton{kFolder, "btn-breed-instant.png", kMiddle, {0, 33}};
constexpr float kGemWidth = 24;
constexpr Vec2 kGemShift{-24, 3};
constexpr TextSpot kPriceText{.fontSize = 20, .shift = {14, 3}, .color = kBlack};

constexpr Place kHeartsAt{{0.5f, 0}, {0, 20}, 1}, kConfettiAt{{0.5f, 0}, {0, 30}, 1};
constexpr float kHeartsScale = 0.12f;
constexpr int kMarkZ = 1;

constexpr char kTimer[] = "updateBreedInstant";

} // namespace

bool Breeding::init(ProductionCell& shaft) {
    cell = &shaft;
    setContentSize(shaft.background->contentSize());
    const std::string& stored = shaft.item().myItem->c3;
    if (stored.empty() || stored == BreedRules::kNotStarted) {
        addButton(kStartButton, &Breeding::startBreed)->setName("btnBreed");
        return ControlNode::getProductFor(record.kind) != 0;
    }
    const auto running = BreedRules::Record::read(stored);
    if (!running)
        return false;
    record = *running;
    if (record.start > GameApplication::getTime()) {
        record.start = GameApplication::getTime();
        store(record.text());
    }
    setBreedInfo();
    return true;
}

Weak<MenuItem> Breeding::addButton(const PictureSpot& spot, void (Breeding::*pressed)()) {
    const auto button =
        Layout(*this, Layout::Units::Own).button(spot, [this, pressed](MenuItem&) { (this->*pressed)(); });
    ControlNode::spendTapsOn(*button);
    return button;
}

void Breeding::store(const std::string& text) {
    DBIdleMyItem& row = *cell->item().myItem;
    row.c3 = text;
    row.updateDatabase();
}

// -- the wait

void Breeding::startBreed() {
    const auto& parents = cell->item().products;
    record.first = parents.front()->myProduct->myProductId;
    record.second = parents.back()->myProduct->myProductId;
    record.start = GameApplication::getTime();
    record.result = ControlNode::getProductFor(record.kind);
    store(record.text());
    setBreedInfo();
    playSound("crossbreed-tap.mp3");
    TapRuns::end(); // the button that takes gems has come up under the finger
}

void Breeding::setBreedInfo() {
    cell->setBreeding(true);
    breedRemaining = Countdown(record.start, record.seconds());
    if (!breedRemaining.isRunning())
        return loadBreedComplete();
    hearts = addFigure(*cell->background, {Folders::kReplaceSkeletalAnimationSpine + "7737/7737a",
                                           kHeartsAt,
                                           {kHeartsScale, kHeartsScale},
                                           "1"});
    loadBreedProgressBar();
}

void Breeding::loadBreedProgressBar() {
    removeAllChildren();
    const Layout layout(*this, Layout::Units::Own);
    layout.picture(kTimerBar);
    timerLabel = layout.text(kTimerText, "");
    const auto button = addButton(kInstantButton, &Breeding::breedInstantCallBack);
    button->setName("btnBreedInstant");
    const Layout onButton(*button, Layout::Units::Own);
    onButton.picture(Counters::icon(Resources::kGems), kGemWidth, kMiddle, kGemShift);
    priceLabel = onButton.text(kPriceText, "");
    showTimeLeft();
    eachSecond(kTimer, [this] { updateBreedInstant(); });
}

void Breeding::updateBreedInstant() {
    breedRemaining.tick();
    breedRemaining.isRunning() ? showTimeLeft() : loadBreedComplete();
}

void Breeding::showTimeLeft() {
    timerLabel->setText(StorePanel::getClockTimeString(breedRemaining.left()));
    priceLabel->setText(std::to_string(BreedRules::instantPrice(breedRemaining.left())));
}

void Breeding::endWait() {
    cancel(kTimer);
    remove(hearts);
    cell->background->add(LevelUpMark::create(cell->itemIndex, contentSize()), kMarkZ);
}

void Breeding::loadBreedComplete() {
    endWait();
    removeAllChildren();
    addButton(kPlaceButton, &Breeding::placeCallBack)->setName("btnBreedPlace");
}

// -- the third creature

void Breeding::breedInstantCallBack() {
    const int gems = BreedRules::instantPrice(breedRemaining.left());
    if (Resources::sharedManager()->checkResourceAvailable(Resources::kGems, gems, false))
        place(gems);
    else
        showGemShortage("BreedInstantShortage_AdViewPanel");
}

void Breeding::placeCallBack() {
    place(0);
}

void Breeding::place(int gems) {
    if (!createCreature(gems))
        return;
    if (gems > 0)
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kSpend, "BreedInstantSpend", "0", gems);
    cell->setBreeding(false);
    playSound("place-cross-character.mp3");
    if (TagManager::isConfettiAfterBreedEnabled() == 1)
        throwConfetti(*cell->background, kConfettiAt);
    if (breedRemaining.isRunning())
        endWait();
    removeFromParent();
}

bool Breeding::createCreature(int gems) {
    GameApplication& app = *GameApplication::sharedApplication();
    app.placementItemIndex = cell->itemIndex;
    app.placementMode = GameNode::kPlaceAtOnce;
    app.pendingProductIds = {record.result != 0 ? record.result : ControlNode::getProductFor(record.kind)};

    const Transaction together;
    app.gameNode->createProductFromBreedLab();
    if (!app.gameNode->createTileSprite())
        return false;
    if (gems > 0)
        Resources::sharedManager()->addResource(Resources::kGems, -gems, true);
    store(BreedRules::kDone);
    return true;
}
