#include "features/daily/DailyTaskNotice.h"

#include "data/DailyTaskData.h"
#include "data/News.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "features/daily/TaskRow.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr PictureSpot kBar{Folders::kImagesDailyTask, "notify-task-bar.png"};

constexpr TaskRow::Look kRow{.icon = 50, .gauge = 155, .text = 100, .textRoom = 320, .textOutline = 0};

constexpr float kLookAgainSeconds = 0.2f;
constexpr float kSlideSeconds = 0.5f;
constexpr float kRestBeforeStep = 0.5f;
constexpr float kStepSeconds = 0.25f;
constexpr float kRestAfterStep = 0.75f;

class Listener : public Tracked, public DailyEventListener {
public:
    void taskAdvanced(int taskId) override { DailyTaskNotice::notifyDailyTaskCompleted(taskId); }
};

} // namespace

void DailyTaskNotice::listen() {
    static std::shared_ptr<Listener> listener;
    if (listener)
        return;
    listener = std::make_shared<Listener>();
    News<DailyEventListener>::listen(listener);
}

void DailyTaskNotice::notifyDailyTaskCompleted(int taskId) {
    const auto task = DailyTaskData::getDailyTaskData(taskId);
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (!hud || !task)
        return;
    for (const auto& child : hud->children())
        if (auto* const notice = dynamic_cast<DailyTaskNotice*>(child.get());
            notice && notice->taskId == taskId)
            return notice->countOn(task->myTask->taskComplete);
    hud->add(create(*task), HudLayers::kOverlay);
}

bool DailyTaskNotice::init(const DailyTaskDBData& task) {
    taskId = task.taskInfo->taskId;
    stepsDone = task.myTask->taskComplete;
    const auto bar = Layout(*this).picture(kBar);
    if (!bar)
        return false;
    row = TaskRow::addTo(*bar, kRow, *task.taskInfo, stepsDone - 1);
    findPlaces(bar->scaledSize().height);
    slideIn();
    return true;
}

void DailyTaskNotice::findPlaces(float barHeight) {
    const Rect safe = Screen::safeArea();
    shownPlace = {safe.width / 2, safe.height - barHeight / 2};
    // The bar waits above the whole window, which reaches far above the safe area when the cut-out is tall.
    const float windowTop = Screen::size().height - safe.y;
    hiddenPlace = {shownPlace.x, std::max(safe.height + barHeight, windowTop + barHeight / 2)};
}

void DailyTaskNotice::slideIn() {
    setPosition(hiddenPlace);
    // Over a battle's result the bar would hide the counter to which the reward flies.
    if (GameApplication::sharedApplication()->isGameScreenOpen) {
        run(act::sequence({act::delay(kLookAgainSeconds), act::call([this] { slideIn(); })}));
        return;
    }
    run(act::sequence(
        {act::moveTo(kSlideSeconds, shownPlace), act::delay(kRestBeforeStep), showStep(), leave()}));
}

// No pause before the step, so that the gauge moves even while steps follow each other quickly.
void DailyTaskNotice::countOn(int steps) {
    row->setCount(steps - 1);
    stepsDone = steps;
    if (GameApplication::sharedApplication()->isGameScreenOpen)
        return; // a bar that waits will show this step
    stopActions();
    run(act::sequence({act::together({act::moveTo(kStepSeconds, shownPlace), showStep()}), leave()}));
}

ActionPtr DailyTaskNotice::showStep() {
    return act::sequence({act::call([this] { row->fillGauge(stepsDone, kStepSeconds); }),
                          act::delay(kStepSeconds), act::call([this] { row->setCount(stepsDone); })});
}

ActionPtr DailyTaskNotice::leave() const {
    return act::sequence(
        {act::delay(kRestAfterStep), act::moveTo(kSlideSeconds, hiddenPlace), act::removeSelf()});
}
