#pragma once

#include "core/SettingsKeys.h"
#include "data/Resources.h"
#include "engine/system/Settings.h"
#include "engine/tree/Clock.h"
#include "server/RecordingServer.h"
#include "support/Bench.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>

#include <chrono>

using Texts = std::vector<std::string>;

// A player of level 5 with 24 gems, 95 seconds into the third session, on a device with the id "dev 1". Two
// creatures exist; the player has neither.
class Services : public testing::Test {
protected:
    Services() {
        game.deviceUuid = "dev 1";
        game.deviceUuidFv = "V";
        game.appVersion = 13.62f;
        game.userInfo->level = 5;
        game.device["getUserCountryCode"] = "US";
        game.device["getDeviceOSVersion"] = "13";
        Settings::setInt(SettingsKeys::kNumberOfSessionPlayed, 3);
        Settings::setInt(SettingsKeys::kSessionStartTime, Clock::now() - 95);
        Settings::setInt(SettingsKeys::kUserDomainId, 2);
    }

    // The game's calls to the host app since the last `told`, such as "cancelLocalNotification(7)"; getters
    // are left out.
    Texts told() {
        const auto calls = game.hostCalls();
        Texts texts;
        for (; callsSeen < calls.size(); ++callsSeen) {
            std::string list;
            for (const auto& argument : calls[callsSeen].arguments)
                list += "|" + std::visit([](const auto& value) { return Value(value).asText(); }, argument);
            if (!calls[callsSeen].method.starts_with("get"))
                texts.push_back(calls[callsSeen].method + "(" + list.erase(0, 1) + ")");
        }
        return texts;
    }

    static int gems() { return Resources::sharedManager()->amountOfResource(Resources::kGems); }

    SmallGame game{"INSERT INTO product_info (productid, categoryid, star) VALUES (2866, 2, 2), (2867, 2, 3);"
                   "INSERT INTO fighter_info (productid, skills) VALUES (2866, ''), (2867, '');"
                   "INSERT INTO map_info (map_id, campaign) VALUES (1, 1);"
                   "INSERT INTO battle_info (battle_id, map_id) VALUES (1, 1), (2, 1);"};
    Bench bench;

private:
    std::size_t callsSeen = 0;
};

// `Services` with a server that receives the reports.
class Reporting : public Services {
protected:
    Reporting() { EXPECT_TRUE(server.introduceTo(Files::writableFolder())); }

    // Runs frames until the condition is met; the game's clock stands still.
    template <class Condition> void waitUntil(Condition isMet) {
        for (int i = 0; i < 10'000 && !isMet(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            bench.step(0);
        }
        ASSERT_TRUE(isMet());
    }

    // The next request line that the server receives.
    std::string received() {
        waitUntil([&] { return server.requestLines().size() > linesSeen; });
        return server.requestLines().at(linesSeen++);
    }

    RecordingServer server;

private:
    std::size_t linesSeen = 0;
};
