#pragma once

#include <memory>

class Database;

// Tables of the save that are damaged, and that the player can do without. Such a table is kept under another
// name, since SQLite can't drop it, and a new one takes its place.
namespace LostTables {

bool isAnyDamaged(const std::shared_ptr<Database>& save);
// Replaces the damaged tables by new ones. To be called before anything reads the tables.
void renew(const std::shared_ptr<Database>& save);
// Restores the won battles and the level that they give, where their table is new. Goals and daily tasks that
// could pay a second time count as paid. To be called after the save is loaded.
void settle();

} // namespace LostTables
