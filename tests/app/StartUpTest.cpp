/*
 * Starts whole games on good, broken, damaged, locked, unreadable or missing files and checks that
 * the player can go on and that no progress is lost or paid twice. A typical test plays one game
 * in a folder, closes it, harms a file and starts again there. BadDisk and ReadOnlyDisk do harm
 * from below by replacing SQLite's system calls, while damage writes into the save itself. Since
 * two games can't share a save, blocks end the first before the second begins. Amounts such as 777
 * gems tell the old save from a new one, which has 24.
 */
#include "app/GameNode.h"
#include "data/DailyTaskData.h"
#include "data/Goal.h"
#include "data/IdleItemData.h"
#include "data/MapData.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBUserInfo.h"
#include "data/records/Database.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "support/WholeGame.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <sqlite3.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

int gems() {
    return Resources::sharedManager()->amountOfResource(Resources::kGems);
}

// The contents of the folder's files whose names begin with `start`, in the order of the names.
std::vector<std::string> contentsOf(const std::string& folder, const std::string& start) {
    // The map sorts by path, which directory_iterator does not do.
    std::map<std::string, std::string> files;
    for (const auto& file : fs::directory_iterator(folder))
        if (file.path().filename().string().starts_with(start))
            files[file.path()] = Files::readText(file.path());
    std::vector<std::string> contents;
    for (const auto& [name, content] : files)
        contents.push_back(content);
    return contents;
}

// Starts the game on the title's assets without their databases.
void startWithoutDatabases(WholeGame& game, const TemporaryFolder& assets) {
    // Replace is made as a real folder and filled on its own turn; a link to the whole of it would
    // bring its databases back. For the empty name, create_directory finds the folder there and
    // does nothing.
    for (const std::string folder : {"", "Replace/"}) {
        fs::create_directory(assets.path + folder);
        for (const fs::path& entry : fs::directory_iterator(Files::assetFolder() + folder))
            if (entry.extension() != ".sqlite" && entry.filename() != "Replace")
                fs::create_symlink(entry, assets.path + folder + entry.filename().string());
    }
    // The folder must be switched before the launch, so the game has to be made with skipsLoading
    // = false.
    Files::setAssetFolder(assets.path);
    game.launch();
    game.app.initializeOthers();
    game.run(0.5f);
}

// The progress that a new save lacks, and the numbers of rows that the game adds for a new player.
constexpr char kProgress[] =
    "SELECT (SELECT amount FROM resources WHERE resid=3), (SELECT count(*) FROM users),"
    " sum(task_complete), count(*) FROM active_daily_task";

// Leaves in the folder a save that differs from a new one, and returns its progress.
std::string playIn(const TemporaryFolder& folder) {
    WholeGame game({.saveSql = "UPDATE resources SET amount=777 WHERE resid=3", .folder = folder.path});
    // Done after the start, as the game only then has rows for the daily tasks. The game closes on
    // return, which leaves the folder free for the next one.
    game.app.saveDatabase->attempt("UPDATE active_daily_task SET task_complete=1");
    return game.saved(kProgress);
}

// A null call gives SQLite its own function back. The change holds for the whole process, hence
// the destructors below that undo it.
void setSystemCall(const char* name, sqlite3_syscall_ptr call) {
    sqlite3_vfs* const system = sqlite3_vfs_find(nullptr);
    system->xSetSystemCall(system, name, call);
}

// While this object lives, SQLite's reads of the byte at `place` of `file` go wrong, once or always.
class BadDisk {
public:
    enum Fault { FailsOnce, FailsAlways, GarblesOnce };

    // `current` is set before the call is replaced, because `read` is a plain function and finds
    // its object only there. So just one BadDisk may live at a time.
    BadDisk(const std::string& file, off_t place, Fault fault) : file(file), place(place), fault(fault) {
        current = this;
        setSystemCall("pread64", reinterpret_cast<sqlite3_syscall_ptr>(read));
    }
    ~BadDisk() { setSystemCall("pread64", nullptr); }

