#pragma once

#include <memory>

class Database;

// Tables of the save that are damaged, and that the player can do without. Such a table is kept under another
// name, since SQLite can't drop it, and a new one takes its place.
namespace LostTables {

bool isAnyDamaged(const std::shared_ptr<Database>& save);
// Puts new tables in place. To be called before anything reads the tables.
void renew(const std::shared_ptr<Database>& save);
// To be called once the lists are loaded: marks as paid what the game would pay again because a table is new.
void settle();

} // namespace LostTables
