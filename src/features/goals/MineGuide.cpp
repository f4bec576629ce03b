#include "features/goals/MineGuide.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/records/DBIdleItem.h"
#include "engine/nodes/ScrollView.h"
#include "engine/tree/Screen.h"
#include "mine/ControlNode.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/GuideArrow.h"
#include "mine/builder/Human.h"
#include "mine/hud/IdleScoreBar.h"
#include "mine/shaft/Elevator.h"
#include "mine/shaft/ProductionCell.h"
#include "mine/surface/Cart.h"
#include "mine/surface/TopCell.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

// In design points.
constexpr Vec2 kWayWithoutShaft{100, 100};
// Around an arrow's tip, an area of this size holds the arrow and the thing that it points at.
constexpr Size kArrowAndThing{160, 80};

ControlNode& mine() {
    return *ControlNode::sharedManager();
}

const DBGoalInfo& goal() {
    return *Goal::sharedManager()->currentGoal.front()->goalInfo;
}

template <class Test> ProductionCell* firstShaft(Test test) {
    const auto found = std::ranges::find_if(mine().cells, [&](const auto& shaft) { return test(*shaft); });
    return found == mine().cells.end() ? nullptr : found->get();
}

bool isEmpty(const BigNumber& amount) {
    return ClickerCalculation::isNumberZero(amount);
}

bool isUnderButton(const Rect& area) {
    for (const auto& child : GameApplication::sharedApplication()->hud->children())
        if (child->isVisible() && dynamic_cast<const Menu*>(child.get()))
            for (const auto& item : child->children())
                if (child->windowTransform().apply(item->boundingBox()).intersects(area))
                    return true;
    return false;
}

bool isInView(const GuideArrow& arrow) {
    const Vec2 tip = arrow.toWindow({});
    const Size size = kArrowAndThing * deviceScale();
    const Rect area{tip.x - size.width / 2, tip.y - size.height / 2, size.width, size.height};
    const Rect safe = Screen::safeArea();
    return area.y >= safe.y && area.top() <= safe.top() - IdleScoreBar::height() && !isUnderButton(area);
}

Vec2 inColumn(const Node& node) {
    return node.toNode(mine().scrollView->content(), {});
}

// A thing that only has to be tapped needs no path while it is in view.
std::optional<Vec2> wayToTap(const GuideArrow* arrow) {
    return arrow && !isInView(*arrow) ? std::optional(inColumn(*arrow)) : std::nullopt;
}

} // namespace

std::optional<Vec2> MineGuide::pointAt(int target) {
    if (!ControlNode::sharedManager() || Goal::sharedManager()->currentGoal.empty())
        return {};
    const Step step = stepFor(target);
    if (step != shown)
        removeArrows();
    shown = step;

    switch (step.kind) {
    case Step::Nothing:
        break;
    case Step::Lost:
        if (target == Goal::ToShaft)
            return mine().builder->position() + kWayWithoutShaft * deviceScale();
        break;
    case Step::InShaft: {
        const GuideArrow* const arrow = step.shaft->loadTutorialArrow();
        const BuilderCircle* const circle = step.shaft->guidedCircle();
        return circle ? inColumn(*circle) : wayToTap(arrow);
    }
    case Step::OnSurface:
        TopCell::sharedManager()->loadTutorialArrow(*step.circle);
        return inColumn(*step.circle);
    case Step::Elevator:
        return wayToTap(Elevator::sharedManager()->loadTutorial());
    case Step::Cart:
        return wayToTap(TopCell::sharedManager()->cart->loadTutorialArrow());
    }
    return {};
}

void MineGuide::removeArrows() {
    shown = {};
    if (!ControlNode::sharedManager())
        return;
    for (ProductionCell* shaft : mine().cells)
        shaft->removeTutorialArrow();
    TopCell::sharedManager()->removeTutorialArrow();
}

MineGuide::Step MineGuide::stepFor(int target) {
    const TopCell& surface = *TopCell::sharedManager();
    switch (target) {
    case Goal::ToShaft:
    case Goal::AtMiner:
        return shaftStep();
    case Goal::ToCollectSpot:
        return {Step::InShaft, mine().cells.front()};
    case Goal::ToSurfaceUpgrade:
        return {.kind = Step::OnSurface, .circle = surface.upgradeCircle};
    case Goal::ToDeliverSpot:
        return {.kind = Step::OnSurface, .circle = surface.deliverCircle};
    case Goal::AtCarrier:
        return Numbers::toInt(goal().goalKey) == DBIdleItem::kStorageId ? elevatorStep() : cartStep();
    default:
        return {};
    }
}

// Shafts open from the top down, so the way to a locked shaft begins with the one that can be opened now.
MineGuide::Step MineGuide::shaftStep() {
    const int itemId = Numbers::toInt(goal().goalKey);
    ProductionCell* shaft =
        firstShaft([=](const auto& cell) { return cell.item().item->idleItemId == itemId; });
    if (!shaft) {
        Log::once("The key of goal " + std::to_string(goal().goalId) + " names no shaft: " + goal().goalKey);
        return {Step::Lost};
    }
    if (ProductionCell* const offer = firstShaft([](const auto& cell) { return cell.level() == 0; });
        offer && shaft->level() < 0)
        shaft = offer;
    return {Step::InShaft, shaft};
}

// While a creature digs, the first shaft shows no arrow: the player waits for the coins.
MineGuide::Step MineGuide::elevatorStep() {
    const Elevator& elevator = *Elevator::sharedManager();
    const bool isOnItsWay = !elevator.isAutomatic() && !elevator.waitsForTap();
    const bool hasCoins = !isEmpty(elevator.elevatorLoad) ||
                          firstShaft([](const auto& cell) { return !isEmpty(cell.boxAmount()); });
    return isOnItsWay || hasCoins ? Step{Step::Elevator} : Step{Step::InShaft, mine().cells.front()};
}

MineGuide::Step MineGuide::cartStep() {
    const TopCell& surface = *TopCell::sharedManager();
    const bool isOnItsWay = !surface.cart->isAutomatic() && !surface.cart->waitsForTap();
    return isOnItsWay || !isEmpty(surface.storageAmount) ? Step{Step::Cart} : elevatorStep();
}
