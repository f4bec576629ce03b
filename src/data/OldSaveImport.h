#pragma once

// Imports a save from before the game had a mine, "scores-old.sqlite", into the current one. The game neither
// makes that file nor calls these functions.

// Notes in the application whether "scores.sqlite" has the old tables.
void setOldUserUpdate();
// If `setOldUserUpdate` has found the old tables, takes over wallet, decor, farms, habitats, creatures and
// the player's level from "scores-old.sqlite", which stays open and unchanged.
void updateOldDataToNewDatabase();
