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

// Both tell the host app which screen is open: `enterPlace` for its records of the player, `sendScreen` for
// analytics.
void enterPlace(const std::string& className);
void sendScreen(const std::string& screenName, const std::string& className);

// The picture of the first campaign's battlefield `stage`. Title and device decide on its look and size.
std::string stagePicture(const std::string& stage);

// Adds the nodes side by side, `step` from one origin to the next, around the point that lies `shift` from
// the field's middle. A row that is wider than `kDesign` shrinks to that width.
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
// If its picture is missing, the button is as large as `blank`, so that its text can still be tapped.
std::shared_ptr<ScrollableButton> createButton(const std::string& normal, const std::string& selected,
                                               Size blank);

} // namespace BattleKit
