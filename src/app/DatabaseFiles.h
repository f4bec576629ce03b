#pragma once

#include <memory>
#include <string>

class Database;

// Puts the game's three databases into the writable folder and opens them. What does not open is null, with
// one log line that names the file.
namespace DatabaseFiles {

// The player's own database, copied from the template at the first start. A file that is no save, or is
// damaged, is set aside and replaced; if the player can do without the damaged tables, only they are
// replaced. A save that can only be read is played, but nothing is saved. A save that can't be read or used
// just now is left alone, and the game plays on the template in memory.
std::shared_ptr<Database> openSave();

// Both functions open a read-only copy that is renewed from the assets at each start. If it can't be renewed,
// they open the last start's copy, or else the asset itself.
std::shared_ptr<Database> openContent(const std::string& variant);
std::shared_ptr<Database> openRigs();

} // namespace DatabaseFiles
