#pragma once

#include <functional>

// What a won battle changes in the save besides its reward. The work goes on even if the result is closed
// meanwhile.
namespace CampaignProgress {

// First campaign. A worker writes the win, the note for the map and the daily task; then the main thread
// raises the player's level, starts the ads if they have not started, and calls `completion`.
void updateBattleCampaign(int mapId, int battleId, std::function<void()> completion);
// Second campaign, at once: the win, and the daily task when the first campaign has no battle left for it.
void updateBattleCampaign2Data(int mapId, int battleId);

} // namespace CampaignProgress
