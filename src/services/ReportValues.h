#pragma once

#include <string>

// What reports tell about the player, as it is at this moment. Main thread.
namespace ReportValues {

int sessionCount();
// Epoch seconds.
int sessionStart();
int firstPlay();
// Seconds since this cold start, time in the background included; negative when the clock was set back.
int sessionSeconds();

int playerLevel();
// The amount in the general wallet.
int held(int resource);
// 1 to 4: the player's content variant.
int domainNumber();
// "13.62"
std::string appVersion();

} // namespace ReportValues
