#pragma once

// Creates what the save does not have yet: the tables that came with later versions, and the mine's wallet
// with its first cash. What is there stays as it is. Tables that are still missing are logged.
void executeUpdateSql();
// Calls `executeUpdateSql`, then fills the application's lists of creatures and of the mine from the save.
void loadScoresFromDB();
