#pragma once

#include "engine/tree/Action.h"
#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Skeleton;
class Sprite;

// The rows of which the mine's layout tables are made, and the small functions that the mine's nodes share. A
// picture or figure whose file is missing, or whose name is empty, is left out, and its callbacks never come:
// no payment may wait for one.
namespace MineParts {

// The outline of amounts that stand in front of the mine's pictures.
inline constexpr float kAmountOutline = 2;

// In the parent's own units: a fraction of its size, and a shift from there.
struct Place {
    Vec2 at{};
    Vec2 shift{};
    int z = 0;

    Vec2 in(const Node& parent) const;
};

struct Picture {
    std::string file{};
    Place place{};
    float scale = 1;
    Vec2 anchor{0.5f, 0.5f};
};

struct Figure {
    std::string file{}; // without its ending
    Place place{};
    Vec2 scale{1, 1};
    const char* animation = nullptr; // loops
};

// A file that changes with an item's level.
struct ByLevel {
    struct Stage {
        int from;
        std::string file;
    };
    std::vector<Stage> stages; // rising; the first also holds below its level

    ByLevel(const std::string& only = {}) : stages{{1, only}} {}
    ByLevel(std::initializer_list<Stage> list) : stages(list) {}
    const std::string& at(int level) const;
};

// "7306" and "TagAB/" give the files Replace/SkeletalAnimation/IdleGame/7306/TagAB/7306a.
std::string figureFile(int number, const std::string& subfolder = {}, char letter = 'a');

Weak<Sprite> addPicture(Node& parent, const Picture& picture);
Weak<Sprite> addHiddenPicture(Node& parent, const Picture& picture);
Weak<Skeleton> addFigure(Node& parent, const Figure& figure);
// For pictures that carry other nodes or give a measure: when the file is missing, nothing is seen, and the
// size is `usual`.
std::shared_ptr<Sprite> createGround(const std::string& file, Size usual);
Size measure(const std::string& file, Size usual);
// Null-safe.
void setShown(Node* node, bool isShown);
void remove(Node* node);

// A flash of light over something that takes a new look.
inline constexpr float kShineScale = 1.1f;
void shine(Node& parent, const std::string& file, ActionPtr growth = nullptr);
// A handful of confetti that fades after a second.
void throwConfetti(Node& parent, const Place& place);
// `flyCoin` sends coin `index` of a handful along a `Curve`, and removes the coin at the end.
struct Curve {
    Vec2 start, control1, control2, end;
};
inline constexpr int kCoinsInFlight = 5;
void flyCoin(Node& parent, const Picture& coin, int index, const Curve& curve,
             std::function<void()> arrived = {});

// Silent while a battle or minigame covers the mine. `file` lies in the folder of sounds.
void playSound(const std::string& file);

// Ends the current leg of a carrier and starts the next, which is a movement or a wait. The coins move on in
// `next`, so `carrier` must be a node that exists even if all pictures are missing.
void runLeg(Node& carrier, ActionPtr leg, std::function<void()> next);
void stopLeg(Node& carrier);

} // namespace MineParts
