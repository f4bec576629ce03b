#pragma once

#include "engine/system/Value.h"

#include <optional>
#include <string>
#include <vector>

// Files of the app and of the player. A relative path is looked up among the app's assets first, then in the
// writable folder; an absolute one is taken as it stands. Paths are case-sensitive. Safe from any thread.
namespace Files {

// Folder names end with "/". Setting a folder creates it.
std::string writableFolder();
std::string assetFolder();
void setWritableFolder(const std::string& path);
void setAssetFolder(const std::string& path);

// The absolute path behind `path`, or an empty text when there is no such file.
std::string find(const std::string& path);
bool exists(const std::string& path);
// False also when the disk can't tell, so that nobody writes over a file that is there.
bool isMissing(const std::string& absolutePath);

// The whole file; empty when it is missing or can't be read.
std::string readText(const std::string& path);
std::vector<unsigned char> readBytes(const std::string& path);
// None when the file is missing or can't be read to its end.
std::optional<std::string> tryReadText(const std::string& path);

// Writes the whole file or leaves the old one as it was. False when the disk refuses.
[[nodiscard]] bool write(const std::string& absolutePath, std::string_view content);
// Adds to an existing file without waiting for the disk, so a power cut can still undo it. When the disk
// refuses or the process ends during the call, a part may have been added.
[[nodiscard]] bool append(const std::string& absolutePath, std::string_view content);
// Copies under a temporary name and renames, so that a half copy never takes the place of a good file.
[[nodiscard]] bool copy(const std::string& from, const std::string& absoluteTo);
// An existing folder is fine; missing parents are made.
[[nodiscard]] bool createFolder(const std::string& absolutePath);

// An XML plist as a map; empty, with one log line, when it is missing or broken.
ValueMap readPlist(const std::string& path);

} // namespace Files
