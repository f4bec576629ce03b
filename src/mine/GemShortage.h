#pragma once

#include <string>

// What the player gets when something costs more gems than he has: the panel that offers some for a video.
// `placement` names the place of the shortage in the reports: "IdleBuyProduct_AdViewPanel".
void showGemShortage(const std::string& placement);
// An alert instead, for a remote setting that wants no offer. Both buttons only close the alert.
void showGemShortageAlert();
