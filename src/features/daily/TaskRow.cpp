#include "features/daily/TaskRow.h"

#include "data/records/DBDailyTaskInfo.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/MakeNode.h"
#include "mine/MineParts.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesDailyTask;
constexpr Vec2 kLeft{0, 0.5f};
constexpr float kTextHeight = 20, kGaugeHeight = -24; // from the middle
constexpr float kTextSize = 24, kLongTextSize = 20;
constexpr std::size_t kLongText = 18;
constexpr Size kGaugeSize{260, 28}; // when its picture is missing
constexpr TextSpot kCount{.fontSize = 24, .outline = 2};

} // namespace

Weak<TaskRow> TaskRow::addTo(Node& ground, const Look& look, const DBDailyTaskInfo& task, int steps) {
    const auto row = ground.add(makeNode<TaskRow>(look, task, steps));
    row->setPosition(0, ground.contentSize().height / 2);
    return row;
}

bool TaskRow::init(const Look& look, const DBDailyTaskInfo& task, int steps) {
    target = task.taskTarget;
    const Layout layout(*this, Layout::Units::Own);
    const std::string icon = "icon-task-type-" + std::to_string(task.taskType) + ".png";
    layout.picture({Folders::kImagesDailyTaskIcon, icon.c_str(), {}, {look.icon, kTextHeight}});

    const float textSize = characterCount(task.taskText) < kLongText ? kTextSize : kLongTextSize;
    const auto text = layout.text(
        {.fontSize = textSize, .at = {}, .shift = {look.text, kTextHeight}, .outline = look.textOutline},
        task.taskText);
    text->setAnchor(kLeft);
    fitText(*text, look.textRoom);

    const auto back = add(MineParts::createGround(kFolder + "task-progress-bar-back.png", kGaugeSize));
    back->setPosition(look.gauge, kGaugeHeight);
    if (const auto filling = Sprite::create(kFolder + "task-progress-bar.png")) {
        gauge = back->add(Progress::create(filling));
        gauge->setPosition(back->contentSize().center());
        gauge->setPercentage(percentage(steps));
    }
    countLabel = Layout(*back, Layout::Units::Own).text(kCount, countText(steps));
    return true;
}

void TaskRow::setCount(int steps) {
    countLabel->setText(countText(steps));
}

void TaskRow::fillGauge(int steps, float seconds) {
    if (!gauge)
        return;
    gauge->stopActions();
    gauge->run(act::progressTo(seconds, percentage(steps)));
}

std::string TaskRow::countText(int steps) const {
    return std::to_string(std::max(steps, 0)) + "/" + std::to_string(target);
}

// Whole per cent.
float TaskRow::percentage(int steps) const {
    return steps >= target ? 100 : static_cast<float>(std::int64_t{100} * steps / std::max(target, 1));
}
