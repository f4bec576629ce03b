#pragma once

// What the player gets when something costs more cash than he has: an offer of more cash, if the mine earns
// any and the remote setting `notEnoughResourcePanelType` names an offer, otherwise an alert.
void showCashShortage();
