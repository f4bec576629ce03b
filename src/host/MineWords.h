#pragma once

// Short cuts for scripts and tests: the calls that builder, market and upgrade window make, without the walk
// and the taps. The player pays the usual prices. Shafts count from 1; for one that is not there, a log line
// is written.
namespace MineWords {

// Acts as if the builder had stopped on the shaft's circle: if the shaft is on offer, the payment begins.
void open(int shaft);
// Buys the first creature that the player does not own yet.
void buy(int shaft);
void level(int shaft);

// Each opens a screen to which no button leads, or writes a log line if the main screen is not shown.
void wheel(int opener);
void walk();

} // namespace MineWords
