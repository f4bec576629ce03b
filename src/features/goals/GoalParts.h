#pragma once

#include <memory>
#include <string>

class GoalData;
class Node;

// What the goal list and the banner both show of a goal.
namespace GoalParts {

// The scene of its type, otherwise the default one.
std::string iconFile(const GoalData& goal);
// Translated and filled in.
std::string description(const GoalData& goal);
// Cash, gems, food and experience, as far as it gives them, from the node's origin to the right; the content
// size is what they take. For a parent that carries the device scale.
std::shared_ptr<Node> createRewards(const GoalData& goal, float fontSize);

} // namespace GoalParts