    // Lets a test prove that the bad read really took place.
    bool hasStruck = false;

private:
    // Reads normally unless the range covers `place` and the descriptor belongs to `file`. The
    // order of the conditions matters: exchange comes last, so hasStruck is set only by a read
    // that hits. With FailsOnce the first hit finds false and fails, the second finds true and
    // reads normally.
    static ssize_t read(int from, void* to, std::size_t size, off_t start) {
        BadDisk& disk = *current;
        std::error_code notThere;
        if (disk.place < start || disk.place >= start + static_cast<off_t>(size) ||
            !fs::equivalent("/proc/self/fd/" + std::to_string(from), disk.file, notThere) ||
            (std::exchange(disk.hasStruck, true) && disk.fault != FailsAlways))
            return pread(from, to, size, start);
        std::fill_n(static_cast<char*>(to), size, 'x');
        errno = EIO;
        // GarblesOnce reports full success with wrong bytes, so SQLite can notice only by the
        // content. The other faults return -1 with EIO.
        return disk.fault == GarblesOnce ? static_cast<ssize_t>(size) : -1;
    }

    static inline BadDisk* current;
    const std::string file;
    const off_t place;
    const Fault fault;
};

// While this object lives, SQLite can neither write nor make files. Permissions alone would not stop root.
struct ReadOnlyDisk {
    ReadOnlyDisk() { setSystemCall("open", reinterpret_cast<sqlite3_syscall_ptr>(open)); }
    ~ReadOnlyDisk() { setSystemCall("open", nullptr); }

    static int open(const char* path, int flags, int mode) {
        // The mask is needed because O_RDONLY is 0 and can't be tested as a bit. O_RDWR | O_CREAT
        // leaves O_RDWR and is refused.
        if ((flags & O_ACCMODE) == O_RDONLY)
            return ::open(path, flags, mode);
        errno = EACCES;
        return -1;
    }
};

// Where the table's first page begins in its file.
off_t placeOf(const std::string& table, const std::string& file) {
    // Pages count from 1: root page 3 with pages of 4096 bytes begins at 8192. sqlite_master has
    // no row for itself and so gives 0, which is right, as it lies on the first page.
    Query query(Database::open(file, Database::Access::ReadOnly),
                "SELECT (rootpage - 1) * page_size FROM sqlite_master, pragma_page_size WHERE name=?");
    return query.bind(table).next() ? query.intAt(0) : 0;
}

// Spoils the table's first page, and returns all that the file then holds.
std::string damage(const std::string& table, const std::string& path) {
    // The first 8 bytes of a page tell SQLite its kind and layout; without them the table can't be
    // read. No game may have the save open, since a newer copy of the page in the log would hide
    // the damage.
    constexpr std::size_t kHeader = 8;
    std::string save = Files::readText(path);
    save.replace(placeOf(table, path), kHeader, kHeader, 'x');
    EXPECT_TRUE(Files::write(path, save));
    return save;
}

} // namespace

TEST(StartUp, MakesANewPlayerOnceAndFindsThemAgain) {
    const TemporaryFolder folder;
    {
        // The first start makes the player. Its 777 gems differ from a new save's 24, so a second
        // creation would show.
        WholeGame game({.saveSql = "UPDATE resources SET amount=777 WHERE resid=3",
                        .settings = {{"userDomainIdKey", "3"}},
                        .folder = folder.path});
        EXPECT_TRUE(game.app.gameNode && game.app.hud);
        EXPECT_EQ(game.saved("SELECT amount FROM idle_resources WHERE resid=1001"), "20010");
        EXPECT_EQ(std::ranges::count(Audio::recorded(), "music " + GameApplication::getBackSound()), 1);
    }
    WholeGame game({.folder = folder.path});
    EXPECT_EQ(gems(), 777);
    EXPECT_EQ(game.saved("SELECT UDID, level FROM users"), "deviceUDID,1");
    EXPECT_EQ(game.saved("SELECT name FROM screens"), "Village 1");
    EXPECT_EQ(game.saved("SELECT idle_game_id FROM idle_my_game"), "1");
    EXPECT_EQ(game.saved("SELECT count(*) FROM idle_my_item"), std::to_string(game.app.idleItemList.size()));
    // The second start counts on from the first one's settings.
    EXPECT_EQ(Settings::getInt("numberOfSessionPlayed"), 2);
    EXPECT_EQ(Settings::getInt("userDomainIdKey"), 3) << "the content's variant stays";
    EXPECT_EQ(Settings::getFloat("lastDBUpdateVersion"), game.app.appVersion);
}

