#include "minigames/hub/MinigameTable.h"

#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Settings.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "minigames/hub/PlayerSelection.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"
#include "ui/Wobble.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesIdleGameStorePlayerSelection;

struct Cards {
    int firstHubId, count;
};
constexpr Cards kRows[MinigameTable::kRowCount] = {{1, 12}, {5, 4}, {9, 4}};

constexpr float kRowHeight = 300, kTableDown = 40;
constexpr int kFrontLayer = 15;

// A cell and what is in it.
constexpr Size kCellSize{230, 290};
constexpr Vec2 kMiddle{0.5f, 0.5f}, kCardShift{5, 15}, kUnlockShift{5, -70};
constexpr PictureSpot kLock{kFolder, "minigame-lock.png", kMiddle, kCardShift};

// From the middle of the unlock button.
constexpr PictureSpot kVideoIcon{Folders::kImagesIdleGame, "buy-ad-icon.png", {}, {-26, -7}, 0, 0.6f};
constexpr TextSpot kUnlockText{.fontSize = 16, .at = {}, .shift = {0, 16}, .color = kBlack};
constexpr TextSpot kVideoCount{.fontSize = 18, .at = {}, .shift = {-5, -7}, .color = kBlack};

constexpr float kLeft = -1, kRight = 1;
constexpr float kArrowHeight = 120;
constexpr float kScrollWay = 450, kScrollSeconds = 0.5f;
constexpr float kArrowCheckSeconds = 0.5f;

std::string videosKey(int hubId) {
    return "Ads_Seen_For_Minigame_id_" + std::to_string(hubId);
}

Weak<ScrollableButton> addButton(Node& cell, const std::string& file, Vec2 shift) {
    const Layout layout(cell);
    const auto button = cell.add(ScrollableButton::create(file));
    button->setScale(layout.unit());
    button->setPosition(layout.point(kMiddle, shift));
    return button;
}

} // namespace

std::shared_ptr<MinigameTable> MinigameTable::create(int type, Node* owner) {
    return makeNode<MinigameTable>(type, owner);
}

bool MinigameTable::init(int type, Node* hub) {
    ASSERT(type >= 0 && type < kRowCount, "the hub has no such row");
    firstHubId = kRows[type].firstHubId;
    cardCount = kRows[type].count;
    owner = hub;
    setContentSize({Screen::size().width, kRowHeight * deviceScale()});

    tableView = add(TableView::create(this, contentSize(), TableView::Direction::Horizontal), kFrontLayer);
    tableView->setY(-kTableDown * deviceScale());
    tableView->setSwallows(false); // an upward drag scrolls the hub
    leftArrow = loadScrollButton("left-arrow.png", kLeft);
    rightArrow = loadScrollButton("right-arrow.png", kRight);
    updateScrollArrow(tableView->offset().x);
    return true;
}

// -- cards

int MinigameTable::numberOfCellsInTableView(TableView&) {
    return cardCount;
}

Size MinigameTable::cellSizeForTable(TableView&) {
    return kCellSize * deviceScale();
}

std::shared_ptr<TableCell> MinigameTable::tableCellAtIndex(TableView& table, int index) {
    const int hubId = firstHubId + index;
    const std::string number = std::to_string(hubId);
    const auto cell = TableCell::create();
    cell->setContentSize(cellSizeForTable(table));

    const auto card = addButton(*cell, kFolder + ("minigame-" + number + ".png"), kCardShift);
    card->setName("btnMinigame" + number);
    card->setTag(hubId);
    card->setCallback([this](ScrollableButton& sender) { buttonCallback(sender); });
    if (PlayerSelection::isMinigameEnable(hubId))
        return cell;

    if (const auto lock = Layout(*cell).picture(kLock))
        lock->setName("imgLocked" + number);
    if (TagManager::isMinigameUnlockWithAdEnabled() != 0)
        loadUnlockButton(*cell, hubId);
    return cell;
}

