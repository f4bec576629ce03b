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
// The road's middle lies `height` above the field's middle; higher where the field is wider than a tablet.
void addRoad(Node& field, float height);
// The road rises from left to right. On a field wider than a tablet's, the place at `share` of the width lies
// this much higher than on a tablet.
float roadLift(const Node& field, float share);

// The button lies at the foot of the field, and blinks if the player holds all keys of the chest board.
void addShopButton(Node& field, ItemCallback callback);
// Fades by half and back, for ever.
void breathe(Node& node);
// White, bold, with a shadow.
Weak<Label> addCaption(const Layout& layout, const TextSpot& spot, const std::string& text);

} // namespace JumpScreen
