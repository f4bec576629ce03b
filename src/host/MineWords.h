#pragma once

// Short cuts for scripts and tests: the calls that builder, market and upgrade window make, without the walk
// and the taps. They cost what they cost a player. Shafts count from 1; one that is not there gets a log
// line.
namespace MineWords {

// Starts the instalments.
void open(int shaft);
// The creature of the lowest level that the player does not own yet.
void buy(int shaft);
void level(int shaft);

// The two screens to which no button leads. They need the main screen, and get a log line without it.
void wheel(int opener);
void walk();

} // namespace MineWords
