#pragma once

#include "minigames/MinigameIds.h"

#include <memory>

class Node;

// The table of games. Cards, PLAY and retry all go through it, so that hub and game-over panel know no game's
// class. Starts and retries return whether a game has opened; if none has, the panel that asked stays open.
namespace MinigameLauncher {

struct Row {
    int hubId = HubId::kNone;           // none: the row serves retries only
    int gameOverId = GameOverId::kNone; // none: the game has its own result panel
    // Makes the game, which the launcher then puts on the HUD. A retry always uses this, never `start`.
    std::shared_ptr<Node> (*create)() = nullptr;
    // In place of `create` for a start from the hub. True when it has opened something.
    bool (*start)() = nullptr;
    // The names of the reports that only a start by card sends.
    const char* analyticsName = nullptr;
    const char* serverEvent = nullptr;
};

[[nodiscard]] bool startByCard(int hubId);
// Like `startByCard`, but without the reports.
[[nodiscard]] bool start(int hubId);
[[nodiscard]] bool retry(int gameOverId);

// Adds a game that is no part of the program, such as a test's. It replaces the table's game with the same
// id.
void enter(const Row& row);

} // namespace MinigameLauncher
