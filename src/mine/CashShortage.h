#pragma once

// What the player gets when something costs more cash than he has: a way to more, where the mine earns, else
// an alert. Never silence.
void showCashShortage();
