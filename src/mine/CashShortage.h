#pragma once

// What the player gets when something costs more cash than he has: a way to more, where the mine earns,
// otherwise an alert. Never silence.
void showCashShortage();
