#pragma once

#include <functional>

class Node;

// The intros that play on the field of a turn-based battle before its first turn. Each intro removes itself
// and then calls `done`, once, even if its pictures are missing.
namespace BattleIntros {

// Two claws drop in and clash.
void playVersus(Node& field, std::function<void()> done);
// A shadow rises and roars. A remote setting may hide it; the battle waits all the same.
void playBoss(Node& field, std::function<void()> done);

} // namespace BattleIntros
