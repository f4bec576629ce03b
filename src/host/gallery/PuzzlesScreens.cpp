#include "engine/system/Settings.h"
#include "host/gallery/Gallery.h"
#include "puzzles/bridge/BridgeCross.h"
#include "puzzles/lava/LavaRescue.h"
#include "puzzles/match/MatchThree.h"
#include "puzzles/minematch/MineMatchThree.h"
#include "puzzles/pins/PullTheDerudiOut.h"
#include "puzzles/pins/PullThePin.h"
#include "puzzles/pins/PullThePinLevels.h"
#include "puzzles/sweeper/MineSweeperBoard.h"
#include "puzzles/sweeper/MineSweeperInfoPanel.h"

namespace {

template <class Game> Gallery::Entry atLevel(const std::string& name, const char* key, int stored) {
    return {name, [key, stored] {
                Settings::setInt(key, stored);
                return Game::create();
            }};
}

// Adds "name-1", "name-2" and so on, one for each value of the game's key from `first` to `last`.
template <class Game>
void addLevels(std::vector<Gallery::Entry>& entries, const std::string& name, const char* key, int first,
               int last) {
    for (int stored = first; stored <= last; ++stored)
        entries.push_back(atLevel<Game>(name + "-" + std::to_string(stored - first + 1), key, stored));
}

} // namespace

std::vector<Gallery::Entry> Gallery::puzzlesScreens() {
    std::vector<Entry> entries = {
        {"pin-cave", [] { return PullTheDerudiOut::create(); }},
        atLevel<MatchThree>("match-three-2", MatchThree::kLevel.key, 2),
        atLevel<MatchThree>("match-three-9", MatchThree::kLevel.key, 9),
        atLevel<MineMatchThree>("mine-match-1", MineMatchThree::kLevel.key, 1),
        atLevel<MineMatchThree>("mine-match-9", MineMatchThree::kLevel.key, 9),
        atLevel<MineSweeperBoard>("minesweeper-1", MineSweeperBoard::kLevel.key, 0),
        atLevel<MineSweeperBoard>("minesweeper-6", MineSweeperBoard::kLevel.key, 5),
        {"how-to-play", [] { return MineSweeperInfoPanel::create(); }},
    };
    addLevels<PullThePinLevels>(entries, "pins", "Pull_The_Pin_Levels_Level", 1, 5);
    addLevels<PullThePin>(entries, "pin-chute", "Pull_The_Pin_Level_", 0, 3);
    addLevels<BridgeCross>(entries, "bridge", "BridgeCroossLevel", 0, 4);
    addLevels<LavaRescue>(entries, "lava", "Lava_Rescue_Level", 1, 5);
    return entries;
}