TEST(StartUp, SetsABrokenSaveAsideWithItsLogAndKeepsEarlierOnes) {
    const TemporaryFolder folder;
    const std::string save = folder.path + "scores.sqlite", junk(5000, 'x');
    // Both rounds fall on the same day of the test's clock, so the second save set aside must not
    // replace the first.
    for (const char* log : {"first log", "second log"}) {
        ASSERT_TRUE(Files::write(save, junk) && Files::write(save + "-wal", log));
        WholeGame game({.folder = folder.path});
        // 24 gems show that the game went on with a new save.
        EXPECT_EQ(game.saved("SELECT amount FROM resources WHERE resid=3"), "24");
    }
    auto kept = contentsOf(folder.path, "scores.sqlite.broken-20231114");
    // Sorted by content, as the names don't matter here: the logs come before the junk because f
    // and s come before x.
    std::ranges::sort(kept);
    EXPECT_EQ(kept, (std::vector<std::string>{"first log", "second log", junk, junk}));
}

TEST(StartUp, ADamagedPageNeverCostsTheCreaturesAlone) {
    constexpr char kCreature[] =
        "INSERT INTO my_product (productid, screenid, my_level) VALUES (2317, 1, 1);"
        "INSERT INTO my_fighter (my_productid, productid, ownership) VALUES (1, 2317, 1)";
    // Damage to the mine's items or to the fighters sets the whole save aside, while the table of
    // screens is replaced and the creature stays.
    for (const auto& [table, isSetAside] :
         {std::pair{"idle_my_item", true}, {"my_fighter", true}, {"screens", false}}) {
        SCOPED_TRACE(table);
        const TemporaryFolder folder;
        const std::string path = folder.path + "scores.sqlite";
        { WholeGame first({.saveSql = kCreature, .folder = folder.path}); }
        // Kept to compare: the file set aside must hold the very bytes that were damaged.
        const std::string save = damage(table, path);
        WholeGame game({.folder = folder.path});
        EXPECT_FALSE(game.app.idleItemList.empty());
        EXPECT_EQ(game.app.activeProductList.size(), isSetAside ? 0u : 1u);
        // Whichever way it went, the save must accept new creatures.
        EXPECT_TRUE(ProductData::createProductInDatabase(2317, false, 1, "", false, ""));
        // The flag serves as a count: one copy of `save` if it was set aside, an empty list if
        // not.
        EXPECT_EQ(contentsOf(folder.path, "scores.sqlite.broken"), std::vector(isSetAside, save));
    }
}

