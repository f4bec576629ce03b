#include "app/DatabaseFiles.h"

#include "core/Folders.h"
#include "data/LostTables.h"
#include "data/records/Database.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/tree/Clock.h"

#include <algorithm>
#include <cstdio>
#include <ctime>

namespace {

constexpr char kSave[] = "scores.sqlite"; // its template also holds the rigs
constexpr char kLogEnding[] = "-wal";
constexpr char kCopiesFolder[] = "BinaryDatabase/";

// "scores.sqlite.broken-20240131-235959", with a number behind it if that name is taken.
std::string nameAside(const std::string& path) {
    const std::time_t now = Clock::now();
    std::tm date;
    char text[32];
    std::strftime(text, sizeof text, ".broken-%Y%m%d-%H%M%S", gmtime_r(&now, &date));
    std::string name = path + text;
    for (int i = 2; Files::exists(name) || Files::exists(name + kLogEnding); ++i)
        name = path + text + "-" + std::to_string(i);
    return name;
}

// The log is moved first, and even when its save is missing: SQLite would apply a leftover log to the new
// save.
bool setAside(const std::string& path) {
    const std::string aside = nameAside(path);
    for (const char* ending : {kLogEnding, ""})
        if (!Files::isMissing(path + ending) &&
            std::rename((path + ending).c_str(), (aside + ending).c_str()) != 0) {
            Log::line("The save " + path + " is broken and can't be set aside");
            return false;
        }
    Log::line("The save " + path + " is broken; it is kept as " + aside);
    return true;
}

bool copyAsset(const std::string& name, const std::string& path) {
    const std::string asset = Folders::kReplace + name;
    if (Files::copy(asset, path))
        return true;
    Log::once(Files::exists(asset) ? "Can't write " + path : "Missing database: " + asset);
    return false;
}

std::shared_ptr<Database> openOrReport(const std::string& path, Database::Access access) {
    auto database = Database::open(path, access);
    if (!database)
        Log::line("Can't open " + path);
    return database;
}

std::shared_ptr<Database> openCopy(const std::string& name) {
    const std::string folder = Files::writableFolder() + kCopiesFolder;
    static_cast<void>(Files::createFolder(folder)); // if this fails, `copyAsset` fails too, and logs it
    const bool hasCopy = copyAsset(name, folder + name) || Files::exists(folder + name);
    const std::string path = hasCopy ? folder + name : Files::find(Folders::kReplace + name);
    return path.empty() ? nullptr : openOrReport(path, Database::Access::ReadOnly);
}

// With one of the vital tables damaged, the player would see an empty sky, or zeros, at every start.
bool isPlayable(Database& save) {
    constexpr const char* kVitalTables[] = {"idle_my_item", "idle_resources", "resources", "my_product",
                                            "my_fighter"};
    return save.hasTable("users") && std::ranges::all_of(kVitalTables, [&](const char* table) {
               return !save.hasTable(table) || save.isSound(table);
           });
}

std::shared_ptr<Database> openPlayable(const std::string& path, Database::Failure& failure,
                                       Database::Access access = Database::Access::ReadWrite) {
    auto save = Database::open(path, access, &failure);
    if (!save || isPlayable(*save))
        return save;
    failure = save->hasDiskFailed() ? Database::Failure::Unreadable : Database::Failure::Broken;
    return nullptr;
}

// Opens a save that can be read but not written, for example because the disk is full.
std::shared_ptr<Database> openUnwritable(const std::string& path) {
    Database::Failure failure;
    const auto save = openPlayable(path, failure, Database::Access::Unlocked);
    if (save) {
        Log::line("Can only read " + path + ": nothing of this session will be saved");
        save->stopSaving();
        LostTables::renew(save);
    }
    return save;
}

std::shared_ptr<Database> openSaveFile(const std::string& path) {
    if (!Files::isMissing(path)) {
        // A damaged save, or a damaged table in it, is replaced for good, but only if a second connection
        // finds the damage as well.
        Database::Failure first, second;
        if (auto save = openPlayable(path, first);
            save ? !LostTables::isAnyDamaged(save) : first == Database::Failure::Locked)
            return save;
        if (auto save = openPlayable(path, second); first != Database::Failure::Broken || second != first) {
            if (!save)
                return openUnwritable(path);
            LostTables::renew(save);
            return save;
        }
    }
    if (!(Files::isMissing(path) && Files::isMissing(path + kLogEnding)) && !setAside(path))
        return nullptr;
    return copyAsset(kSave, path) ? Database::open(path, Database::Access::ReadWrite) : nullptr;
}

} // namespace

std::shared_ptr<Database> DatabaseFiles::openSave() {
    const std::string path = Files::writableFolder() + kSave;
    if (auto save = openSaveFile(path))
        return save;
    Log::line("Can't open " + path + ": nothing of this session will be saved");
    const std::string pattern = Files::find(Folders::kReplace + kSave);
    const auto save = pattern.empty() ? nullptr : Database::open(pattern, Database::Access::ReadOnly);
    if (save)
        save->stopSaving();
    return save;
}

std::shared_ptr<Database> DatabaseFiles::openContent(const std::string& variant) {
    return openCopy("scores-" + variant + ".sqlite");
}

std::shared_ptr<Database> DatabaseFiles::openRigs() {
    return openCopy(kSave);
}
