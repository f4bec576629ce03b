#pragma once

// What the player gets when something costs more cash than he has: an offer of more, if the mine earns and
// the remote setting names one, otherwise an alert. Never silence.
void showCashShortage();
