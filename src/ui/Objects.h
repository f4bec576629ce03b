#pragma once

#include "engine/tree/Geometry.h"

#include <memory>
#include <string>

class DBFighterInfo;
class DBMyProduct;
class Skeleton;
class Sprite;
struct Touch;

// What many screens ask about creatures, their icons and touches.
namespace Objects {

// The ages of a creature, as `ProductBody` numbers them.
inline constexpr int kYoung = 1, kAdult = 4, kLegendary = 7;

int productLevel(const DBMyProduct& product);
int productAgeLevel(int level, const DBFighterInfo& info);
// "a" for a young creature, "b" for an adult, "c" for a legendary one.
std::string prductAgeSuffix(int level, const DBFighterInfo& info);

// The adult icon; 0 gives the picture for "no creature".
std::string productIcon(int productId);
// The icon for the age of this creature; null gives the picture for "no creature".
std::string productIcon(const DBMyProduct* product);
// The icon of this kind of creature for its age at that level.
std::string productIcon(int level, const DBFighterInfo& info);
// The adult's head from the front.
std::string productFace(int productId);

// Skeleton `id` of a folder of skeletons, such as 7751/7751a.json with its atlas; null when it is missing.
std::shared_ptr<Skeleton> loadSkeleton(const std::string& folder, int id, const std::string& letter = "a");

// Strictly inside the content rectangle; `point` in window units.
bool checkSpriteTouch(const Sprite& sprite, Vec2 point);
// True on a pixel whose four bytes are all above 0. The file must be the one that the sprite shows.
bool detect_alpha(const Sprite& sprite, const Touch& touch, const std::string& file);

// The two largest units: "1d 2h", "2m 5s".
std::string progressBarTimeString(int seconds);

} // namespace Objects
