#pragma once

#include "core/Folders.h"
#include "engine/nodes/Sprite.h"
#include "engine/physics/Body.h"

#include <vector>

class ProductBody;

// What the puzzles are put together from. Each puzzle lays itself out in design points on a field that is
// scaled as a whole, so a level plays the same way in every window.
namespace PuzzleParts {

// -- pictures

// Bodies, touches and layout go by the picture's size. `size` stands in when the file is missing: these games
// have no cross, so the player must be able to finish them.
struct Picture {
    Folder folder;
    const char* file;
    Size size{};
};

struct Place {
    Vec2 at{};
    Vec2 scale{1, 1};
    int z = 0;
    float rotation = 0;
};

inline constexpr Picture kCoin{Folders::kImagesMiniGamePullDerudi, "cash.png", {30, 30}};

// Never null.
Weak<Sprite> addPicture(Node& parent, const Picture& picture, const Place& place);
// A cloud that swells from the scale of `place` to `endScale` and fades.
void showBlast(Node& parent, const Place& place, float endScale);
// From the minigames' folder of sounds; null is silence.
void playSound(const char* file);

// -- the chosen creature

inline constexpr int kWalking = 0, kStanding = 3; // the creature's sequences

struct Creature {
    Weak<Node> holder;      // runs the actions, as a new sequence stops those of the body
    Weak<ProductBody> body; // null without a rig

    void play(int sequence) const;
};

struct CreatureLook {
    bool facesRight = true;
    bool hasShadow = true;
    int age = 4;
    int sequence = kStanding;
};

Creature addCreature(Node& parent, const Place& place, const CreatureLook& look = {});

// -- bodies

// Runs the physics while the field is shown, `stepsPerFrame` / 2 times as fast as the clock. Gravity suits
// the field's scale.
void startWorld(Node& field, int stepsPerFrame = 12);

struct Box {
    Vec2 center;
    Size size;
    float rotation = 0;
};

using Polygon = std::vector<Vec2>;

// Unseen things that stand still unless their node is moved, and from which nothing bounces.
Weak<Node> addWall(Node& parent, const Box& box);
Weak<Node> addWall(Node& parent, const Polygon& corners);
// Makes the picture itself a wall, which is narrower and lower than the picture by `inset`.
void makeWall(Sprite& picture, Size inset = {});
void makeWall(Node& node, const std::shared_ptr<Body>& shape);

// Round things that fall.
struct Balls {
    Picture picture;
    float scale;
    float rim; // of the picture, outside the body
    Material material{.density = 0.03f, .restitution = 0, .friction = 0};
    int z = 2;
};

// All at one point, from which they push each other apart.
std::vector<Weak<Sprite>> addBalls(Node& parent, const Balls& kind, Vec2 at, int count = 1);
// A block that falls.
Weak<Sprite> addStone(Node& parent, const Picture& picture, const Place& place);

struct Pin {
    Weak<Sprite> picture;
    Weak<Node> blocker; // null when the picture carries the body

    // Slides the pin out with its blocker and lets it fade. The pin is not removed: it can be pulled again.
    void pull(Vec2 way, float seconds) const;
};

} // namespace PuzzleParts
