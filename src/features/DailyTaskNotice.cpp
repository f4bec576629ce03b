#include "features/DailyTaskNotice.h"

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
    if (const auto hud = GameApplication::sharedApplication()->hud; hud && task)
        hud->add(create(*task), HudLayers::kOverlay);
}

bool DailyTaskNotice::init(const DailyTaskDBData& task) {
    stepsDone = task.myTask->taskComplete;
    target = task.taskInfo->taskTarget;
    const auto bar = Layout(*this).picture(kBar);
    if (!bar)
        return false;
    loadTask(*bar, *task.taskInfo);
    loadGauge(*bar);
    play(bar->scaledSize().height);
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

void DailyTaskNotice::play(float barHeight) {
    const Rect safe = Screen::safeArea();
    const Vec2 shown{safe.width / 2, safe.height - barHeight / 2};
    // Under a tall cut-out the window goes on above the safe area; the bar waits beyond that too.
    const float windowTop = Screen::size().height - safe.y;
    const Vec2 hidden{shown.x, std::max(safe.height + barHeight, windowTop + barHeight / 2)};

    const auto fill = [this] {
        if (gauge)
            gauge->run(act::progressTo(kStepSeconds, percentage(stepsDone)));
    };
    const auto count = [this] {
        if (countLabel)
            countLabel->setText(countText(stepsDone));
    };
    setPosition(hidden);
    run(act::sequence({act::moveTo(kSlideSeconds, shown), act::delay(kRestBeforeStep), act::call(fill),
                       act::delay(kStepSeconds), act::call(count), act::delay(kRestAfterStep),
                       act::moveTo(kSlideSeconds, hidden), act::removeSelf()}));
}

std::string DailyTaskNotice::countText(int steps) const {
    return std::to_string(std::max(steps, 0)) + "/" + std::to_string(target);
}

// Whole per cent.
float DailyTaskNotice::percentage(int steps) const {
    return static_cast<float>(std::int64_t{100} * steps / std::max(target, 1));
}
