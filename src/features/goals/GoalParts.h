#pragma once

#include <memory>
#include <string>

class GoalData;
class Node;

// What `GoalList` and `GoalCompleteNotification` both show of a goal.
namespace GoalParts {

// The picture for the goal's type, otherwise the default picture.
std::string iconFile(const GoalData& goal);
// The goal's text, translated, with its names and numbers filled in.
std::string description(const GoalData& goal);
// Cash, gems, food and experience, as far as the goal gives them, from the node's origin to the right; the
// content size is the width that they take. For a parent that carries the device scale.
std::shared_ptr<Node> createRewards(const GoalData& goal, float fontSize);

} // namespace GoalParts
