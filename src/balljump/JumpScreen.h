#pragma once

#include "engine/nodes/Menu.h"
#include "ui/Blink.h"
#include "ui/Layout.h"

#include <string>

class StorePanel;

// What title, run, revive, end panel and shop of the ball jump have in common. All but the panels are nodes
// in design points, such as a field.
namespace JumpScreen {

inline constexpr Folder kFolder = Folders::kImagesMiniGameHopTrio;
// How a button says that it leads to something that the player can have.
inline constexpr Blink kInviting{0, 0.5f, 150};
inline constexpr Vec2 kBallAt{1 / 6.0f, 0.5f}; // in shares of the field

// Covers and silences the mine, and reports the screen under its class's name.
void open(StorePanel& panel, const std::string& reportedName);
// For the crosses that lead back to the mine; the ways from screen to screen keep the game's music.
void returnToMine();
void startRun();

// Of the background set that was drawn last.
void loadScenery(StorePanel& panel);
void loadDimmedScenery(StorePanel& panel);
// Its middle lies so far above the field's, plus its lift.
void addRoad(Node& field, float height);
// The wider the field, the lower the road would pass the ball. Beyond a tablet's width it keeps its height
// at the ball, and so lies that much higher at this share of the width.
float roadLift(const Node& field, float share);

// At the foot of the field. It blinks while the player holds all keys of the chest board.
void addShopButton(Node& field, ItemCallback callback);
// Half away and back, for ever.
void breathe(Node& node);
// White, bold, with a shadow.
Weak<Label> addCaption(const Layout& layout, const TextSpot& spot, const std::string& text);

} // namespace JumpScreen
