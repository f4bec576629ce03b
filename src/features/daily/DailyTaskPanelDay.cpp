// The looks of a day and of the break between two events. Everything here is in design points.

#include "core/Localized.h"
#include "data/DailyTaskData.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "features/daily/DailyTaskPanel.h"
#include "features/daily/DayTabs.h"
#include "features/daily/TaskRow.h"
#include "mine/MineParts.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/Wobble.h"

namespace {

constexpr Folder kFolder = Folders::kImagesDailyTask;
constexpr Vec2 kMiddle{0.5f, 0.5f}, kTop{0.5f, 1}, kBottom{0.5f, 0}, kLeft{0, 0.5f}, kRight{1, 0.5f},
    kTopLeft{0, 1};

// A picture that carries other nodes, which keep their places even when its file is missing.
struct Ground {
    const char* file;
    Size usual;
    Vec2 at = kMiddle;
    Vec2 shift{};
};

struct ButtonLook {
    const char* file;
    float fontSize;
};
constexpr char kGreyButton[] = "btn-unlock-now.png";
constexpr float kButtonOutline = 2, kButtonMargins = 20;
constexpr Vec2 kButtonTextShift{0, 2}; // clear of the lip along the button's lower edge

// -- the tent

constexpr Ground kTent{"daily-task-all-cell-bg.png", {610, 690}};
constexpr Vec2 kDayShift{0, -130}, kBreakShift{0, -50};
constexpr float kBreakScale = 0.85f;
constexpr float kSlideSeconds = 0.2f;
constexpr TextSpot kDayTitle{.fontSize = 36, .at = kTop, .shift = {0, -36}, .outline = 2};

constexpr Ground kTimeBar{"event-time-bar.png", {200, 44}, kBottom, {100, 52}};
constexpr TextSpot kEndsIn{.fontSize = 26, .at = kLeft, .shift = {-20, 0}, .outline = 1};
constexpr TextSpot kEventTime{.fontSize = 28};

// -- the day's reward

constexpr Ground kRewardBar{"daily-reward-bar.png", {580, 110}, kBottom, {0, 155}};
constexpr TextSpot kRewardHint{.fontSize = 24, .at = kTopLeft, .shift = {18, -21}, .outline = 1};
constexpr float kRewardHintRoom = 544;
constexpr Vec2 kDayIconShift{66, -14};
constexpr float kDayIconScale = 1.4f;
constexpr TextSpot kDayAmount{.fontSize = 38, .at = kLeft, .shift = {110, -14}, .outline = 2};
constexpr PictureSpot kDayTick{kFolder, "daily-task-complete-icon.png", kLeft, {36, -26}, 1};
constexpr ButtonLook kDayCollect{"btn-completed-all.png", 30};
constexpr ButtonLook kDayNotYet{kGreyButton, 30}, kDayCompleted{kGreyButton, 26};
constexpr Vec2 kDayButtonShift{-112, -15};

// -- the closed stall

constexpr Ground kStall{"daily-task-unlock-layer.png", {580, 320}, kMiddle, {0, 72}};
constexpr Ground kBreakStall{kStall.file, kStall.usual};
constexpr PictureSpot kClockLock{kFolder, "daily-task-unlock-icon.png", kMiddle, {0, 100}};
constexpr TextSpot kAvailableIn{.fontSize = 30, .shift = {0, 25}, .outline = 2};
constexpr TextSpot kClock{.fontSize = 40, .shift = {0, -25}, .outline = 2};
constexpr ButtonLook kUnlockNow{kGreyButton, 28};
constexpr Vec2 kUnlockNowShift{0, -100};
constexpr TextSpot kEarlierFirst{.fontSize = 30, .shift = {0, 50}, .outline = 2};
constexpr PictureSpot kEarlierLock{kFolder, kClockLock.file, kMiddle, {0, -50}};

// -- a task

constexpr Ground kFirstCell{"daily-task-cell-bg.png", {580, 115}, kTop, {0, -137.5f}};
constexpr float kCellDistance = 130;
constexpr TaskRow::Look kRow{.icon = 37, .gauge = 144, .text = 70, .textRoom = 238, .textOutline = 1};
constexpr Ground kRewardPlate{"daily-task-reaward-bar.png", {90, 100}, kMiddle, {70, 0}};
constexpr PictureSpot kTaskTick{kFolder, kDayTick.file, kTopLeft, {0, -15}, 1};
constexpr Vec2 kTaskIconShift{0, 14};
constexpr float kTaskGemScale = 1.3f;
constexpr TextSpot kTaskAmount{.fontSize = 24, .shift = {0, -30}, .outline = 1};
constexpr float kTaskAmountRoom = 78;
constexpr ButtonLook kPlay{"btn-play-skip.png", 24}, kWatch{"btn-watch.png", 24}, kSkip{"btn-skip.png", 24};
constexpr ButtonLook kCollect{"btn-collect.png", 24}, kCompleted{"btn-completed.png", 24};
constexpr Vec2 kTaskButtonsShift{-85, 1};
constexpr float kTaskButtonGap = 6;

Layout on(Node& parent) {
    return Layout(parent, Layout::Units::Own);
}

Node& addGround(Node& parent, const Ground& ground) {
    const auto picture = parent.add(MineParts::createGround(kFolder + ground.file, ground.usual));
    picture->setPosition(on(parent).point(ground.at, ground.shift));
    return *picture;
}

Label& addLeftText(Node& parent, const TextSpot& spot, const std::string& text) {
    Label& label = *on(parent).text(spot, text);
    label.setAnchor(kLeft);
    return label;
}

Weak<Node> addResourceIcon(Node& parent, int resourceId, Vec2 at, Vec2 shift, float scale) {
    return MineParts::addPicture(parent, {Counters::icon(resourceId), {at, shift}, scale});
}

std::shared_ptr<MenuItem> button(const ButtonLook& look, const std::string& title, ItemCallback tapped = {}) {
    const auto item = StorePanel::createButton(kFolder + look.file);
    item->setCallback(std::move(tapped));
    const auto label = on(*item).text(
        {.fontSize = look.fontSize, .shift = kButtonTextShift, .outline = kButtonOutline}, title);
    fitText(*label, item->contentSize().width - kButtonMargins);
    return item;
}

void addButtons(Node& parent, Vec2 at, Vec2 shift, const std::vector<std::shared_ptr<MenuItem>>& items) {
    const auto menu = parent.add(Menu::create(items));
    menu->alignInColumn(kTaskButtonGap);
    menu->setPosition(on(parent).point(at, shift));
}

void refuse(MenuItem& button) {
    wobble(button);
}

// Shows the first entry of the reward, and returns its icon.
Weak<Node> loadTaskReward(Node& cell, const DailyTaskDBData& task) {
    Node& plate = addGround(cell, kRewardPlate);
    if (task.myTask->claimStatus != 0)
        on(plate).picture(kTaskTick);
    const auto reward = RewardData::resourceReward(task.taskInfo->taskReward);
    if (reward.empty())
        return nullptr;
    const ResourceEntry& first = reward.front();
    const auto icon = addResourceIcon(plate, first.id, kMiddle, kTaskIconShift,
                                      first.id == Resources::kGems ? kTaskGemScale : 1);
    fitText(*on(plate).text(kTaskAmount, StorePanel::getStringFromValue(first.amount)), kTaskAmountRoom);
    return icon;
}

} // namespace

