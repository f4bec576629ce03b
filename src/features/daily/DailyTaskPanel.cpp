#include "features/daily/DailyTaskPanel.h"

#include "ads/Ads.h"
#include "balljump/chests/PGBoard.h"
#include "core/Localized.h"
#include "data/DailyTaskData.h"
#include "data/MapData.h"
#include "data/Resources.h"
#include "engine/system/Audio.h"
#include "features/daily/DayTabs.h"
#include "features/jigsaw/JigsawMainNode.h"
#include "mine/hud/GameHud.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/Sounds.h"
#include "ui/WalletBars.h"

namespace {

constexpr Size kField{640, 960};
constexpr Vec2 kTop{0.5f, 1};
constexpr float kTitleOutline = 2;
constexpr WalletBars::Look kBars{0.8f, {-10, -2}, {-10, -37}};
constexpr TextSpot kHeader{.fontSize = 26, .at = kTop, .shift = {0, -122}, .z = 10, .outline = 2};
constexpr float kHeaderRoom = 610;
constexpr Vec2 kTabsShift{0, -185};

constexpr float kBeforeGemsCountDown = 0.5f;

constexpr int kSkipQuestion = 1; // the alert's tag
constexpr int kSkipAnswer = 1;

auto callFrom = DailyTaskPanel::CallFrom::Elsewhere;

void report(const std::string& step) {
    sendPlainEvent("gaeDailyTask_" + step);
}

const char* openingStep() {
    using enum DailyTaskPanel::CallFrom;
    return callFrom == GameHud ? "Open_GameHud" : callFrom == MiniGame ? "Open_MiniGame" : "Open";
}

} // namespace

void DailyTaskPanel::loadDailyTaskPanel(CallFrom from) {
    callFrom = from;
    GameHud::loadStorePanel(PanelId::kDailyTask);
}

void DailyTaskPanel::restoreEvent() {
    DailyTaskData::restoreDailyTaskData();
    JigsawProgress::finishTasksIfAllSolved();
}

bool DailyTaskPanel::init() {
    if (!initWithTouch())
        return false;
    coverMainScreen();
    loadHead();
    field = addField(kField);
    restoreEvent();
    shownEventStart = DailyTaskData::getDailyTaskEventStartTime();
    if (DailyTaskData::getDailyTaskEventRescheduleRemainingTime() < 1)
        loadAllDailyDetails();
    else
        loadRescheduleEventInfo();
    report(openingStep());
    Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    return true;
}

void DailyTaskPanel::loadHead() {
    loadBackground(Folders::kImagesDailyTask + "daily-task-panel-bg.jpg");
    loadTopBar(Folders::kImagesResourceBar + "score-top-bar.png");
    loadCrossButton();
    loadTitle(localized("Daily Task") + "!");
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, kTitleOutline * application->deviceScale);
    bars = WalletBars::addTo(*this, kBars);
}

// The event may end, and close the panel, while the player is asked whether to skip a task.
void DailyTaskPanel::removeFromParentAndCleanup(bool cleanup) {
    if (skipQuestion)
        skipQuestion->removeFromParent();
    StorePanel::removeFromParentAndCleanup(cleanup);
}

// -- days

void DailyTaskPanel::loadAllDailyDetails() {
    const Layout layout(*field, Layout::Units::Own);
    const std::string header = localized("Complete all tasks to unlock this reward");
    fitText(*layout.text(kHeader, header), kHeaderRoom);
    tabs = field->add(DayTabs::create([this](int dayId) { btnDayCallBack(dayId); }), kHeader.z);
    tabs->setPosition(layout.point(kTop, kTabsShift));
    if (const int running = DailyTaskData::getCurrentRunningDayID(); running != 0)
        loadAllDailyTaskDetails(running, true);
}

void DailyTaskPanel::btnDayCallBack(int dayId) {
    playRewardTap();
    if (std::exchange(lastTappedDayId, dayId) != dayId)
        loadAllDailyTaskDetails(dayId, true);
}

// -- countdowns: each tick reads the clock, which also runs while the game is in the background

// The next event may have begun when the player returned to the game.
void DailyTaskPanel::updateEventRemainingTimer() {
    const int seconds = DailyTaskData::getDailyTaskEventRemainingTime();
    if (seconds < 1 || DailyTaskData::getDailyTaskEventStartTime() != shownEventStart)
        removeFromParent();
    else if (eventTimeLabel)
        eventTimeLabel->setText(Objects::progressBarTimeString(seconds));
}

void DailyTaskPanel::updateDailyTaskUnlockTimer(int unlockTime) {
    if (const int seconds = DailyTaskData::getDailyTaskUnlockRemainingTime(unlockTime); seconds > 0)
        return clockLabel->setText(getClockTimeString(seconds));
    lastTappedDayId = -1;
    loadAllDailyTaskDetails(DailyTaskData::getCurrentRunningDayID(), true);
}

