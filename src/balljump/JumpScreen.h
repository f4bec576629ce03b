#pragma once

#include "engine/nodes/Menu.h"
#include "ui/Blink.h"
#include "ui/Layout.h"

#include <string>

class StorePanel;

// What the screens of the ball jump have in common. Each `field` is a node from `StorePanel::addField`.
namespace JumpScreen {

inline constexpr Folder kFolder = Folders::kImagesMiniGameHopTrio;
// For a button that leads to something that the player can get now.
inline constexpr Blink kInviting{0, 0.5f, 150};
inline constexpr Vec2 kBallAt{1 / 6.0f, 0.5f}; // in shares of the field

// Covers and silences the mine, and reports the screen.
void open(StorePanel& panel, const std::string& reportedName);
// To be called on the way back to the mine, not on the way to another screen of the ball jump.
void returnToMine();
void startRun();

// Both functions show the background set that `Universal::drawBackground` has chosen.
void loadScenery(StorePanel& panel);
void loadDimmedScenery(StorePanel& panel);
// The middle of the road lies `height` above the middle of the field, plus the field's `roadLift`.
void addRoad(Node& field, float height);
// The extra height of the road at `share` of the field's width; 0 unless the field is wider than a tablet.
// Without the extra height, the road would lie too low under the ball.
float roadLift(const Node& field, float share);

// The button lies at the foot of the field, and blinks if the player holds all keys of the chest board.
void addShopButton(Node& field, ItemCallback callback);
// Fades by half and back, for ever.
void breathe(Node& node);
// White, bold, with a shadow.
Weak<Label> addCaption(const Layout& layout, const TextSpot& spot, const std::string& text);

} // namespace JumpScreen
