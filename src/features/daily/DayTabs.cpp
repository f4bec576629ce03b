#include "features/daily/DayTabs.h"

#include "data/DailyTaskData.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "mine/MineParts.h"
#include "ui/Layout.h"
#include "ui/StorePanel.h"

namespace {

constexpr Folder kFolder = Folders::kImagesDailyTask;
constexpr char kDark[] = "day-bg.png", kLit[] = "day-bg-selected.png";
constexpr float kGap = 18;

// On a tab.
constexpr Vec2 kBottom{0.5f, 0}, kRight{1, 0.5f};
constexpr float kRewardScale = 0.5f;
constexpr TextSpot kName{.fontSize = 20, .at = kBottom, .shift = {0, -15}, .outline = 1};
constexpr PictureSpot kSelectionLine{kFolder, "line-day-selected-icon.png", kBottom, {0, -32}};
constexpr PictureSpot kString{kFolder, "day-progress-back.png", kRight, {kGap / 2, 0}, -1};
constexpr PictureSpot kLitString{kFolder, "day-progress.png", kRight, kString.shift, -1};

constexpr float kSelectedScale = 1.05f, kDeselectedScale = 0.95f, kScaleSeconds = 0.25f;

} // namespace

bool DayTabs::init(Tapped tapped) {
    const auto menu = add(Menu::create());
    const DailyDBData::List& days = DailyTaskData::getDailyDayData();
    for (const auto& day : days)
        menu->add(createTab(*day, day == days.back()))
            ->setCallback([tapped, id = day->dailyInfo->dayId](MenuItem&) { tapped(id); });
    menu->alignInRow(kGap);
    menu->setPosition({});
    setMenuDayProgress();
    return true;
}

std::shared_ptr<MenuItem> DayTabs::createTab(const DailyDBData& day, bool isLast) {
    const auto item = StorePanel::createButton(kFolder + kDark);
    Tab& tab = tabs.emplace_back(Tab{day.dailyInfo->dayId, item});
    const Layout layout(*item, Layout::Units::Own);
    const std::string reward = "icon-reward-day-" + std::to_string(tab.dayId) + ".png";
    layout.picture({.folder = Folders::kImagesDailyTaskIcon, .file = reward.c_str(), .scale = kRewardScale});
    layout.text(kName, "Day " + std::to_string(day.dailyInfo->dayNumber));
    tab.selectionLine = layout.picture(kSelectionLine);
    MineParts::setShown(tab.selectionLine, false);
    if (!isLast) {
        layout.picture(kString);
        tab.litString = layout.picture(kLitString);
    }
    return item;
}

void DayTabs::setMenuDayBtnSelected(int dayId) {
    const int before = std::exchange(selectedDayId, dayId);
    for (const Tab& tab : tabs) {
        const bool isSelected = tab.dayId == dayId;
        if (isSelected == (tab.dayId == before))
            continue;
        tab.item->stopActions();
        tab.item->run(act::scaleTo(kScaleSeconds, isSelected ? kSelectedScale : kDeselectedScale));
        MineParts::setShown(tab.selectionLine, isSelected);
    }
}

void DayTabs::setMenuDayProgress() {
    const int running = DailyTaskData::getCurrentRunningDayID();
    if (std::exchange(litDayId, running) == running)
        return;
    for (int place = 0; const Tab& tab : tabs) {
        const std::string picture = kFolder + (tab.dayId == running ? kLit : kDark);
        tab.item->setPictures(picture, picture);
        MineParts::setShown(tab.litString, place++ < running);
    }
}
