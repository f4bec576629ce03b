/*
 * Replaces one minigame by a tiny one whose result a tap decides, and follows it from the hub
 * through the round to the result panel and back. This shows what launcher, round and panel do for
 * any game: music, payment, retry, analytics and ads. The tests look at the saved cash, the
 * recorded sounds and the recorded host calls.
 */
#include "Fairground.h"

#include "engine/system/Audio.h"
#include "mine/hud/IdleScoreBar.h"
#include "minigames/MinigameRound.h"
#include "support/PreparedSaves.h"
#include "ui/HudLayers.h"

#include <gtest/gtest.h>

using MainScreen::tapButton;

namespace {

constexpr int kCoinTossId = 40;

// All that a game needs. A tap on its right half wins.
class CoinToss : public StorePanel {
public:
    static std::shared_ptr<Node> create() { return makeNode<CoinToss>(); }
    bool init() {
        initWithTouch();
        round.open(*this, kCoinTossId, music);
        return true;
    }
    void onTouchEnded(const Touch& touch) override {
        const bool isWon = touch.location.x > panelSize.width / 2;
        if (isWon)
            PlayerSelection::updateMinigameProgress();
        // Both calls come from a single tap with opposite results. If the second one counted, a
        // lost toss would be paid and a won one would also show as lost.
        round.end(isWon);
        round.end(!isWon); // only the first counts
    }

    static inline const char* music = MinigameRound::kUsualMusic;

private:
    MinigameRound round;
};

constexpr Vec2 kWins{600, 480}, kLoses{40, 480};

struct TossGame : Fairground {
    explicit TossGame(const GameSetup& setup = {}) : Fairground(setup) {
        // Takes the hub's place of an existing game, so the tests can start the toss through the
        // normal hub button.
        MinigameLauncher::enter({HubId::kPullThePin, kCoinTossId, CoinToss::create, nullptr, "TossPlay"});
    }
    void play(Vec2 place) {
        player.openHub();
        ASSERT_TRUE(player.startGame(HubId::kPullThePin));
        tap(place);
    }
    static long long cash() { return std::stoll(MainScreen::cash()); }
};

std::vector<std::string> musicSince(std::size_t start) {
    // Sounds are recorded from the start of the program, so a test notes the size first and skips
    // that many lines here.
    std::vector<std::string> sounds = Audio::recorded();
    sounds.erase(sounds.begin(), sounds.begin() + start);
    std::erase_if(sounds, [](const std::string& line) { return !line.starts_with("music Replace"); });
    return sounds;
}

int timesSent(const std::string& event) {
    // An event may stand at any place among a call's arguments and behind a prefix, hence any_of
    // and ends_with. Arguments of other types are passed over.
    return std::ranges::count_if(HostTable::recorded(), [&](const HostTable::Call& call) {
        return std::ranges::any_of(call.arguments, [&](const auto& argument) {
            const auto* const text = std::get_if<std::string>(&argument);
            return text && text->ends_with(event);
        });
    });
}

} // namespace

TEST(MinigameRound, OneRowStartsRetriesAndPaysAGame) {
    TossGame game;
    const long long before = game.cash();
    game.play(kLoses);
    EXPECT_EQ(game.all<MinigameGameOver>().size(), 1u);
    EXPECT_EQ(game.cash(), before);
    const int sent = timesSent("TossPlay");
    EXPECT_GT(sent, 0);

    game.tap("RETRY");
    game.step();
    EXPECT_EQ(game.all<CoinToss>().size(), 1u);
    // The toss itself shows no text, so any text found would come from a panel left behind it.
    EXPECT_TRUE(game.texts().empty()) << "neither hub nor main screen";
    // A retry is not reported as another start.
    EXPECT_EQ(timesSent("TossPlay"), sent);
    game.tap(kWins);
    // The tap itself has to pay. Waiting for the result panel would lose the prize if the game
    // ended first.
    EXPECT_EQ(game.cash(), before + 100) << "before any frame has passed";
    game.player.leaveResult();
    EXPECT_TRUE(game.player.isInHub());
}

