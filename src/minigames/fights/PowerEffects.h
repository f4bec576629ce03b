#pragma once

#include "engine/tree/Action.h"
#include "engine/tree/Geometry.h"
#include "engine/tree/Weak.h"

#include <string>

class Node;
class PowerCreature;
class Sprite;

// What the power fights show around their creatures. A `field` is the node that a game is laid out on.
// Effects remove themselves, and no game waits for one: a missing effect changes no timing.
namespace PowerEffects {

// The titles that play under water have other creatures, another fire and no clouds.
bool isAquatic();

// Centred on `place`. Never null: a piece whose picture is missing is invisible and has `size`, so that a
// fight, which has no button to leave it, can still be played to its end.
Weak<Sprite> addPiece(Node& parent, const std::string& file, Size size, Vec2 place, int z = 0);
// Hidden, over the middle of `area`.
Weak<Sprite> addGlow(Node& area, const std::string& file);
// Without a background it does nothing.
void driftClouds(Node* background, const std::string& file);

// A puff of smoke, with its sound.
void puff(Node& field, const PowerCreature& creature);
// The creature shrinks away in a puff of smoke.
void vanish(Node& field, PowerCreature& creature);
void breatheFire(Node& field, const PowerCreature& creature, float scale, bool isUnderWater = isAquatic());
void raiseDust(Node& field, Vec2 place, float scale, float pace);

// The first half second of the flight after a lost fight: tilted, away from `from` towards `side` and a
// little down.
ActionPtr knockBack(Vec2 from, float side, float degrees);
// The whole flight to the left, down to `home`, where the creature stands upright again. It takes 1.35 s,
// plus the time of the action `falling`, which is run between the knock and the fall.
ActionPtr throwHome(Vec2 from, Vec2 home, ActionPtr falling);

} // namespace PowerEffects
