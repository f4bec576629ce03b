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

// A battle can't be left, so it must not get stuck on a figure that lacks the sequence just started: after
// this long the figure reports an end anyway. A later call, or `stopWaiting`, cancels the earlier one.
void endAtLatest(FighterAnimation& figure, float seconds);
void stopWaiting(FighterAnimation& figure);

} // namespace Effects
