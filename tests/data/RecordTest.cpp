#include "data/records/Record.h"
#include "data/News.h"
#include "data/records/DBUserInfo.h"
#include "engine/system/Files.h"
#include "support/FullDisk.h"
#include "support/TestGame.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <thread>

namespace {

class Creature : public Record<Creature>, public SpareTexts {
public:
    int creatureId = 0;
    std::string name;
    int isHidden = 0;

    bool isListed() const { return !isHidden; }
    static const Table<Creature>& table() {
        static const Table<Creature> table(&GameApplication::saveDatabase, "creature",
                                           {{"creatureid", &Creature::creatureId},
                                            {"name", &Creature::name},
                                            {"hidden", &Creature::isHidden},
                                            spares(2, 4)});
        return table;
    }
};

constexpr char kCreatures[] = "CREATE TABLE creature (creatureid INTEGER PRIMARY KEY, name TEXT UNIQUE,"
                              " hidden INTEGER, c2 TEXT, c3 TEXT, c4 TEXT);"
                              "INSERT INTO creature VALUES (3, 'Clinker', 4294967297, NULL, 'three', 'four'),"
                              " (5, 'Moth', 0, '', '', '');";

int count(const std::string& condition = "") {
    return static_cast<int>(Creature::keys(condition).size());
}

// How many creatures another program sees in the file.
int countInFile(const TestGame& game) {
    const auto file = Database::open(Files::writableFolder() + "scores.sqlite", Database::Access::ReadOnly);
    Query query(file, "SELECT count(*) FROM creature");
    return game.saveDatabase && query.next() ? query.intAt(0) : -1;
}

} // namespace

TEST(Record, KnowsFourKindsOfEmpty) {
    TestGame game(kCreatures);
    const auto row = Creature::create(3), none = Creature::create(4), made = Creature::create();
    EXPECT_EQ(row->csvOfMyValues(),
              "3,Clinker,1,,three,four"); // NULL is empty, a large number is cut to 32 bits
    EXPECT_EQ(none->csvOfMyValues(), "0,0,0,0,0,0");
    EXPECT_EQ(made->csvOfMyValues(), "0,,0,,,");
    EXPECT_EQ(Creature::find(4), nullptr);
}

TEST(Record, ListsTheWholeTableOnceAndHandsOutCopies) {
    TestGame game(kCreatures);
    ASSERT_EQ(Creature::all().size(), 1u); // Clinker is hidden
    Creature::find(5)->name = "changed";
    Creature::deleteAllDatabase();
    EXPECT_EQ(Creature::find(5)->name, "Moth");
}

TEST(Record, TellsAFailedInsertByTheKeyZero) {
    TestGame game(kCreatures);
    auto first = Creature::create(), second = Creature::create();
    first->name = "Cinder";
    second->name = "Moth"; // taken
    EXPECT_EQ(first->insertIntoDatabase(), 6);
    EXPECT_EQ(second->insertIntoDatabase(), 0);
    second->name = "Ash";
    second->updateDatabase(); // there is no row to change
    EXPECT_EQ(count(), 3);

    game.saveDatabase = nullptr;
    EXPECT_EQ(first->insertIntoDatabase(), 0);
    EXPECT_FALSE(first->updateDatabase());
    EXPECT_EQ(Creature::create(3)->name, "0");
}

TEST(Record, GivesEachThreadTheKeyOfItsOwnRow) {
    TestGame game(kCreatures);
    const auto insertMany = [](std::string letter) {
        for (int i = 0; i < 200; ++i) {
            auto creature = Creature::create();
            creature->name = letter + std::to_string(i);
            creature->insertIntoDatabase();
            EXPECT_EQ(Creature::create(creature->creatureId)->name, creature->name);
        }
    };
    std::thread other(insertMany, "b");
    insertMany("a");
    other.join();
}

