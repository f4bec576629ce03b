#pragma once

#include "engine/tree/Weak.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Node;
class Scene;
struct Options;

// Shows one screen, creature or effect by name: ./run --gallery settings. The game starts the real way, on a
// new save and with fixed clock and chance; only the main scene gives way to an empty stage.
namespace Gallery {

struct Entry {
    std::string name;
    // A node without a parent is put on the stage. Null when the screen has put itself there.
    std::function<std::shared_ptr<Node>()> create;
};

// One list for each folder of screens, in a file of the list's name. A new screen joins the gallery, its test
// and the benchmarks with one line there.
std::vector<Entry> kitScreens();
std::vector<Entry> adsScreens();
std::vector<Entry> mineScreens();
std::vector<Entry> upgradesScreens();
std::vector<Entry> featuresScreens();
std::vector<Entry> battleScreens();
std::vector<Entry> minigamesScreens();
std::vector<Entry> puzzlesScreens();
std::vector<Entry> ballJumpScreens();
// The entries of all these lists. The game need not have started.
std::vector<Entry> screens();
// "creature-2808" for each creature of the content, in one age or in all three, and the effects.
std::vector<Entry> figures(std::optional<int> age = {}, int sequence = 0);

// A plain ground, with an empty node as the application's `hud`.
std::shared_ptr<Scene> createStage();
Weak<Node> open(const Entry& entry);

// The whole run; returns the exit status.
int play(Options options);

} // namespace Gallery