TEST(MinigameRound, TheMineIsBackHoweverTheGameCloses) {
    const std::vector<std::string> there = {"music Replace/Sound/Minigame/bg-music-minigames.mp3",
                                            "music " + GameApplication::getBackSound()};
    TossGame game;
    for (const char* music : {MinigameRound::kUsualMusic, MinigameRound::kMineMusic}) {
        CoinToss::music = music;
        const std::size_t start = Audio::recorded().size();
        const auto toss = game.app.hud->add(CoinToss::create(), HudLayers::kButtons);
        EXPECT_TRUE(game.app.isGameScreenOpen);
        // Removed without any result, so giving back the music and the screen must not depend on
        // round.end().
        game.app.hud->removeChild(toss);
        EXPECT_FALSE(game.app.isGameScreenOpen);
        // A game that names no music leaves the mine's music running, so nothing may be recorded
        // for it.
        EXPECT_EQ(musicSince(start), *music ? there : std::vector<std::string>{});
    }
}

TEST(MinigameRound, WithoutAGameHubAndResultStay) {
    Fairground game;
    MinigameLauncher::enter(
        {.hubId = HubId::kTower, .start = [] { return false; }, .analyticsName = "NeverPlay"});
    game.app.hud->add(MinigameGameOver::create(false, 99), HudLayers::kButtons);
    game.tap("RETRY");
    ASSERT_TRUE(game.player.result());
    game.player.leaveResult();
    game.tap("PLAY");
    EXPECT_FALSE(game.player.startGame(HubId::kTower));
    EXPECT_TRUE(game.player.isInHub());
    EXPECT_EQ(timesSent("NeverPlay"), 0);
}

TEST(MinigameGameOver, AWatchedVideoPaysOnceMoreAndOneHubFollows) {
    for (const bool takesCross : {false, true}) {
        TossGame game({.saveSql = MainScreen::level(3001, 20), .adsReady = true});
        MainScreen::giveCreature(game, 1, 2317);
        const auto income = IdleScoreBar::sharedManager()->getIdleCashAmount();
        const long long prize = 10 * std::stoll(ClickerCalculation::getStringValueForData(income));
        // A round pays 100 when the mine earns nothing, as in the test above. Only a larger prize
        // proves that it follows the income.
        ASSERT_GT(prize, 100);
        const long long before = game.cash();
        game.play(kWins);
        EXPECT_EQ(game.cash(), before + prize);
        EXPECT_TRUE(game.label(ClickerCalculation::getAbbreviationForValue(std::to_string(2 * prize))));

        tapButton(game, "BtnClaim2x");
        // An ad closed early pays nothing but leaves the button usable, so the next one can be
        // watched to its end.
        ASSERT_TRUE(game.closeAd());
        EXPECT_EQ(game.cash(), before + prize);
        tapButton(game, "BtnClaim2x");
        ASSERT_TRUE(game.watchAd());
        EXPECT_EQ(game.cash(), before + 2 * prize);

        // The panel would leave by itself within the next second. Tapping the cross shortly before
        // must not bring a second hub, which is why they are counted afterwards.
        game.player.wait(2);
        ASSERT_TRUE(game.player.result());
        if (takesCross)
            game.tap(Vec2{35, 925});
        EXPECT_EQ(game.player.isInHub(), takesCross);
        game.player.wait(1);
        EXPECT_EQ(
            std::ranges::count_if(game.app.hud->children(),
                                  [](const auto& child) { return dynamic_cast<PlayerSelection*>(&*child); }),
            1);
    }
}

TEST(MinigameGameOver, AnInterstitialFollowsTheClaimAtItsInterval) {
    TossGame game({.remote = {{"minigameAdInterval", "2"}}, .adsReady = true});
    // With an interval of 2 the first claim passes without an ad and the second one brings it.
    // closeAd() tells whether there was one to close.
    for (const bool isDue : {false, true}) {
        game.play(kWins);
        tapButton(game, "BtnClaim");
        EXPECT_EQ(game.closeAd(), isDue);
        EXPECT_TRUE(game.player.isInHub());
    }
}

TEST(MinigameRound, NothingOfABusyMineShowsAboveARound) {
    Fairground game({.saveSql = preparedSave("late")});
    ASSERT_TRUE(game.player.playOnce(HubId::kTapTower));
    ASSERT_FALSE(game.player.isInHub());
    const auto shown = [&] {
        return std::ranges::count_if(game.app.hud->children(),
                                     [](const auto& child) { return child->isShown(); });
    };
    // Makes sure that the mine does show several things at this point, so the count of 1 during
    // the fight means that they were hidden.
    ASSERT_GT(shown(), 1);
    kPillarFight.open(game, 4);
    for (int second = 0; second < 170; ++second) { // the jackpot comes after 150
        game.step(1);
        // The fight alone may be visible, in every one of the 170 seconds.
        ASSERT_EQ(shown(), 1) << second;
    }
}
