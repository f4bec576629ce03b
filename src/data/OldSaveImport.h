#pragma once

// Carries a save from the time before the mine over into the current one. The start-up calls neither step,
// and nothing moves such a save to where the second step reads it.

// Notes in the application whether "scores.sqlite" has the old tables.
void setOldUserUpdate();
// If `setOldUserUpdate` has found the old tables, takes over wallet, decor, farms, habitats, creatures and
// the player's level from "scores-old.sqlite", which stays open and unchanged.
void updateOldDataToNewDatabase();
