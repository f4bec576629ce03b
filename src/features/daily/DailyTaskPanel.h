#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ui/AlertView.h"
#include "ui/StorePanel.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

class DayTabs;
class WalletBars;
struct DailyDBData;
struct DailyTaskDBData;

// The week of daily tasks, over the whole window: a tab for each day and below them the chosen day, with its
// tasks, its reward and the time that is left. Between two events the panel only counts down to the next one.
// The rules are those of `DailyTaskData`. After each claim, skip or video the day is built anew from what is
// saved. DailyTaskPanelDay.cpp has the looks of a day.
class DailyTaskPanel : public StorePanel, public AlertViewDelegate, public ConditionalVideoAdsDelegate {
public:
    // For the reports.
    enum class CallFrom { Elsewhere, GameHud, MiniGame };

    static void loadDailyTaskPanel(CallFrom from);
    // Starts a new event if one is due. Called at the game's start, at each return to the game and by this
    // panel.
    static void restoreEvent();
    static std::shared_ptr<DailyTaskPanel> create() { return makeNode<DailyTaskPanel>(); }
    bool init();

    // Shows this day in place of the current one.
    void loadAllDailyTaskDetails(int dayId, bool slideIn);

    void alertViewCallBack(int alertTag, int buttonIndex) override;
    void provideContentForConditionalAd(const std::string& text) override;
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    using Task = std::shared_ptr<DailyTaskDBData>;

    void loadHead();
    void loadAllDailyDetails();
    void btnDayCallBack(int dayId);
    void updateEventRemainingTimer();
    void updateDailyTaskUnlockTimer(int unlockTime);
    void updateRescheduleEventRemainingTimer();

    void btnDailyRewardCollectCallBack(DailyDBData& day);
    void btnPlayCallBack(const Task& task);
    static void loadDailyTaskPlayAction(int dailyTaskType);
    void btnSkipCallBack(const Task& task);
    void skipDailyTask();
    void btnClaimCallBack(DailyTaskDBData& task);
    // In window coordinates; `key` is a task's id, or `kDayReward`.
    Vec2 getRewardResourceIconPosition(int key) const;

    void loadContainer(Vec2 shift, float scale, bool slideIn);
    void loadDayReward(Node& bar, const std::shared_ptr<DailyDBData>& day);
    void loadEventCountdown();
    void loadClosedDay(const DailyDBData& day);
    void loadClock(Node& stall, int seconds);
    void loadTask(const Task& task, int place);
    void loadTaskButtons(Node& cell, const Task& task);
    void loadRescheduleEventInfo();

    static constexpr int kDayReward = -1;

    int shownEventStart = 0;
    int lastTappedDayId = -1;
    Task skippedTask, watchedTask;
    std::map<int, Weak<Node>> rewardIcons; // of the day that is shown

    Weak<Node> field; // all but the head stands on it, in design points
    Weak<DayTabs> tabs;
    Weak<Node> dayContainer; // the countdowns' timers end with it
    Weak<Label> eventTimeLabel, clockLabel;
    Weak<WalletBars> bars;
    Weak<AlertView> skipQuestion;
};