void DailyTaskPanel::loadAllDailyTaskDetails(int dayId, bool slideIn) {
    tabs->setMenuDayBtnSelected(dayId);
    tabs->setMenuDayProgress();
    loadContainer(kDayShift, 1, slideIn);
    on(*dayContainer).text(kDayTitle, "Day " + std::to_string(dayId) + " Tasks");
    Node& bar = addGround(*dayContainer, kRewardBar);
    const auto day = DailyTaskData::getDailyData(dayId);
    if (!day)
        return;
    loadDayReward(bar, day);
    loadEventCountdown();
    if (day->myDaily->status == 0 ||
        DailyTaskData::getDailyTaskUnlockRemainingTime(day->myDaily->timeStamp) > 0)
        return loadClosedDay(*day);
    for (int place = 0; const Task& task : DailyTaskData::getDailyTaskDataForDay(dayId))
        loadTask(task, place++);
}

void DailyTaskPanel::loadContainer(Vec2 shift, float scale, bool slideIn) {
    field->removeChild(dayContainer);
    rewardIcons.clear();
    dayContainer = &addGround(*field, kTent);
    dayContainer->setScale(scale);
    const Vec2 place = on(*field).point(kMiddle, shift);
    dayContainer->setPosition(place);
    if (!slideIn)
        return;
    dayContainer->setX(field->contentSize().width + dayContainer->scaledSize().width / 2);
    dayContainer->run(act::moveTo(kSlideSeconds, place));
}

