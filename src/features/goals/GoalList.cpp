#include "features/goals/GoalList.h"

#include "ads/Ads.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "features/goals/GoalListRules.h"
#include "features/goals/GoalParts.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/IdleScoreBar.h"
#include "services/Analytics.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"

#include <algorithm>

namespace {

using GoalListRules::Go;

constexpr Folder kFolder = Folders::kReplaceGoal;
constexpr Vec2 kMiddle{0.5f, 0.5f}, kLeft{0, 0.5f}, kRight{1, 0.5f};

constexpr float kTitleSize = 45, kTitleOutline = 2;
constexpr TextSpot kEmptyText{.fontSize = 30, .z = 1, .box = {440, 0}, .outline = 2};
constexpr Size kListSize{600, 560}, kRowSize{600, 170};
constexpr Vec2 kListCorner{-300, -330}; // the lower left corner, from the panel's middle
constexpr int kListLayer = 15;

// A row, in its own units. The text stands above the reward and the button.
constexpr PictureSpot kParchment{kFolder, "background-goal-collect.png"};
constexpr Vec2 kIconShift{85, 0};
constexpr float kIconWidth = 130;
constexpr Color kInk{154, 105, 76};
constexpr TextSpot kText{.fontSize = 30, .at = kLeft, .shift = {160, 32}, .color = kInk};
constexpr Size kTextRoom{410, 68};
constexpr float kLineSpacing = 1.05f;
constexpr std::size_t kLongText = 31;
constexpr float kLongTextSize = 28;
constexpr TextSpot kRewardText{.fontSize = 28, .at = kLeft, .shift = {160, -32}, .color = kInk};
constexpr float kRewardGap = 8, kRewardRoom = 272; // the room is for the whole line
constexpr float kAmountSize = 30;
constexpr Vec2 kGoShift{-93, -31};

constexpr int kYes = 0;

void loadText(Node& row, const GoalData& goal) {
    const std::string text = GoalParts::description(goal);
    TextSpot spot = kText;
    spot.align = Align::Left;
    if (characterCount(text) >= kLongText)
        spot.fontSize = kLongTextSize;
    const auto label = Layout(row, Layout::Units::Own).text(spot, text);
    label->setAnchor(kLeft);
    label->setLineHeight(spot.fontSize * kLineSpacing);
    fitLines(*label, kTextRoom);
}

void loadReward(Node& row, const GoalData& goal) {
    const auto line = row.add(Node::create());
    line->setPosition(Layout(row, Layout::Units::Own).point(kRewardText.at, kRewardText.shift));
    const auto caption = Layout(*line, Layout::Units::Own).text(kRewardText, localized("Reward") + ":");
    caption->setAnchor(kLeft);
    caption->setPosition({});
    const auto rewards = line->add(GoalParts::createRewards(goal, kAmountSize));
    rewards->setX(caption->contentSize().width + kRewardGap);
    line->setScale(std::min(1.f, kRewardRoom / rewards->boundingBox().right()));
}

void reportGo(int goalType) {
    if (goalType == Goal::ShaftUnlocked)
        KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kGoalMineUnlock);
    else if (goalType == Goal::ShaftLevelUp)
        KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kGoalMineLevelUp);
}

} // namespace

bool GoalList::init() {
    if (!initWithSmallWindow())
        return false;
    application->currentPlaceName = "GoalList";
    GameHud::updateUserInfo(application->currentPlaceName);
    Goal& goals = *Goal::sharedManager();
    goals.removeGoalAssistence(false);
    shownGoals = GoalListRules::shownGoals(goals.activeGoals, application->userInfo->level);
    loadHead();
    loadTableView();

    sendPlainEvent("gaeGoalList");
    KALOFirebaseManager::sharedManager()->setCurrentScreen("Goal", "GoalList");
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kGoalOpen);
    return true;
}

void GoalList::loadHead() {
    loadBackgroundColor();
    loadSmallBackground(kFolder + "bg-goal-list.png");
    loadTitle(localized("Goals"));
    setLabelFontSize(*titleLabel, kTitleSize * application->deviceScale);
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, kTitleOutline * application->deviceScale);
    loadCrossButton();
    keepWindowBelow(IdleScoreBar::height()); // the gems stay in sight
}

