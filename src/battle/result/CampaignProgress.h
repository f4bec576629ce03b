#pragma once

#include <functional>

// What a won battle changes in the save besides its reward. The work goes on even if the result panel closes.
namespace CampaignProgress {

// First campaign. A worker writes the win, the `UnlockNote` and the daily task; then the main thread raises
// the player's level, starts the ads if they have not started, and calls `completion`.
void updateBattleCampaign(int mapId, int battleId, std::function<void()> completion);
// Second campaign. Writes the win at once, and the daily task if the first campaign has no battle left.
void updateBattleCampaign2Data(int mapId, int battleId);

} // namespace CampaignProgress
