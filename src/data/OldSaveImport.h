#pragma once

// Imports a save from before the game had a mine into the current save. The start-up calls neither step, and
// nothing moves such a save to where the second step reads it.

// Notes in the application whether "scores.sqlite" has the old tables.
void setOldUserUpdate();
// If `setOldUserUpdate` has found the old tables, takes over wallet, decor, farms, habitats, creatures and
// the player's level from "scores-old.sqlite", which stays open and unchanged.
void updateOldDataToNewDatabase();
