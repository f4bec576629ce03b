/*
 * Checks the local notifications that the game asks the host app to show: the fixed reminders,
 * their translated texts, their composed pictures and the report made when one is opened. Host
 * calls are read through told(), which empties the list, so each check sees what has happened
 * since the one before. Pictures and translations are written as real files by the tests, since
 * the manager loads them by path.
 */
#include "services/LocalNotificationManager.h"
#include "engine/draw/Texture.h"
#include "engine/system/Device.h"
#include "engine/tree/Random.h"
#include "services/Services.h"

namespace {

class Notifications : public Services {
protected:
    LocalNotificationManager& manager = *LocalNotificationManager::sharedManager();
};

} // namespace

// The reminders are due after 4 hours, a day and a week (14400, 86400 and 604800 seconds).
// Cancelling the same id first keeps a repeated authorization from piling up duplicates.
TEST_F(Notifications, RemindersAreCancelledThenScheduled) {
    const std::string rest = "|Replace/Store/IntroScene-bg.png|false|false)";
    manager.requestAuthorization();
    EXPECT_EQ(told(), (Texts{"cancelLocalNotification(684638)",
                             "showLocalNotification(Get It Now!|Your Derudis worked hard for you. Collect "
                             "those coins!🎁 💰 🤑|14400|684638" +
                                 rest,
                             "cancelLocalNotification(684641)",
                             "showLocalNotification(Get It Now!|Your Derudis found loads of coins! Hurry up "
                             "and collect it now!🎁 💰 🤑|86400|684641" +
                                 rest,
                             "cancelLocalNotification(684642)",
                             "showLocalNotification(Get It Now!|Your Derudis missed you! Come back and claim "
                             "your rewards!🎁 💰 🤑|604800|684642" +
                                 rest}));

    // System 5.1 gets half of the six calls. A version that is no number is treated like a recent
    // one and gets all six.
    for (const auto& [system, calls] : {std::pair{"5.1", 3u}, {"6.0.1", 6u}, {"Tiramisu", 6u}}) {
        game.device["getDeviceOSVersion"] = system;
        manager.requestAuthorization();
        EXPECT_EQ(told().size(), calls) << system;
    }
    // At level 0 nothing is called, not even the cancellations.
    game.userInfo->level = 0;
    manager.requestAuthorization();
    EXPECT_EQ(told(), Texts{});
}

TEST_F(Notifications, TheCreaturesNameGoesInAfterTranslation) {
    Device::setHost({.language = [] { return "de"; }});
    // The keys hold the original wording, so the lookup has to come before the creature's name is
    // put in. Within the raw string, \U0001 is six plain characters, not an escape; the expected
    // text shows that it and whatever follows are cut off before the emojis are added.
    bench.writeAsset("Replace/Plist/localization.plist", R"(<plist><dict><key>german</key><dict>
        <key>Come Back And play Derudi</key><string>Spiel derudi, Derudi</string>
        <key>Your workers missed you! Come back and claim your rewards!</key><string>Deine workers! \U0001 worker</string>
        <key>Your free %@ Egg is waiting for you!</key><string>Dein %@ Ei</string>
        </dict></dict></plist>)");
    game.creatureNoun = "Fish";
    // Both spellings, derudi and Derudi, give way to the noun, and so does "workers". The %@
    // disappears along with one blank, so no gap is left in "Dein Ei". Id 684640 has no entry in
    // the German list and keeps its English text.
    const std::pair<int, const char*> cases[] = {
        {1, "Spiel Fish, Fish"},
        {684642, "Deine Fishes! 🎁 💰 🤑"},
        {684637, "😍 Dein Ei 😍 <br>Tap here to collect, Hurry!"},
        {684640, "Your Fishes worked hard for you. Collect those coins! 🎁 💰 🤑"},
        {700006, "It’s Friday Evening 😄. Come back and play for some Extra Rewards! 😃"},
        {20999, "Your Fishs are hungry 😟 . Grow some food to feed them now! 🍓 🍅"},
    };
    for (const auto& [id, text] : cases)
        EXPECT_EQ(manager.textForNotification(id), text);
}

TEST_F(Notifications, AComposedPictureGoesOutOrTheDefaultOne) {
    const auto schedule = [&](int id, const std::string& image) {
        // The scripted draw fixes the choice of background, which otherwise would be random; the
        // file written below has to be the one it picks.
        Random::script({20});
        manager.addNewNotification(id, 60, true, "Title", "Text", image);
        bench.step();
        return told();
    };
    bench.writePicture("egg.png", 100, 100);
    bench.writePicture("Replace/Store/notification-icon.png", 96, 96);
    const std::string stage = Files::assetFolder() + "Replace/Fight/Stage/";
    ASSERT_TRUE(Files::createFolder(stage));
    // A tall background: red above, green below.
    ASSERT_TRUE(
        Texture::writePng(stage + "fight-stage-background-3.jpg", {1, 2, {255, 0, 0, 255, 0, 255, 0, 255}}));
    EXPECT_EQ(schedule(7, "egg.png"),
              Texts{"showLocalNotification(Title|Text|60|7|NotoficationImage/7.png|true|true)"});
    Bitmap picture;
    ASSERT_TRUE(Texture::decode(Files::writableFolder() + "NotoficationImage/7.png", picture));
    ASSERT_EQ(std::tie(picture.width, picture.height), std::make_tuple(640, 320));
    // x and y count from the top left. Icon and egg are white; of the background only the red top is shown.
    for (const auto& [x, y, green] : {std::tuple{5, 5, 255}, {320, 160, 255}, {5, 315, 0}, {635, 5, 0}}) {
        // Four bytes per pixel, row by row: the centre (320, 160) starts at byte (160 * 640 + 320)
        // * 4 = 410880. The unary plus below turns the bytes into ints, so a failure prints
        // numbers instead of characters.
        const auto* pixel = &picture.pixels[(y * 640 + x) * 4];
        EXPECT_EQ(std::make_tuple(+pixel[0], +pixel[1], +pixel[3]), std::make_tuple(255, green, 255))
            << x << "," << y;
    }

    const Texts withDefault = {
        "showLocalNotification(Title|Text|60|8|Replace/Store/IntroScene-bg.png|false|true)"};
    EXPECT_EQ(schedule(8, "missing.png"), withDefault);
    // A folder stands where the picture would be written.
    ASSERT_TRUE(Files::createFolder(Files::writableFolder() + "NotoficationImage/8.png"));
    // The picture can be composed but not saved. The notification must still go out, with the
    // default image and the flag before last set to false.
    EXPECT_EQ(schedule(8, "egg.png"), withDefault);
}

TEST_F(Notifications, AnOpeningIsReportedByName) {
    game.remote["AnalyticsService"] = "3";
    // Some ids have a name, others belong to a range that is named by its bounds, such as 51999,
    // the last of its 2000, and the rest count as Default. The id itself is reported too.
    for (int id : {15000, 684639, 51999})
        manager.onNotificationReceived(id);
    EXPECT_EQ(told(),
              (Texts{"sendAnalyticsEvent(gaeGameOpenFromNotification|HatchNotification|15000|0)",
                     "sendAnalyticsEvent(gaeGameOpenFromNotification|Default|684639|0)",
                     "sendAnalyticsEvent(gaeGameOpenFromNotification|50000 ... 50000+1999|51999|0)"}));
}