TEST(Transaction, WritesAllOrNothingWithTheOutermostScope) {
    TestGame game(kCreatures);
    std::vector<std::string> heard;
    const auto insert = [](const char* name) {
        auto creature = Creature::create();
        creature->name = name;
        return creature->insertIntoDatabase();
    };
    {
        Transaction outer;
        {
            Transaction inner;
            insert("Cinder");
            Transaction::whenDone([&] { heard.push_back("rows: " + std::to_string(countInFile(game))); });
        }
        insert("Ash");
        EXPECT_TRUE(heard.empty());
        EXPECT_EQ(countInFile(game), 2);
    }
    EXPECT_EQ(heard, std::vector<std::string>{"rows: 4"});

    Transaction outer;
    insert("Flint");
    {
        Transaction inner;
        insert("Moth"); // taken
        EXPECT_FALSE(inner.commit());
    }
    insert("Soot");
    EXPECT_FALSE(outer.commit());
    EXPECT_EQ(count(), 4);
    EXPECT_NE(insert("Flint"), 0); // later writes work
}

TEST(Transaction, WhatTheFileRefusesIsSeenAtOnceAndWrittenWholeLaterWithTheSettings) {
    const struct {
        const char *refuse, *allow;
        bool byOtherProgram;
    } cases[] = {
        {"CREATE TRIGGER no BEFORE UPDATE ON creature BEGIN SELECT RAISE(FAIL, 'no'); END",
         "DROP TRIGGER no"},
        {"PRAGMA query_only=ON", "PRAGMA query_only=OFF"},
        {"BEGIN IMMEDIATE", "COMMIT", true},
    };
    for (const auto& [refuse, allow, byOtherProgram] : cases) {
        SCOPED_TRACE(refuse);
        TestGame game(kCreatures);
        const auto save = Creature::home();
        save->stopWaitingForLocks();
        const auto refuser = byOtherProgram ? Database::open(sqlite3_db_filename(save->connection(), "main"),
                                                             Database::Access::ReadWrite)
                                            : save;
        const auto isMarkOnDisk = [&] {
            return Files::readText(Files::writableFolder() + "settings.txt").find(refuse) !=
                   std::string::npos;
        };
        ASSERT_TRUE(refuser->attempt(refuse));

        const auto creature = Creature::create();
        Transaction together;
        creature->name = "Cinder";
        const int key = creature->insertIntoDatabase();
        for (const char* name : {"Ash", "Soot"}) {
            creature->name = name;
            creature->updateDatabase();
        }
        EXPECT_TRUE(together.commit());
        Settings::setText("paid", refuse);
        Settings::flush();
        EXPECT_EQ(count(), 3);
        EXPECT_EQ(countInFile(game), 2);
        EXPECT_FALSE(isMarkOnDisk());

        ASSERT_TRUE(refuser->attempt(allow));
        Creature::create(1)->updateDatabase();
        EXPECT_FALSE(save->isBehind());
        EXPECT_EQ(countInFile(game), 3);
        EXPECT_EQ(Creature::create(key)->name, "Soot");
        EXPECT_TRUE(isMarkOnDisk());
    }
}

// A full disk takes the statements of a transaction and refuses only its commit.
TEST(Transaction, WhatTheDiskRefusesAtTheCommitIsWrittenLater) {
    TestGame game(kCreatures);
    Creature::create(3)->updateDatabase(); // so that the database's log file exists
    const auto creature = Creature::create();
    {
        const FullDisk disk;
        Transaction first;
        creature->name = "Cinder";
        creature->insertIntoDatabase();
        EXPECT_TRUE(first.commit());
        Transaction second;
        creature->name = "Ash";
        creature->updateDatabase();
        EXPECT_TRUE(second.commit());
        EXPECT_TRUE(Creature::home()->isBehind());
    }
    Creature::create(3)->updateDatabase();
    EXPECT_EQ(countInFile(game), 3);
    EXPECT_EQ(Creature::create(creature->creatureId)->name, "Ash");
}

TEST(Database, AProgramThatReadsDoesNotHoldUpThePause) {
    TestGame game("CREATE TABLE t (a); INSERT INTO t VALUES (1);");
    const auto other = Database::open(Files::writableFolder() + "scores.sqlite", Database::Access::ReadOnly);
    ASSERT_TRUE(other->attempt("BEGIN; SELECT * FROM t"));
    game.saveDatabase->stopWaitingForLocks();
    for (int megabytes = 0; megabytes < 42; ++megabytes) // a long log
        game.saveDatabase->change("UPDATE t SET a = randomblob(1000000)");
    game.saveDatabase->writeBack(); // else it hangs here
}
