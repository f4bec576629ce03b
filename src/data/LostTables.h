#pragma once

#include <memory>

class Database;

// Tables of the save that are damaged, and that the player can do without. Such a table is kept under another
// name, since SQLite can't drop it, and a new one takes its place.
namespace LostTables {

bool isAnyDamaged(const std::shared_ptr<Database>& save);
// Before anything reads them.
void renew(const std::shared_ptr<Database>& save);
// Once the lists are loaded: what a new table would have the game pay again counts as paid.
void settle();

} // namespace LostTables