TEST(StartUp, ADamagedTableBeginsAnewPaysNothingTwiceAndKeepsWhatFollows) {
    // The first game wins 12 battles and 3 of the second campaign, opens 3 shafts and takes its
    // pay. Then come three starts, the first two of them on freshly damaged tables. What was paid
    // must not be paid again, and what is played after the damage must count.
    constexpr int kWon = 12, kWonOfWar = 3, kShafts = 3, kGemsForShaft = 10;
    const std::vector<std::string> cases[] = {{"users", "my_map", "my_goal", "active_daily"},
                                              {"my_battle", "active_daily_task"}};
    for (const auto& tables : cases) {
        SCOPED_TRACE(tables.front());
        const TemporaryFolder folder;
        int held = 0;
        {
            // The progress is in the items and the settings too, not just in the tables that will
            // be damaged, so it can be found again from there.
            WholeGame game({.saveSql = "UPDATE idle_my_item SET item_my_level=30 WHERE idle_item_id<=" +
                                       std::to_string(3000 + kShafts),
                            .settings = {{"battleIdKey", std::to_string(kWon)},
                                         {"valorFrontBattleIdKey", std::to_string(kWonOfWar)}},
                            .folder = folder.path,
                            .hasOpenGoals = true});
            MapData::setCompleteMapDataToBattle(kWon);
            MapData::countAsWon(MapData::kSecondCampaign, kWonOfWar);
            DailyTaskData::restoreDailyTaskData();
            for (const auto& task : DailyTaskData::getDailyTaskDataForDay(1)) {
                DailyTaskData::currentDailyTaskComplete(task->taskInfo->taskType, true);
                EXPECT_TRUE(DailyTaskData::collectTask(*task));
            }
            EXPECT_TRUE(DailyTaskData::collectDay(*DailyTaskData::getDailyData(1)));
            Goal::sharedManager()->findGoal();
            // From here on `held` is what the player should have; only the new shaft of each start
            // adds to it.
            held = gems();
        }
        for (int start = 0; start < 3; ++start) {
            if (start < 2) // the last start must find what was played since the damage
                for (const std::string& table : tables)
                    damage(table, folder.path + "scores.sqlite");
            WholeGame game({.folder = folder.path, .hasOpenGoals = true});
            DailyTaskData::restoreDailyTaskData();
            // The first day was collected before the damage, so it must not pay again, and the
            // second day must be the open one.
            EXPECT_FALSE(DailyTaskData::collectDay(*DailyTaskData::getDailyData(1)));
            EXPECT_EQ(DailyTaskData::getDailyData(2)->myDaily->status, 1);
            Goal::sharedManager()->findGoal();
            EXPECT_EQ(gems(), held);
            // Each start wins one more battle, so the three find 12, 13 and 14 won and levels 13,
            // 14 and 15.
            const int won = kWon + start;
            EXPECT_EQ(game.app.userInfo->level, won + 1);
            // No start plays the second campaign, so its next battle stays 2004.
            EXPECT_EQ(MapData::getMapDataForCampaign2(true)->battleId, 2001 + kWonOfWar);
            const auto battle = MapData::getCurrentMapData(true);
            ASSERT_EQ(battle->battleId, won + 1);

            MapData::writeWin(battle->mapId, battle->battleId);
            // The next start has one more win and expects this very level.
            game.app.userInfo->updateLevel(won + 2);
            // Shafts 3004, 3005 and 3006, a new one for each start, so that its goal is still
            // open.
            const int shaft = 3001 + kShafts + start;
            IdleItemData::getIdleItemForItem(shaft)->setLevel(1);
            Goal::sharedManager()->checkGoalCompletion(Goal::ShaftUnlocked, std::to_string(shaft), 1, true,
                                                       false);
            // The addition in the check is evaluated once and carries the new sum over to the next
            // start.
            EXPECT_EQ(gems(), held += kGemsForShaft) << "a goal that is still open pays";
        }
    }
}

TEST(StartUp, ASaveThatIsNotReadRightCostsAtMostThatRun) {
    const std::pair<const char*, BadDisk::Fault> cases[] = {
        {"sqlite_master", BadDisk::FailsAlways},
        {"idle_my_item", BadDisk::FailsAlways},
        {"idle_my_item", BadDisk::GarblesOnce},
        {"users", BadDisk::FailsOnce},
        {"users", BadDisk::FailsAlways},
        {"active_daily_task", BadDisk::FailsOnce},
        {"active_daily_task", BadDisk::GarblesOnce},
    };
    for (const auto& [table, fault] : cases) {
        SCOPED_TRACE(table + (" " + std::to_string(fault)));
        const TemporaryFolder folder;
        const std::string save = folder.path + "scores.sqlite", progress = playIn(folder);
        {
            // SQLite reads the file's first 100 bytes by themselves when it opens the file. Byte
            // 100 lies just behind them, so for sqlite_master the fault hits the page and not that
            // first read. For a table at 8192 it is byte 8292 of the same page.
            constexpr int kBehindHeader = 100;
            // Declared before the game and so outlives it: closing the game happens on the bad
            // disk too.
            const BadDisk disk(save, placeOf(table, save) + kBehindHeader, fault);
            WholeGame game({.folder = folder.path});
            EXPECT_TRUE(disk.hasStruck && game.app.gameNode);
        }
        // With the disk sound again, the next start must find the progress as it was: 777 gems,
        // one user and the completed tasks.
        EXPECT_EQ(WholeGame({.folder = folder.path}).saved(kProgress), progress);
    }
}

