#pragma once

#include "engine/tree/Weak.h"

#include <memory>

class FighterAnimation;
class OneTimeAnimation;

// The effects of both kinds of battle. Each is playing when it is handed over, and the caller places and adds
// it. A `FighterAnimation` reports its end to its battle, which removes it; a `OneTimeAnimation` removes
// itself.
namespace Effects {

inline constexpr int kHeal = 8322;

// The id of one of the four effects that a plain blow can have.
int drawHit();
// A blow, skill or heal as a glow on its target.
std::shared_ptr<FighterAnimation> createGlow(int effectId);
// A skill in its full colours.
std::shared_ptr<FighterAnimation> createPower(int skillId);
std::shared_ptr<FighterAnimation> createDeathPuff();
std::shared_ptr<OneTimeAnimation> createElimination();
std::shared_ptr<OneTimeAnimation> createAura();

// Lets the figure report the end of its sequence after `seconds` at the latest, so that a battle goes on even
// if the figure lacks the sequence. Only the last call for a figure counts, and `stopWaiting` cancels it.
void endAtLatest(FighterAnimation& figure, float seconds);
void stopWaiting(FighterAnimation& figure);

} // namespace Effects