void DailyTaskPanel::updateRescheduleEventRemainingTimer() {
    if (const int seconds = DailyTaskData::getDailyTaskEventRescheduleRemainingTime(); seconds > 0)
        return clockLabel->setText(getClockTimeString(seconds));
    removeFromParent();
    restoreEvent();
}

// -- collecting

Vec2 DailyTaskPanel::getRewardResourceIconPosition(int key) const {
    const auto icon = rewardIcons.find(key);
    Node& from = icon != rewardIcons.end() && icon->second ? *icon->second : *field;
    return from.toWindow(Layout(from).point({0.5f, 0.5f}, {}));
}

// The button is called "Collect All" while rewards of the day's tasks are left.
void DailyTaskPanel::btnDailyRewardCollectCallBack(DailyDBData& day) {
    playRewardTap();
    const int dayId = day.dailyInfo->dayId;
    Transaction together;
    const bool isPaid = DailyTaskData::collectDay(day);
    DailyTaskDBData::List paidTasks;
    for (const Task& task : DailyTaskData::getDailyTaskDataForDay(dayId))
        if (DailyTaskData::collectTask(*task))
            paidTasks.push_back(task);
    together.commit();

    if (isPaid) {
        bars->fly(day.dailyInfo->dayReward, getRewardResourceIconPosition(kDayReward));
        report("Completed_Day" + std::to_string(dayId));
    }
    for (const Task& task : paidTasks)
        bars->fly(task->taskInfo->taskReward, getRewardResourceIconPosition(task->taskInfo->taskId));
    loadAllDailyTaskDetails(dayId, false);
}

void DailyTaskPanel::btnClaimCallBack(DailyTaskDBData& task) {
    playRewardTap();
    if (DailyTaskData::collectTask(task))
        bars->fly(task.taskInfo->taskReward, getRewardResourceIconPosition(task.taskInfo->taskId));
    loadAllDailyTaskDetails(task.taskInfo->dayId, false);
}

// -- Play and Watch

void DailyTaskPanel::btnPlayCallBack(const Task& task) {
    if (Ads::isUnderWay())
        return;
    playRewardTap();
    const int type = task->taskInfo->taskType;
    if (type == DailyTaskData::VideoWatched) {
        // The reports know this button by the other panel's name.
        if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "RewardDoubleClaimPanel"))
            watchedTask = task;
        return;
    }
    removeFromParent();
    loadDailyTaskPlayAction(type);
}

// For the types that are not listed, such as the mine's level-ups, closing the panel is enough.
void DailyTaskPanel::loadDailyTaskPlayAction(int dailyTaskType) {
    GameHud* const hud = GameHud::sharedManager();
    switch (dailyTaskType) {
    case DailyTaskData::BattleWon:
        if (hud)
            MapData::isFirstCampaignWon() ? hud->warCallBack(nullptr) : hud->fightCallBack(nullptr);
        break;

    case DailyTaskData::JigsawPieceClaimed:
        JigsawMainNode::openFullView();
        break;

    case DailyTaskData::ChestItemOpened:
        PGBoard::loadPGBoardPanel(PGBoard::CallFrom::DailyTask);
        break;
    }
}

void DailyTaskPanel::provideContentForConditionalAd(const std::string&) {
    if (!RewardedVideo::takeReward())
        return;
    report("AdWatchCompleted");
    DailyTaskData::currentDailyTaskComplete(watchedTask->taskInfo->taskType, false);
    loadAllDailyTaskDetails(watchedTask->taskInfo->dayId, false);
}

// -- Skip

void DailyTaskPanel::btnSkipCallBack(const Task& task) {
    playRewardTap();
    skippedTask = task;
    const std::string price = std::to_string(DailyTaskData::getDailyTaskSkipCost(task->taskInfo->taskId));
    const auto question =
        AlertView::create("Skip!", "Do you want to skip this task for " + price + " Gems?", this);
    question->addButtonWithTitle("NO");
    question->addButtonWithTitle("SKIP");
    question->alertTag = kSkipQuestion;
    question->show();
    skipQuestion = question;
    report("SkipClicked");
}

void DailyTaskPanel::alertViewCallBack(int alertTag, int buttonIndex) {
    if (alertTag == kSkipQuestion && buttonIndex == kSkipAnswer)
        skipDailyTask();
}

void DailyTaskPanel::skipDailyTask() {
    const DBDailyTaskInfo& task = *skippedTask->taskInfo;
    const int price = DailyTaskData::getDailyTaskSkipCost(task.taskId);
    if (!Resources::sharedManager()->checkResourceAvailable(Resources::kGems, price, false))
        return AlertView::create("Can't Skip!", "You do not have enough Gems to Skip this task.")->show();
    if (DailyTaskData::skipTask(*skippedTask)) {
        report("SkipCompleted");
        Audio::playEffect(Folders::kReplaceSound + "button-tab-buy.mp3");
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kBucksSpend, "DailyTaskSkip",
                                                       std::to_string(task.taskId), price);
        bars->updateGemsIn(kBeforeGemsCountDown);
    }
    loadAllDailyTaskDetails(task.dayId, false);
}
