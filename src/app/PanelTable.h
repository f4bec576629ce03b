#pragma once

class Node;

// Opens panels by their numbers (mine/hud/PanelId.h). A feature that is opened by number needs a row in
// PanelTable.cpp. Screens pass the number to `GameHud::loadStorePanel`.
namespace PanelTable {

// Adds a new panel to `hud`. False for a number without a row, and for a panel that could not be made.
bool open(int panelId, Node& hud);

} // namespace PanelTable
