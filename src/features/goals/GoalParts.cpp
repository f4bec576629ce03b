#include "features/goals/GoalParts.h"

#include "core/Folders.h"
#include "core/Localized.h"
#include "data/Goal.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "engine/nodes/Label.h"
#include "engine/system/Files.h"
#include "ui/StorePanel.h"

namespace {

// In design points.
constexpr float kIconWidth = 48, kIconGap = 3, kRewardGap = 12;
constexpr float kOutline = 2;

} // namespace

std::string GoalParts::iconFile(const GoalData& goal) {
    const std::string stem = Folders::kReplaceGoalGoalBackground + "goalbg-";
    const std::string file = stem + std::to_string(goal.goalInfo->goalType) + ".png";
    return Files::exists(file) ? file : stem + "default.png";
}

std::string GoalParts::description(const GoalData& goal) {
    return Goal::getStringForGoal(goal, localized(goal.goalInfo->goalDescription));
}

std::shared_ptr<Node> GoalParts::createRewards(const GoalData& goal, float fontSize) {
    const RewardData reward = RewardData::create(goal.goalInfo->goalReward);
    const auto row = Node::create();
    float x = 0;
    for (const auto& [id, amount] : {std::pair{Resources::kCoins, reward.other},
                                     {Resources::kGems, reward.gems},
                                     {Resources::kFood, reward.food},
                                     {Resources::kExperience, reward.experience}}) {
        if (amount <= 0)
            continue;
        const auto entry = row->add(StorePanel::loadResourceData(id, amount, true));
        entry->setX(x + kIconWidth / 2);
        Label& label = *entry->childNamed<Label>("lblResource");
        StorePanel::setLabelFontSize(label, fontSize);
        label.setBox({});
        label.setColor(kWhite);
        label.setOutline(kBlack, kOutline);
        label.setAnchor({0, 0.5f});
        label.setX(kIconWidth / 2 + kIconGap);
        x += kIconWidth + kIconGap + label.contentSize().width;
        row->setContentSize({x, 0});
        x += kRewardGap;
    }
    return row;
}
