#include "upgrades/PanelGuide.h"

#include "core/Numbers.h"
#include "data/Goal.h"
#include "data/Lists.h"
#include "data/records/DBIdleItem.h"
#include "engine/nodes/TableView.h"
#include "ui/BouncingArrow.h"
#include "ui/Layout.h"

namespace PanelGuide {

namespace {

constexpr float kArrowSwing = 40;
constexpr int kArrowLayer = 10;

Advice adviceFor(const DBGoalInfo& goal, const IdleItemData::List& shafts) {
    const int itemId = Numbers::toInt(goal.goalKey);
    const int shaft =
        placeWhere(shafts, [&](const IdleItemData& item) { return item.item->idleItemId == itemId; });
    if (goal.goalType == Goal::ShaftUnlocked)
        return {Advice::Shaft, shaft, UnlockButton};
    if (goal.goalType == Goal::CreatureBought && shaft >= 0)
        return {Advice::Shaft, shaft, PurchaseSlot};
    if (goal.goalType == Goal::ShaftLevelUp && shaft >= 0)
        return {Advice::Shaft, shaft, LevelUpButton};
    if (goal.goalType == Goal::SurfaceLevelUp)
        return {itemId == DBIdleItem::kWarehouseId ? Advice::Warehouse : Advice::Storage};
    return {};
}

} // namespace

const DBGoalInfo* guidedGoal() {
    const GoalData::List& goals = Goal::sharedManager()->guidedGoals;
    return goals.empty() ? nullptr : goals.front()->goalInfo.get();
}

void handBack() {
    if (guidedGoal())
        Goal::sharedManager()->goalFullStep();
}

void Follower::follow(const IdleItemData::List& shafts, TableView* list, Spot storage, Spot warehouse) {
    if (arrow)
        arrow->removeFromParent();
    const DBGoalInfo* const goal = guidedGoal();
    const Advice former = std::exchange(current, goal ? adviceFor(*goal, shafts) : Advice{});
    if (current.place != Advice::Nowhere)
        Goal::sharedManager()->letWindowGuide(current.target);
    if (current.place == Advice::Storage || current.place == Advice::Warehouse)
        if (const Spot& spot = current.place == Advice::Storage ? storage : warehouse; spot.parent)
            arrow = addArrow(*spot.parent, spot.tip);
    if (list) {
        list->updateCellAtIndex(former.shaft);
        list->updateCellAtIndex(current.shaft);
    }
}

Weak<Node> addArrow(Node& parent, Vec2 tip) {
    const Layout layout(parent);
    const auto arrow =
        BouncingArrow::create(Folders::kReplaceGoal + "btn-right.png", BouncingArrow::Pointing::Right);
    arrow->pointAt(layout.point({0.5f, 0.5f}, tip), layout.unit(), kArrowSwing * layout.unit());
    return parent.add(arrow, kArrowLayer);
}

void closeUnlessGuidedTo(Node& window, int goalType) {
    if (const DBGoalInfo* const goal = guidedGoal(); goal && goal->goalType != goalType)
        window.removeFromParent();
}

} // namespace PanelGuide
