#pragma once

// Imports an old save, written before the game had a mine, into the current one. The game calls neither
// function, and never renames an old save to "scores-old.sqlite".

// Notes in the application whether "scores.sqlite" has the old tables.
void setOldUserUpdate();
// If `setOldUserUpdate` has found the old tables, takes over wallet, decor, farms, habitats, creatures and
// the player's level from "scores-old.sqlite", which stays open and unchanged.
void updateOldDataToNewDatabase();
