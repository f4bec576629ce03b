#pragma once

#include <memory>

class Node;

// Goals and daily tasks for the gallery, each in a state that a new save would take a while to reach.
namespace GoalSamples {

std::shared_ptr<Node> button();
std::shared_ptr<Node> list();
// Goals of types that the title's content does not use.
std::shared_ptr<Node> listOfOtherTypes();
std::shared_ptr<Node> speech();
std::shared_ptr<Node> banner();

enum class Day { Open, Locked, Waiting, Collected, Break };
std::shared_ptr<Node> dailyTasks(Day state);

} // namespace GoalSamples