TEST(StartUp, NothingIsSavedOnceContentCouldNotBeRead) {
    WholeGame game;
    const std::string content = Files::writableFolder() + "BinaryDatabase/scores-A.sqlite";
    // Drops the pages that SQLite keeps in memory. Otherwise the query might be answered without a
    // read and the fault would not strike.
    game.app.contentDatabase->attempt("PRAGMA shrink_memory");
    const BadDisk disk(content, placeOf("levels", content), BadDisk::FailsOnce);
    EXPECT_FALSE(Query(game.app.contentDatabase, "SELECT * FROM levels").next());
    Resources::sharedManager()->addResource(Resources::kGems, 5, true);
    // The failed read was of the content, yet it is the save that must stay untouched: the five
    // gems are not in it.
    EXPECT_EQ(game.saved("SELECT amount FROM resources WHERE resid=3"), "24");
}

TEST(StartUp, PlaysTheSaveButSavesNothingWhileTheSettingsCannotBeRead) {
    const TemporaryFolder folder;
    const std::string settings = folder.path + "settings.txt", progress = playIn(folder);
    fs::remove(settings);
    // The link points to itself, so opening it fails with an error other than "no such file". The
    // game must not take that for a first start.
    fs::create_symlink(settings, settings); // neither missing nor readable
    WholeGame game({.folder = folder.path});
    Resources::sharedManager()->addResource(Resources::kGems, -20, true);
    game.enterBackground();
    // In memory the game goes on, 777 less 20, while the save keeps its progress.
    EXPECT_EQ(gems(), 757);
    EXPECT_EQ(game.saved(kProgress), progress);
    // Nor may the settings be replaced by a new file.
    EXPECT_TRUE(fs::is_symlink(settings));
}

TEST(StartUp, PlaysASaveThatCanOnlyBeReadWithItsLogAndSavesNothing) {
    const TemporaryFolder folder, restored;
    playIn(folder);
    // Stays open while the files are copied: closing the last connection would move the log into
    // the save and remove it.
    const auto save = Database::open(folder.path + "scores.sqlite", Database::Access::ReadWrite);
    save->attempt("UPDATE resources SET amount=778 WHERE resid=3"); // in the log only
    for (const char* file : {"scores.sqlite", "scores.sqlite-wal"})
        fs::copy(folder.path + file, restored.path + file);
    const auto before = contentsOf(restored.path, "scores.sqlite");

    // Set up after the copy and before the game, so it covers the game's whole life, its end
    // included.
    const ReadOnlyDisk disk;
    WholeGame game({.folder = restored.path});
    // 777 would mean that the log was not read.
    EXPECT_EQ(gems(), 778);
    Resources::sharedManager()->addResource(Resources::kGems, -20, true);
    game.enterBackground();
    EXPECT_EQ(gems(), 758);
    // Compares all files whose names begin with scores.sqlite, so a new file beside the save would
    // fail as well.
    EXPECT_EQ(contentsOf(restored.path, "scores.sqlite"), before);
}

TEST(StartUp, AShaftThatAnUpdateBringsTakesItsPlaceAndIsOnOffer) {
    // Removing the row makes the save look like one from before shaft 3020 existed; the shafts
    // around it are open.
    WholeGame game({.saveSql = "DELETE FROM idle_my_item WHERE idle_item_id=3020;"
                               "UPDATE idle_my_item SET item_my_level=1"});
    EXPECT_EQ(game.app.idleItemList.at(21)->myItem->idleItemId, 3020);
    // Level 0 and not -1: the shaft can be bought at once, since those before it are open.
    EXPECT_EQ(game.saved("SELECT item_my_level FROM idle_my_item WHERE idle_item_id=3020"), "0");
}