void MinigameTable::buttonCallback(ScrollableButton& card) {
    const int hubId = card.tag();
    if (!PlayerSelection::isMinigameEnable(hubId))
        PlayerSelection::showLockedAlert(hubId);
    else if (!PlayerSelection::loadMinigame(hubId))
        wobble(card);
    else if (owner)
        owner->removeFromParent();
}

// -- unlocking by video

int MinigameTable::getTotalNumberOfAdsSeen(int hubId) {
    return Settings::getInt(videosKey(hubId));
}

// A game that a shaft unlocks needs as many videos as the shaft's number, any other game needs one.
int MinigameTable::getTotalNumberOfAdsNeed(int hubId) {
    const std::vector<int> gate = IdleItemData::getShaftGate(PlayerSelection::getMinigameUnlock(hubId));
    return gate.empty() ? 1 : gate[0];
}

void MinigameTable::updateTotalNumberOfAdsSeen(int hubId) {
    Settings::setInt(videosKey(hubId), getTotalNumberOfAdsSeen(hubId) + 1);
    Settings::flush();
}

void MinigameTable::loadUnlockButton(Node& cell, int hubId) {
    const auto button = addButton(cell, Folders::kImagesIdleGame + "button.png", kUnlockShift);
    button->setName("btnUnlock" + std::to_string(hubId));
    button->setCallback([this, hubId](ScrollableButton&) { buttonAdsCallback(hubId); });

    const Layout layout(*button, Layout::Units::Own);
    layout.picture(kVideoIcon);
    layout.text(kUnlockText, "Unlock Now");
    const auto count = layout.text(kVideoCount, std::to_string(getTotalNumberOfAdsSeen(hubId)) + "/" +
                                                    std::to_string(getTotalNumberOfAdsNeed(hubId)));
    count->setName("lblAdProgress");
    count->setAnchor({0, 0.5f});
}

void MinigameTable::buttonAdsCallback(int hubId) {
    if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "MinigameTable"))
        videoHubId = hubId;
}

void MinigameTable::provideContentForConditionalAd(const std::string&) {
    updateTotalNumberOfAdsSeen(videoHubId);
    tableView->updateCellAtIndex(videoHubId - firstHubId);
}

// -- arrows

Weak<MenuItem> MinigameTable::loadScrollButton(const char* file, float direction) {
    const Vec2 edge{direction == kLeft ? 0.f : 1.f, 0};
    const auto arrow = Layout(*this).button({kFolder, file, edge, {0, kArrowHeight}, kFrontLayer},
                                            [this, direction](MenuItem&) { btnScrollCallBack(direction); });
    arrow->setName(direction == kLeft ? "btnLeft" : "btnRight");
    arrow->setX(-direction * arrow->scaledSize().width / 2);
    return arrow;
}

void MinigameTable::btnScrollCallBack(float direction) {
    const float target = std::clamp(tableView->offset().x - direction * kScrollWay * deviceScale(),
                                    tableView->minimumOffset().x, tableView->maximumOffset().x);
    tableView->scrollTo({target, tableView->offset().y}, kScrollSeconds);
    updateScrollArrow(target);
    if (!leftArrow->isVisible() || !rightArrow->isVisible())
        TapRuns::end(); // a card lies where the arrow was
}

// Repeats itself after a pause. Each call starts the pause anew, so that no check falls in the middle of a
// scroll by arrow.
void MinigameTable::updateScrollArrow(float offset) {
    constexpr float kAtEnd = 0.5f;
    const bool isAtStart = offset >= tableView->maximumOffset().x - kAtEnd;
    leftArrow->setVisible(!isAtStart);
    rightArrow->setVisible(isAtStart || offset > tableView->minimumOffset().x + kAtEnd);
    every("arrows", kArrowCheckSeconds, [this] { updateScrollArrow(tableView->offset().x); });
}
