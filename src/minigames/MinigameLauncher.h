#pragma once

#include "minigames/MinigameIds.h"

#include <memory>

class Node;

// The table of games. Cards, PLAY and retry all go through it, so that hub and game-over panel know no game's
// class. Starts and retries tell whether a game has opened; only then does their caller close.
namespace MinigameLauncher {

struct Row {
    int hubId = HubId::kNone;           // none: the row serves retries only
    int gameOverId = GameOverId::kNone; // none: it has a result panel of its own
    // Makes the game, which the launcher then puts on the HUD. A retry always uses this, never `start`.
    std::shared_ptr<Node> (*create)() = nullptr;
    // In place of `create` for a start from the hub. True when it has opened something.
    bool (*start)() = nullptr;
    // Both are sent at a start by card only.
    const char* analyticsName = nullptr;
    const char* serverEvent = nullptr;
};

[[nodiscard]] bool startByCard(int hubId);
// The same without the reports.
[[nodiscard]] bool start(int hubId);
[[nodiscard]] bool retry(int gameOverId);

// For a game that is no part of the program, such as a test's. It goes before the table's row with the same
// id.
void enter(const Row& row);

} // namespace MinigameLauncher