TEST(StartUp, PlaysOnDefaultsBesideALockedSaveAndLeavesItAlone) {
    const TemporaryFolder folder;
    { WholeGame first({.saveSql = "UPDATE resources SET amount=777 WHERE resid=3", .folder = folder.path}); }
    auto other = Database::open(folder.path + "scores.sqlite", Database::Access::ReadWrite);
    // In this locking mode the lock taken by the first transaction is not released by its COMMIT.
    // It lasts until the connection closes.
    ASSERT_TRUE(other->attempt("PRAGMA locking_mode=EXCLUSIVE; BEGIN EXCLUSIVE; COMMIT"));

    WholeGame game({.settings = {{"lastDBUpdateVersion", "13.4"}}, .folder = folder.path});
    game.run(6);
    EXPECT_TRUE(game.app.gameNode);
    EXPECT_FALSE(game.app.idleItemList.empty());
    // The default amount, as the 777 can't be read.
    EXPECT_EQ(gems(), 24);
    Resources::sharedManager()->addResource(Resources::kGems, 5, true);
    Settings::flush();
    Settings::reload();
    // The version must stay old, or the real save would miss its migration once it can be opened
    // again.
    EXPECT_EQ(Settings::getFloat("lastDBUpdateVersion"), 13.4f);
    // Gives the lock back, so that the save can be looked at.
    other.reset();
    EXPECT_EQ(game.saved("SELECT amount FROM resources WHERE resid=3"), "777");
}

TEST(StartUp, ReachesTheMainSceneWithoutAnyDatabaseAndMakesNoEmptySave) {
    const TemporaryFolder assets;
    // The launch is left to startWithoutDatabases, which first takes the databases out of the
    // assets.
    WholeGame game({.skipsLoading = false});
    startWithoutDatabases(game, assets);
    game.run(6);
    EXPECT_TRUE(game.app.gameNode);
    // An empty save left here would pass for the player's own at the next start.
    EXPECT_FALSE(Files::exists(Files::writableFolder() + "scores.sqlite"));
}

TEST(StartUp, UsesTheLastCopyOfMissingContent) {
    const TemporaryFolder folder, assets;
    { WholeGame first({.folder = folder.path}); }
    // The first start left its copies of the content in this folder, and they are all that this
    // one can find.
    WholeGame game({.folder = folder.path, .skipsLoading = false});
    startWithoutDatabases(game, assets);
    EXPECT_TRUE(game.app.contentDatabase && game.app.jointsDatabase);
}

TEST(StartUp, TheBackgroundLeavesSaveAndSettingsCompleteAndTheSoundWaiting) {
    WholeGame game;
    Resources::sharedManager()->addResource(Resources::kGems, 5, true);
    const std::string log = Files::writableFolder() + "scores.sqlite-wal";
    // Proves that there is something in the log to be moved, so that the 0 below means something.
    EXPECT_GT(fs::file_size(log), 0u);
    Settings::setInt("lastWord", 7);
    Audio::record(true);
    game.enterBackground();
    // Going to the background writes the log into the save and cuts it to nothing, so the save is
    // complete even if the app is ended there.
    EXPECT_EQ(fs::file_size(log), 0u);
    // Drops what is in memory, so the 7 has to come from the file.
    Settings::reload();
    EXPECT_EQ(Settings::getInt("lastWord"), 7);
    game.enterForeground();
    EXPECT_EQ(Audio::recorded(),
              (std::vector<std::string>{"pause music", "pause effects", "resume music", "resume effects"}));
}

TEST(GameNode, NotesEveryFifteenSecondsThatThePlayerWasSeen) {
    WholeGame game;
    const int start = Clock::now();
    game.run(31);
    Settings::reload();
    // 31 seconds hold two notes, at 15 and 30, and the later one counts. A second either way is
    // allowed for the steps' rounding.
    EXPECT_NEAR(Settings::getInt("TagOfflineEarning"), start + 30, 1);
    EXPECT_EQ(Settings::getInt("firstTimePlayTimeStamp"), start);
}

TEST(GameNode, BackKeyClicksUnlessItIsSwitchedOffOrAnAdPlays) {
    // Makes a new game for each case and returns how often one back key made the click sound.
    const auto clicks = [](const std::string& answer, bool adPlays) {
        WholeGame game({.remote = {{"isExitPanelEnabled", answer}}});
        game.app.ownAdVideoPlaying = adPlays;
        Audio::record(true);
        game.back();
        return std::ranges::count(Audio::recorded(), "effect Replace/Sound/click.mp3");
    };
    EXPECT_EQ(clicks("", false), 1);
    EXPECT_EQ(clicks("0", false), 0);
    EXPECT_EQ(clicks("", true), 0);
}
