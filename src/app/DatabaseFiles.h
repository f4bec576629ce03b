#pragma once

#include <memory>
#include <string>

class Database;

// Puts the game's three databases into the writable folder and opens them. A database that can't be opened
// is null, and a log line names its file.
namespace DatabaseFiles {

// The player's own database, copied from the template at the first start. A file that is no save, or is
// damaged, is set aside and replaced; if the player can do without the damaged tables, only they are
// replaced. If the file can be read but not written, the game runs with this save, but saves nothing. A save
// that can't be read or used now is left alone, and the game runs with the template, without saving.
std::shared_ptr<Database> openSave();

// `openContent` and `openRigs` open read-only copies, which are renewed from the assets at each start. If a
// copy can't be renewed, they open the old one, or else the asset itself.
std::shared_ptr<Database> openContent(const std::string& variant);
std::shared_ptr<Database> openRigs();

} // namespace DatabaseFiles
