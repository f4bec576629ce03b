#pragma once

#include "app/MainApplication.h"
#include "support/Bench.h"
#include "support/FakeWeb.h"
#include "support/TitleTables.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

struct GameSetup {
    Size window{640, 960};
    std::optional<Rect> safeArea;
    // Runs on the save before the main scene is built. By then a new player's save has its wallets and a row
    // for each item of the mine, but no rows yet for the daily event, goals and battles.
    std::string saveSql;
    std::map<std::string, std::string> remote;   // remote settings; `HostTable::setRemote` changes them later
    std::map<std::string, std::string> settings; // as stored before the start; numbers and "true" as texts
    // The writable folder, for a second start or for files prepared by hand; by default a new one.
    std::string folder;
    // In place of the main scene.
    std::function<std::shared_ptr<Scene>()> scene;
    // False: nothing happens before `launch`, and the test goes the player's way through the loading scene.
    bool skipsLoading = true;
    // A video and an interstitial are ready from the start, last half a second and load again at once.
    // Otherwise they load and last as host/HostTable.h tells.
    bool adsReady = false;
    // `ad` lines of a host file: {{"load", "failed 0"}}. `HostTable::setAd` changes them later.
    std::map<std::string, std::string> ads;
    // Goals pay gems and their guide closes windows, so a test gets them only if it asks: otherwise every
    // goal is closed before the main scene is built. Without `skipsLoading` they are always as the save has
    // them.
    bool hasOpenGoals = false;
    // Once the mine has reached the jigsaw's gate, each start opens a pop-up that takes all touches. It is
    // closed again unless a test asks for it. Without `skipsLoading` it stays.
    bool keepsJigsawPopUp = false;
};

// What must exist before the Bench is made.
struct WholeGameParts {
    MainApplication app;
    FakeWeb web;
    TemporaryFolder ownFolder;
};

// The real game on the sample title with content A, without a window and without the loading scene's wait.
// The main scene is built and has had its first frames when the constructor returns. The host app is the
// Linux stand-in (host/HostTable.h, recording), the network is `web`. For benchmarks, and for the tests of
// ads/ and all higher floors (see CONTRIBUTING.md).
//
//     WholeGame game({.saveSql = "UPDATE resources SET amount=500 WHERE resid=3",
//                     .remote = {{"isExitPanelEnabled", "0"}}});
//     game.run(2);
//     game.tap("Unlock");
//     EXPECT_EQ(game.saved("SELECT amount FROM resources WHERE resid=3"), "480");
//
// Only one `WholeGame` may exist at a time. The next one in the same process reads save and settings anew,
// but not the content.
class WholeGame : public WholeGameParts, public Bench {
public:
    explicit WholeGame(const GameSetup& setup = {});
    ~WholeGame() override;

    void launch();
    // Also lets the host app's time pass, so that its delayed answers arrive.
    void step(float seconds = Engine::kNominalFrame) override;

    // An ad comes up after the frame of its show call, and the game stands still under it.
    bool isAdShown();
    // `watchAd` watches the ad to its end, `closeAd` closes it early. With `adsReady`, the next ad is loaded
    // when they return. False when no ad came up.
    bool watchAd();
    bool closeAd();

    static std::string saved(const std::string& query) { return ::saved(query); }

private:
    void readyAds();

    const GameSetup setup;
    const std::string folderBefore;
};
