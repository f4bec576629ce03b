#pragma once

class Node;

// Which panel belongs to which number (mine/hud/PanelId.h). A feature that is opened by number enters its row
// in PanelTable.cpp; screens ask `GameHud::loadStorePanel`.
namespace PanelTable {

// Adds a new panel to `hud`. False for a number without a row, and for a panel that could not be made.
bool open(int panelId, Node& hud);

} // namespace PanelTable
