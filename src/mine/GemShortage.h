#pragma once

#include <string>

// What the player gets when something costs more gems than he has: the panel that offers some for a video.
// `placement` names the place of the shortage in the reports: "IdleBuyProduct_AdViewPanel".
void showGemShortage(const std::string& placement);
// For a remote setting that wants no offer; its buttons only close it.
void showGemShortageAlert();
