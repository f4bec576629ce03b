#include "features/daily/DailyTaskNotice.h"

#include "data/DailyTaskData.h"
#include "data/News.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr PictureSpot kBar{Folders::kImagesDailyTask, "notify-task-bar.png"};

// In the bar's own units. The icon stands by the middle of its left edge, the gauge by its top left corner.
constexpr Vec2 kLeftMiddle{0, 0.5f};
constexpr Vec2 kIconShift{25, 20};
constexpr PictureSpot kGaugeBack{
    Folders::kImagesDailyTask, "task-progress-bar-back.png", kLeftMiddle, {25, -10}};
constexpr char kGaugeFile[] = "task-progress-bar.png";
constexpr TextSpot kCount{.fontSize = 24, .outline = 2};
constexpr TextSpot kTaskText{.fontSize = 24, .shift{0, 20}, .box{0, 40}, .align = Align::Left};
constexpr float kTaskTextMargin = 100;        // on each side
constexpr std::size_t kLongestShortText = 17; // characters
constexpr float kLongTextFontSize = 20;

constexpr float kLookAgainSeconds = 0.2f;
constexpr float kSlideSeconds = 0.5f;
constexpr float kRestBeforeStep = 0.5f;
constexpr float kStepSeconds = 0.25f;
constexpr float kRestAfterStep = 0.75f;

class Listener : public Tracked, public DailyEventListener {
public:
    void taskAdvanced(int taskId) override { DailyTaskNotice::notifyDailyTaskCompleted(taskId); }
};

// In UTF-8 each character has one byte that continues no other.
std::size_t characterCount(const std::string& text) {
    return std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
}

void loadTask(Node& bar, const DBDailyTaskInfo& task) {
    const Layout layout(bar, Layout::Units::Own);
    const std::string iconFile = "icon-task-type-" + std::to_string(task.taskType) + ".png";
    if (const auto icon =
            layout.picture({Folders::kImagesDailyTaskIcon, iconFile.c_str(), kLeftMiddle, kIconShift}))
        icon->setAnchor(kLeftMiddle);

    TextSpot text = kTaskText;
    text.box.width = bar.contentSize().width - 2 * kTaskTextMargin;
    if (characterCount(task.taskText) > kLongestShortText)
        text.fontSize = kLongTextFontSize;
    layout.text(text, task.taskText);
}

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
    target = task.taskInfo->taskTarget;
    const auto bar = Layout(*this).picture(kBar);
    if (!bar)
        return false;
    loadTask(*bar, *task.taskInfo);
    loadGauge(*bar);
    findPlaces(bar->scaledSize().height);
    slideIn();
    return true;
}

void DailyTaskNotice::loadGauge(Node& bar) {
    const auto back = Layout(bar, Layout::Units::Own).picture(kGaugeBack);
    const auto filling = Sprite::create(Folders::kImagesDailyTask + kGaugeFile);
    if (!back || !filling)
        return;
    back->setAnchor({0, 1});
    const Layout layout(*back, Layout::Units::Own);
    gauge = back->add(Progress::create(filling));
    gauge->setPosition(layout.point(kCount.at, kCount.shift));
    gauge->setPercentage(percentage(stepsDone - 1));
    countLabel = layout.text(kCount, countText(stepsDone - 1));
}

void DailyTaskNotice::findPlaces(float barHeight) {
    const Rect safe = Screen::safeArea();
    shownPlace = {safe.width / 2, safe.height - barHeight / 2};
    // Under a tall cut-out the window goes on above the safe area; the bar waits beyond that too.
    const float windowTop = Screen::size().height - safe.y;
    hiddenPlace = {shownPlace.x, std::max(safe.height + barHeight, windowTop + barHeight / 2)};
}

void DailyTaskNotice::slideIn() {
    setPosition(hiddenPlace);
    // Over a battle's result it would hide the counter to which the reward flies.
    if (GameApplication::sharedApplication()->isGameScreenOpen) {
        run(act::sequence({act::delay(kLookAgainSeconds), act::call([this] { slideIn(); })}));
        return;
    }
    run(act::sequence(
        {act::moveTo(kSlideSeconds, shownPlace), act::delay(kRestBeforeStep), showStep(), leave()}));
}

// Without a wait, or a quick finger would never see a count.
void DailyTaskNotice::countOn(int steps) {
    if (countLabel)
        countLabel->setText(countText(steps - 1));
    stepsDone = steps;
    stopActions();
    run(act::sequence({act::together({act::moveTo(kStepSeconds, shownPlace), showStep()}), leave()}));
}

ActionPtr DailyTaskNotice::showStep() {
    const auto fill = [this] {
        if (!gauge)
            return;
        gauge->stopActions();
        gauge->run(act::progressTo(kStepSeconds, percentage(stepsDone)));
    };
    const auto count = [this] {
        if (countLabel)
            countLabel->setText(countText(stepsDone));
    };
    return act::sequence({act::call(fill), act::delay(kStepSeconds), act::call(count)});
}

ActionPtr DailyTaskNotice::leave() const {
    return act::sequence(
        {act::delay(kRestAfterStep), act::moveTo(kSlideSeconds, hiddenPlace), act::removeSelf()});
}

std::string DailyTaskNotice::countText(int steps) const {
    return std::to_string(std::max(steps, 0)) + "/" + std::to_string(target);
}

// Whole per cent.
float DailyTaskNotice::percentage(int steps) const {
    return static_cast<float>(std::int64_t{100} * steps / std::max(target, 1));
}
