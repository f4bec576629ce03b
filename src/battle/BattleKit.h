#pragma once

#include "engine/tree/Geometry.h"

#include <memory>
#include <string>
#include <vector>

class Node;
class Progress;
class ScrollableButton;
struct Folder;

// What the screens of both campaigns share.
namespace BattleKit {

// Maps and fields are painted for a window of this size.
inline constexpr Size kDesign{640, 1136};

// Tells the host app that the screen of this class is open.
void enterPlace(const std::string& className);
void sendScreen(const std::string& screenName, const std::string& className);

// The first campaign's battlefield of that number, in the set and size that suit title and device.
std::string stagePicture(const std::string& stage);

// Adds the nodes side by side, `step` from one origin to the next, around the point that lies `shift` from
// the field's middle. A row that is wider than the field shrinks.
void addRow(Node& field, const std::vector<std::shared_ptr<Node>>& nodes, Vec2 shift, float step);

// Runs a bar of health or charge to its new length. A bar without its picture is null, and is skipped.
void fillTo(Progress* bar, float percentage);

// The look of the white title on the green button that leads towards a battle.
struct GreenTitle {
    float fontSize;
    Color outline;
    float outlineWidth;
    float lift = 0;
};
std::shared_ptr<ScrollableButton> createGreenButton(Folder folder, const std::string& title,
                                                    const GreenTitle& look);
// With its picture missing a button is as large as `blank`, and what is written on it can still be tapped.
std::shared_ptr<ScrollableButton> createButton(const std::string& normal, const std::string& selected,
                                               Size blank);

} // namespace BattleKit
