#include "engine/system/Files.h"

#include "engine/system/Log.h"

#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <pugixml.hpp>
#include <sys/stat.h>
#include <unistd.h>

namespace {

struct Folders {
    std::mutex lock;
    std::string writable = "./";
    std::string assets = "./";
};

// Never destroyed: a worker may still read files while the process ends.
Folders& folders() {
    static auto& shared = *new Folders;
    return shared;
}

// Made absolute: a path that begins with a relative folder would be looked up as an asset.
std::string asFolder(const std::string& name) {
    std::error_code ignored;
    const std::string path = std::filesystem::absolute(name.empty() ? "." : name, ignored);
    if (!Files::createFolder(path))
        Log::line("Can't make the folder " + path);
    return path.ends_with('/') ? path : path + "/";
}

bool isFile(const std::string& path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

template <class Content> std::optional<Content> read(const std::string& path) {
    Content content;
    std::string found = Files::find(path);
    std::FILE* file = found.empty() ? nullptr : std::fopen(found.c_str(), "rb");
    if (!file)
        return {};
    struct stat status;
    const bool hasSize = fstat(fileno(file), &status) == 0;
    if (hasSize)
        content.resize(static_cast<std::size_t>(status.st_size));
    content.resize(std::fread(content.data(), 1, content.size(), file));
    const bool isWhole = hasSize && !std::ferror(file);
    std::fclose(file);
    return isWhole ? std::optional(std::move(content)) : std::nullopt;
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR)
            continue;
        if (written <= 0)
            return false;
        content.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

Value plistValue(const pugi::xml_node& node) {
    std::string_view kind = node.name();
    if (kind == "dict") {
        ValueMap map;
        for (auto key = node.child("key"); key; key = key.next_sibling("key"))
            map[key.child_value()] = plistValue(key.next_sibling());
        return map;
    }
    if (kind == "array") {
        ValueList list;
        for (auto entry : node.children())
            if (entry.type() == pugi::node_element)
                list.push_back(plistValue(entry));
        return list;
    }
    if (kind == "integer")
        return Value(node.child_value()).asInt();
    if (kind == "real")
        return Value(node.child_value()).asDouble();
    if (kind == "true" || kind == "false")
        return kind == "true";
    return node.child_value();
}

} // namespace

namespace Files {

std::string writableFolder() {
    std::lock_guard guard(folders().lock);
    return folders().writable;
}

std::string assetFolder() {
    std::lock_guard guard(folders().lock);
    return folders().assets;
}

void setWritableFolder(const std::string& path) {
    std::string folder = asFolder(path);
    std::lock_guard guard(folders().lock);
    folders().writable = folder;
}

void setAssetFolder(const std::string& path) {
    std::string folder = asFolder(path);
    std::lock_guard guard(folders().lock);
    folders().assets = folder;
}

std::string find(const std::string& path) {
    if (path.empty())
        return {};
    if (path.front() == '/')
        return isFile(path) ? path : std::string();
    for (const std::string& folder : {assetFolder(), writableFolder()})
        if (isFile(folder + path))
            return std::filesystem::absolute(folder + path).lexically_normal();
    return {};
}

bool exists(const std::string& path) {
    return !find(path).empty();
}

bool isMissing(const std::string& absolutePath) {
    struct stat status;
    return stat(absolutePath.c_str(), &status) != 0 && errno == ENOENT;
}

std::string readText(const std::string& path) {
    return tryReadText(path).value_or("");
}

std::optional<std::string> tryReadText(const std::string& path) {
    return read<std::string>(path);
}

std::vector<unsigned char> readBytes(const std::string& path) {
    return read<std::vector<unsigned char>>(path).value_or(std::vector<unsigned char>());
}

bool write(const std::string& absolutePath, std::string_view content) {
    // One writer at a time: a file has a single temporary name, so that killed runs don't leave many
    // temporary files.
    static auto& lock = *new std::mutex;
    std::lock_guard guard(lock);
    std::string fresh = absolutePath + ".new";
    int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0)
        return false;
    // Everything reaches the disk before the file gets its name.
    bool whole = writeAll(file, content) && fsync(file) == 0;
    whole = close(file) == 0 && whole;
    if (!whole || std::rename(fresh.c_str(), absolutePath.c_str()) != 0) {
        unlink(fresh.c_str());
        return false;
    }
    // The name reaches the disk with the folder: until then a power cut brings the old file back.
    const int folder = open(std::filesystem::path(absolutePath).parent_path().c_str(), O_RDONLY | O_CLOEXEC);
    if (folder >= 0) {
        fsync(folder);
        close(folder);
    }
    return true;
}

bool append(const std::string& absolutePath, std::string_view content) {
    const int file = open(absolutePath.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
    if (file < 0)
        return false;
    const bool isWhole = writeAll(file, content);
    return close(file) == 0 && isWhole;
}

bool copy(const std::string& from, const std::string& absoluteTo) {
    // A file that can't be read to its end must not pass for a short one.
    const std::string content = readText(from);
    std::error_code error;
    return std::filesystem::file_size(find(from), error) == content.size() && write(absoluteTo, content);
}

bool createFolder(const std::string& absolutePath) {
    std::error_code error;
    std::filesystem::create_directories(absolutePath, error);
    return std::filesystem::is_directory(absolutePath, error);
}

ValueMap readPlist(const std::string& path) {
    std::string text = readText(path);
    pugi::xml_document document;
    // Keeps texts that consist of blanks only: separators, for instance.
    auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    auto root = document.child("plist").child("dict");
    if (!result || !root) {
        Log::once("Missing or broken plist: " + path);
        return {};
    }
    return plistValue(root).asMap();
}

} // namespace Files