void DailyTaskPanel::loadDayReward(Node& bar, const std::shared_ptr<DailyDBData>& day) {
    fitText(addLeftText(bar, kRewardHint, localized("Complete all tasks above to collect rewards")),
            kRewardHintRoom);
    if (const auto reward = RewardData::resourceReward(day->dailyInfo->dayReward); !reward.empty()) {
        const ResourceEntry& first = reward.front();
        rewardIcons[kDayReward] = addResourceIcon(bar, first.id, kLeft, kDayIconShift, kDayIconScale);
        addLeftText(bar, kDayAmount,
                    getStringFromValue(first.amount) + " " + (first.id == Resources::kGems ? "Gems" : ""));
    }

    const int dayId = day->dailyInfo->dayId;
    std::shared_ptr<MenuItem> item;
    if (day->myDaily->claimStatus != 0) {
        on(bar).picture(kDayTick);
        item = button(kDayCompleted, "Completed");
    } else if (DailyTaskData::isDailyTaskAllCompleted(dayId)) {
        item =
            button(kDayCollect,
                   DailyTaskData::isDailyTaskAllRewardClaimed(dayId) ? localized("Collect") : "Collect All",
                   [this, day](MenuItem&) { btnDailyRewardCollectCallBack(*day); });
    } else {
        item = button(kDayNotYet, localized("Collect"), refuse);
    }
    item->setName("btnDayReward");
    addButtons(bar, kRight, kDayButtonShift, {item});
}

void DailyTaskPanel::loadEventCountdown() {
    Node& bar = addGround(*dayContainer, kTimeBar);
    on(bar).text(kEndsIn, "Event Ends in")->setAnchor(kRight);
    const int seconds = std::max(DailyTaskData::getDailyTaskEventRemainingTime(), 0);
    eventTimeLabel = on(bar).text(kEventTime, Objects::progressBarTimeString(seconds));
    dayContainer->eachSecond("event", [this] { updateEventRemainingTimer(); });
}

void DailyTaskPanel::loadClosedDay(const DailyDBData& day) {
    Node& stall = addGround(*dayContainer, kStall);
    const int unlockTime = day.myDaily->timeStamp;
    if (const int seconds = DailyTaskData::getDailyTaskUnlockRemainingTime(unlockTime); seconds > 0) {
        loadClock(stall, seconds);
        addButtons(stall, kMiddle, kUnlockNowShift, {button(kUnlockNow, localized("Unlock Now"), refuse)});
        dayContainer->eachSecond("unlock", [this, unlockTime] { updateDailyTaskUnlockTimer(unlockTime); });
    } else {
        on(stall).text(kEarlierFirst, "Complete previous Tasks to \n unlock new ones");
        on(stall).picture(kEarlierLock);
    }
}

void DailyTaskPanel::loadClock(Node& stall, int seconds) {
    on(stall).picture(kClockLock);
    on(stall).text(kAvailableIn, "Available in");
    clockLabel = on(stall).text(kClock, getClockTimeString(seconds));
}

void DailyTaskPanel::loadRescheduleEventInfo() {
    loadContainer(kBreakShift, kBreakScale, true);
    loadClock(addGround(*dayContainer, kBreakStall),
              DailyTaskData::getDailyTaskEventRescheduleRemainingTime());
    dayContainer->eachSecond("break", [this] { updateRescheduleEventRemainingTimer(); });
}

// -- tasks

void DailyTaskPanel::loadTask(const Task& task, int place) {
    Node& cell = addGround(*dayContainer, kFirstCell);
    cell.setY(cell.position().y - kCellDistance * static_cast<float>(place));
    TaskRow::addTo(cell, kRow, *task->taskInfo, task->myTask->taskComplete);
    rewardIcons[task->taskInfo->taskId] = loadTaskReward(cell, *task);
    loadTaskButtons(cell, task);
}

void DailyTaskPanel::loadTaskButtons(Node& cell, const Task& task) {
    std::vector<std::shared_ptr<MenuItem>> items;
    if (task->myTask->claimStatus != 0) {
        items = {button(kCompleted, "Completed")};
    } else if (task->isComplete()) {
        items = {
            button(kCollect, localized("Collect"), [this, task](MenuItem&) { btnClaimCallBack(*task); })};
    } else {
        const bool isVideo = task->taskInfo->taskType == DailyTaskData::VideoWatched;
        items = {button(isVideo ? kWatch : kPlay, localized(isVideo ? "Watch" : "Play"),
                        [this, task](MenuItem&) { btnPlayCallBack(task); }),
                 button(kSkip, localized("Skip"), [this, task](MenuItem&) { btnSkipCallBack(task); })};
    }
    addButtons(cell, kRight, kTaskButtonsShift, items);
}
