#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>

class Label;
class MenuItem;
class Sprite;

// What the counters of resources have in common.
namespace Counters {

// The next number of a count that runs to `to`: a quarter of the way further, but at least 1.
int nextValue(int from, int to);
// Shows the steps of `nextValue` in the short number format, the first at once. The count belongs to the
// label and replaces an earlier count there; `shown` is called with each value.
void count(Label& label, int from, int to, std::function<void(int)> shown = {});
// The icon must have the device scale.
void bounce(Node& icon);

// The icon's file. -1 is experience; a resource without a row in its wallet looks like coins.
std::string icon(int type);
std::string idleIcon(int type);

} // namespace Counters

// A bar with a resource's icon at its left end and the amount on it, centred on the node and at the device
// scale. `StorePanel::loadResourceScorBar` and `loadIdleResourceScorBar` make it; its owner keeps the amount
// up to date.
class ResourceBar : public Node {
public:
    bool init(const std::string& resourceName, const std::string& amount);

    // Bounces the icon and counts.
    void count(int from, int to, std::function<void(int)> shown = {});
    // A long text shrinks to fit the bar, or the part of the bar to the left of `neighbour`.
    void setAmount(const std::string& text, const Node* neighbour = nullptr);

    Weak<MenuItem> button; // "btnResource" in "menuResource"; without an action until its owner sets one
    // The icon and the label are null when the icon's picture is missing.
    Weak<Sprite> icon;       // "imgResource"
    Weak<Label> amountLabel; // "lblResourceAmount"
};
