/*
 * Books what the player earns and spends and follows the books into the settings and up to the
 * server. Gem changes made through Resources and events added by name end up in the same ledger,
 * which is stored as text of the form key$value#. An upload sends the whole ledger, and only a
 * confirmed one removes what it contained, so bookings made meanwhile, failed uploads and restarts
 * must not lose or double anything. FakeWeb stands in for the server where no request may go out.
 */
#include "services/ResourceEventsManager.h"
#include "services/Services.h"
#include "support/FakeWeb.h"

namespace {

constexpr char kStored[] = "allBuckSpendEvents";

class Books : public Reporting {
protected:
    static std::string stored() {
        // Reloading first makes sure that the text comes from storage, as it would after a
        // restart, and not from values held in memory.
        Settings::reload();
        return Settings::getText(kStored);
    }
    void restart() {
        Settings::reload();
        books.init();
    }

    ResourceEventsManager& books = *ResourceEventsManager::getInstance();
};

} // namespace

TEST_F(Books, SumsAndTotalsKeepTheirSignAndOutliveARestart) {
    // The player starts with 24 gems, so the balance ends at 24 - 50 - 30 + 5 + 7 = -44. Gains and
    // losses are summed apart, to 12 and -80.
    for (int change : {-50, -30, 5, 7})
        Resources::sharedManager()->addResource(Resources::kGems, change, true);
    // Named events have totals of their own and leave the balance alone. The spending of 40 before
    // the restart and of 2 after it must add up to 42, which shows that the totals were read back.
    books.addEvent("gaeBuckEarn", "Goal", "0", 6);
    books.addEvent("gaeBuckSpend", "MineUnlock", "0", 40);
    restart();
    books.addEvent("gaeBucksSpend", "DailyTaskSkip", "0", 2);
    EXPECT_EQ(stored(), "BucksTotalEarn$12#BucksTotalSpend$-80#currentAppVersion$13.620000#gaeBuckEarnGoal$6#"
                        "gaeBuckSpendMineUnlock$40#gaeBucksSpendDailyTaskSkip$2#numberOfSessionPlayed$3#"
                        "totalBucksEarn$6#totalBucksSpend$42#userLatestBucks$-44#userLevel$5#");
}

TEST_F(Books, WholeEntriesOfADamagedTextStay) {
    // Empty pieces are skipped, so a$$5$6 gives a the value 5 and the 6 is ignored. Pieces without
    // a value are dropped, and for a repeated key the first value wins.
    Settings::setText(kStored, "##a$$5$6##x#y$#a$9#big$99999999999#word$3x#half");
    books.init();
    EXPECT_EQ(books.gems.entries(), (Ledger::Entries{{"a", "5"}, {"big", "99999999999"}, {"word", "3x"}}));
    // Values are checked only when something is added. The oversized number is first limited to
    // 2147483647, which gives 2147483646 after adding -1; "3x" counts as 0, not as 3, so 4
    // remains.
    books.addGeneralBuckEvent("big", "", "0", -1);
    books.addGeneralBuckEvent("word", "", "0", 4);
    EXPECT_EQ(books.gems.entries().at("big"), "2147483646");
    EXPECT_EQ(books.gems.entries().at("word"), "4");
}

TEST_F(Books, ACleanUploadLeavesOnlyTheGemsHeld) {
    Resources::sharedManager()->addResource(Resources::kGems, -4, true);
    books.addEvent("gaeBuckSpend", "MineUnlock", "0", 4);
    books.sendDataToFireBase();
    EXPECT_EQ(received(),
              "GET /emberkeep2gp/send_unpaid_user_allBuckSpendEvents_battle?udid=dev1&totalLeagueCompleted=0"
              "&data=BucksTotalSpend-ludobrite--4-kalo-currentAppVersion-ludobrite-13.620000"
              "-kalo-gaeBuckSpendMineUnlock-ludobrite-4-kalo-numberOfSessionPlayed-ludobrite-3"
              "-kalo-totalBucksEarn-ludobrite-0-kalo-totalBucksSpend-ludobrite-4"
              "-kalo-userLatestBucks-ludobrite-20-kalo-userLevel-ludobrite-5 HTTP/1.1");
    // After the upload only the balance of 24 - 4 = 20 gems is left, as the start of the next
    // period. It is held in memory but not stored, and alone it is no reason for another upload.
    waitUntil([&] { return books.gems.entries() == Ledger::Entries{{"userInitialBucks", "20"}}; });
    EXPECT_EQ(stored(), "");
    const FakeWeb web;
    books.sendDataToFireBase();
    EXPECT_EQ(web.requests(), Texts{});
}

