#pragma once

#include <string>

// What the player gets when something costs more gems than he has: the panel that offers some for a video.
// `placement` names the place of the shortage in the reports: "IdleBuyProduct_AdViewPanel".
void showGemShortage(const std::string& placement);
// Shows an alert that offers nothing: both of its buttons only close it.
void showGemShortageAlert();
