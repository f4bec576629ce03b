#pragma once

// Short cuts for scripts and tests: the calls that builder, market and upgrade window make, without the walk
// and the taps. The player pays the usual prices. Shafts count from 1; for one that is not there, a log line
// is written.
namespace MineWords {

// Starts to pay for the shaft on offer, as when the builder stops at its price.
void open(int shaft);
// Buys the first of the content's creatures that the player does not own yet.
void buy(int shaft);
void level(int shaft);

// Open the two screens to which no button leads, or write a log line if the main screen is not shown.
void wheel(int opener);
void walk();

} // namespace MineWords
