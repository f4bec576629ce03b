/*
 * Finds a game's row by one of two numberings and puts the game on the HUD. A start by card goes
 * through `start`, and its reports follow only when that has succeeded. `retry` searches by the
 * other numbering and goes straight to `create`. The rows live in one table for the whole program,
 * which `enter` can extend at its front.
 */
#include "minigames/MinigameLauncher.h"

#include "ads/Ads.h"
#include "core/GameApplication.h"
#include "engine/tree/Node.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/PanelId.h"
#include "minigames/fights/FloatingTower.h"
#include "minigames/fights/PillarMinigame.h"
#include "minigames/fights/RescueMission.h"
#include "minigames/fights/TapTower.h"
#include "minigames/fights/TowerMinigame.h"
#include "puzzles/bridge/BridgeCross.h"
#include "puzzles/lava/LavaRescue.h"
#include "puzzles/match/MatchThree.h"
#include "puzzles/minematch/MineMatchThree.h"
#include "puzzles/pins/PullTheDerudiOut.h"
#include "puzzles/pins/PullThePin.h"
#include "puzzles/pins/PullThePinLevels.h"
#include "puzzles/sweeper/MineSweeperBoard.h"
#include "services/Analytics.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "ui/HudLayers.h"

#include <algorithm>
#include <deque>

namespace {

using MinigameLauncher::Row;

// Gives the games' `create` functions, whose return types differ, the one signature that
// `Row::create` can point to.
template <class Game> std::shared_ptr<Node> make() {
    return Game::create();
}

// The two ids of a row are unrelated: 3 is the mine sweeper by hub id but `PullTheDerudiOut` by
// game-over id. A deque is used with `push_front`, which leaves pointers to the existing rows
// valid.
std::deque<Row> games = {
    // hub id, game-over id, create, start, analytics name, server event
    {.hubId = HubId::kBallJump, .start = [] { return GameHud::loadStorePanel(PanelId::kBallJump); }},
    {HubId::kTower, GameOverId::kTower, make<TowerMinigame>, nullptr, "TowerPlay"},
    {HubId::kPillar, GameOverId::kPillar, make<PillarMinigame>, nullptr, "CoinChestPlay"},
    {HubId::kFloatingTower, GameOverId::kFloatingTower, make<FloatingTower>, nullptr, "FloatingLandTakeover",
     ProgressEvents::kFloatingTower},
    {HubId::kRescueMission, GameOverId::kRescueMission, make<RescueMission>, nullptr, "rescue_mission"},
    {HubId::kTapTower, GameOverId::kTapTower, make<TapTower>, nullptr, "PlatformPlay"},
    {HubId::kPullThePin, GameOverId::kPullThePin, make<PullThePin>, PullThePin::loadPullThePinLevel,
     "DragPinPlay"},
    {HubId::kNone, GameOverId::kPullThePinLevels, make<PullThePinLevels>},
    {HubId::kNone, GameOverId::kPullTheDerudiOut, make<PullTheDerudiOut>},
    {HubId::kBridgeCross, GameOverId::kBridgeCross, make<BridgeCross>, nullptr, "bridge_cross"},
    {HubId::kLavaRescue, GameOverId::kLavaRescue, make<LavaRescue>, nullptr, "LavaRescue",
     ProgressEvents::kLavaRescue},
    {HubId::kMineSweeper, GameOverId::kMineSweeper, make<MineSweeperBoard>, nullptr, "BombSweeper",
     ProgressEvents::kMineSweeper},
    {HubId::kMatchThree, GameOverId::kMatchThree, make<MatchThree>, nullptr, "match_rescue"},
    {HubId::kMineMatchThree, GameOverId::kMineMatchThree, make<MineMatchThree>, nullptr, "match_3_mining"},
};

// `numbering` selects the field to compare. Rows without an id hold -1 and would match a search
// for -1, so a negative id gives null whatever the search finds.
const Row* find(int Row::*numbering, int id) {
    const auto row = std::ranges::find(games, id, numbering);
    return id < 0 || row == games.end() ? nullptr : &*row;
}

// Fails without a HUD, and for a row without `create`, such as the ball jump's.
bool create(const Row& row) {
    Node* const hud = GameApplication::sharedApplication()->hud;
    return hud && row.create && hud->add(row.create(), HudLayers::kButtons);
}

} // namespace

bool MinigameLauncher::startByCard(int hubId) {
    if (!start(hubId))
        return false;
    // `start` has just found this row, so the result can't be null here.
    const Row& row = *find(&Row::hubId, hubId);
    if (row.analyticsName)
        sendPlainEvent(row.analyticsName);
    if (row.serverEvent)
        KALONetworking::getInstance()->sendCustomEvent(row.serverEvent);
    return true;
}

bool MinigameLauncher::start(int hubId) {
    if (Ads::isUnderWay())
        return false;
    const Row* const row = find(&Row::hubId, hubId);
    // A row's own `start` goes first. For hub id 2 that is `loadPullThePinLevel`, whereas a retry
    // with game-over id 2 makes a `PullThePin` directly.
    return row && (row->start ? row->start() : create(*row));
}

bool MinigameLauncher::retry(int gameOverId) {
    const Row* const row = find(&Row::gameOverId, gameOverId);
    return row && create(*row);
}

void MinigameLauncher::enter(const Row& row) {
    // The search takes the first match, so a row at the front hides an older one with the same id.
    games.push_front(row);
}