void GoalList::loadTableView() {
    const Layout layout(*this);
    add(TableView::create(this, kListSize * layout.unit()), kListLayer)
        ->setPosition(layout.point(kMiddle, kListCorner));
    if (shownGoals.empty())
        layout.text(kEmptyText, "Do more battles to level up to get more Goals");
}

// -- rows

int GoalList::numberOfCellsInTableView(TableView&) {
    return static_cast<int>(shownGoals.size());
}

Size GoalList::cellSizeForTable(TableView&) {
    return kRowSize * application->deviceScale;
}

std::shared_ptr<TableCell> GoalList::tableCellAtIndex(TableView&, int index) {
    const GoalData& goal = *shownGoals[index];
    const auto cell = TableCell::create();
    Node& row = *cell->add(Node::create());
    row.setContentSize(kRowSize);
    row.setScale(application->deviceScale);

    const Layout layout(row, Layout::Units::Own);
    layout.picture(kParchment);
    layout.picture(GoalParts::iconFile(goal), kIconWidth, kLeft, kIconShift);
    loadText(row, goal);
    loadReward(row, goal);

    const bool isVideo = goal.goalInfo->goalType == Goal::VideoWatched;
    const auto go = row.add(ScrollableButton::create(
        kFolder + (isVideo ? "btn-goal-go-there-watch.png" : "btn-goal-go-there.png")));
    go->setName("btnGo");
    go->setPosition(layout.point(kRight, kGoShift));
    go->setCallback([this, index](ScrollableButton&) { buttonGoClicked(index); });
    return cell;
}

// -- Go

void GoalList::buttonGoClicked(int row) {
    if (Ads::isUnderWay())
        return;
    Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    const GoalData::Pointer goal = shownGoals[row];
    // The mine keeps working behind the open list, and may have reached the goal by now.
    if (goal->myGoal->goalStatus != DBMyGoal::Active)
        return AlertView::create(
                   "Technical Problem!",
                   "Request can't be completed because of a technical problem. Please try again later")
            ->show();
    reportGo(goal->goalInfo->goalType);
    switch (const Go go = GoalListRules::choose(goal); go.kind) {
    case Go::Close:
        return closeAndGuide(go.guided);
    case Go::Stay:
        return;
    case Go::WatchVideo:
        if (ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "GoalListVideoAds"))
            videoGoal = goal;
        return;
    case Go::AskToBuy:
    case Go::AskToHatch:
        alertGoal = go.guided;
        return askForCreature(go.kind == Go::AskToHatch);
    }
}

void GoalList::closeAndGuide(const GoalData::Pointer& goal) {
    removeFromParent();
    if (goal)
        Goal::sharedManager()->loadGoalAssistence(goal);
}

void GoalList::askForCreature(bool isOwned) {
    const std::string& noun = application->creatureNoun;
    const std::string creature =
        DBProductInfo::create(Numbers::toInt(alertGoal->goalInfo->goalKey))->name + " " + noun;
    const auto alert =
        isOwned ? AlertView::create(
                      "Complete Hatch",
                      "Your " + creature + " is in nursery. Hatch and place your " + noun + " first.", this)
                : AlertView::create("Buy " + noun, "You don't have " + creature, this);
    alert->addButtonWithTitle(isOwned ? "Complete" : "Buy Now");
    alert->addButtonWithTitle("Later");
    alert->show();
}

void GoalList::alertViewCallBack(int, int buttonIndex) {
    if (buttonIndex == kYes)
        closeAndGuide(alertGoal);
}

// The video goal never advances, so it pays at every video.
void GoalList::provideContentForConditionalAd(const std::string&) {
    Resources::sharedManager()->addResource(Resources::kGems,
                                            RewardData::create(videoGoal->goalInfo->goalReward).gems, true);
    if (TagManager::getBucksFlyAnimationEnable() == 1)
        IdleScoreBar::sharedManager()->flyGemsToCounter(toWindow(Layout(*this).point(kMiddle, {})));
}
