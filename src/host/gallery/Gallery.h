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
    // What has no parent yet is put on the stage. Null: it has found its own way there.
    std::function<std::shared_ptr<Node>()> create;
};

// One list for each folder of the house, in a file of its name. A new screen joins the gallery, its test and
// its figures with one line there.
std::vector<Entry> kitScreens();
std::vector<Entry> adsScreens();
std::vector<Entry> mineScreens();
std::vector<Entry> upgradesScreens();
std::vector<Entry> featuresScreens();
std::vector<Entry> battleScreens();
std::vector<Entry> minigamesScreens();
std::vector<Entry> puzzlesScreens();
std::vector<Entry> ballJumpScreens();
// All of these. Nothing of the game need stand yet.
std::vector<Entry> screens();
// "creature-2808" for each creature of the content, in one age or in all three, and the effects.
std::vector<Entry> figures(std::optional<int> age = {}, int sequence = 0);

// Its only node takes the HUD's place.
std::shared_ptr<Scene> createStage();
Weak<Node> open(const Entry& entry);

// The whole run; returns the exit status.
int play(Options options);

} // namespace Gallery
