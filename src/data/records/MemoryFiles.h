#pragma once

// SQLite's way to a database that can't be written. It needs to, even to read one whose last changes still
// lie in a journal beside it. Here each file is read whole when it is opened, and changes in memory only.
namespace MemoryFiles {

// For sqlite3_open_v2. Such a connection has to lock its file for itself.
const char* vfs();

} // namespace MemoryFiles
