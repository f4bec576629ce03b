#pragma once

#include <string>

// What the player gets when something costs more gems than he has: the panel that offers some for a video,
// else an alert. `placement` names the place of the shortage in the reports: "IdleBuyProduct_AdViewPanel".
void showGemShortage(const std::string& placement);
// The alert alone; its buttons only close it.
void showGemShortageAlert(bool mentionsFreeGems);