TEST_F(Books, WhatIsBookedWhileTheAnswerIsOnItsWayStays) {
    server.answerWith({.delay = RecordingServer::kNever});
    books.addEvent("gaeBuckEarn", "Goal", "0", 6);
    books.addEvent("gaeBuckSpend", "MineUnlock", "0", 4);
    books.sendDataToFireBase();
    // Waits until the request has left, so that the bookings below fall between sending and
    // answer.
    received();
    Resources::sharedManager()->addResource(Resources::kGems, 7, true);
    books.addEvent("gaeBuckEarn", "Goal", "0", 7);
    {
        const FakeWeb web;
        books.sendDataToFireBase();
        EXPECT_EQ(web.requests(), Texts{});
    }
    server.release();
    waitUntil([&] { return books.gems.entries().contains("userInitialBucks"); });
    // What was sent is taken off: the goal stands at 13 - 6 = 7, and the spending of 4 is gone.
    // The initial balance is the 24 gems held when the upload was sent, not the 31 held now.
    EXPECT_EQ(stored(),
              "BucksTotalEarn$7#currentAppVersion$13.620000#gaeBuckEarnGoal$7#numberOfSessionPlayed$3#"
              "totalBucksEarn$7#userInitialBucks$24#userLatestBucks$31#userLevel$5#");
}

TEST_F(Books, AnUploadThatWasNotConfirmedGoesOutAgain) {
    books.addEvent("gaeBuckEarn", "Goal", "0", 6);
    const std::string before = stored();
    // Without a device id nothing may be sent, and the attempt must not block later ones. A
    // request sent here would also be the first line and would differ from the last one compared
    // below.
    game.deviceUuid = "0";
    books.sendDataToFireBase();
    game.deviceUuid = "1";
    for (const RecordingServer::Answer& failure :
         {RecordingServer::Answer{.status = 500}, {.body = "ok", .breaksOff = true}}) {
        server.answerWith(failure);
        // A request is sent only after the one before it has succeeded or failed.
        waitUntil([&, wanted = server.requestLines().size() + 3] {
            books.sendDataToFireBase();
            return server.requestLines().size() >= wanted;
        });
    }
    EXPECT_EQ(server.requestLines().back(), server.requestLines().front());
    EXPECT_EQ(stored(), before);
}

TEST_F(Books, TheOtherKindsHaveTheirOwnKeysAndPaths) {
    game.battleId = 17;
    books.evolution.add("gaeEvoEarn", "Box", 3);
    books.sendDataToFireBase();
    EXPECT_EQ(
        received(),
        "GET /emberkeep2gp/send_unpaid_user_allEvoSpendEvents_battle?udid=dev1&totalLeagueCompleted=17"
        "&data=currentAppVersion-ludobrite-13.620000-kalo-gaeEvoEarnBox-ludobrite-3"
        "-kalo-numberOfSessionPlayed-ludobrite-3-kalo-totalEvoEarn-ludobrite-3-kalo-totalEvoSpend-ludobrite-0"
        "-kalo-userLatestBucks-ludobrite-24-kalo-userLatestEvoMaterial-ludobrite-0"
        "-kalo-userLevel-ludobrite-5 HTTP/1.1");
    waitUntil([&] { return books.evolution.entries() == Ledger::Entries{{"userInitialEvoMaterial", "0"}}; });

    // A ledger read from storage goes out as it is, without the app version, level or totals that
    // a new booking adds. Keys are sorted by character code, so B precedes a.
    Settings::setText("allFoodSpendEvents", "a$1#B$2#");
    books.init();
    books.sendDataToFireBase();
    EXPECT_EQ(received(), "GET /emberkeep2gp/send_unpaid_user_allFoodSpendEvents_battle?udid=dev1"
                          "&totalLeagueCompleted=17&data=B-ludobrite-2-kalo-a-ludobrite-1 HTTP/1.1");
}
