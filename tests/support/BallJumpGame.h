#pragma once

#include "balljump/JumpTitleScene.h"
#include "balljump/Universal.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "support/BallJumpPlayer.h"

// The game with the HUD's buttons for ball jump and chest board at hand, and 100 gems.
struct BallJumpGame : WholeGame {
    explicit BallJumpGame(GameSetup setup = {}) : WholeGame(withButtons(std::move(setup))) {}

    static GameSetup withButtons(GameSetup setup) {
        if (setup.folder.empty() || !setup.saveSql.empty())
            setup.saveSql = MainScreen::openShafts(3) + MainScreen::wallets("1000", 100) + setup.saveSql;
        return setup;
    }

    void startRun() {
        MainScreen::tapButton(*this, "btnTriHop");
        player.tap();
        step();
    }

    // Starts a run in which only `send` puts things on the road, and waits until the ball has landed.
    void startEmptyRun() {
        SpawnRules::gapCountdown = 1e6;
        startRun();
        run(0.5f);
    }

    // Puts this thing on the road and waits until it has reached the ball, or gone past.
    void send(std::string_view name) {
        SpawnManager::sharedManager()->addObstacle(
            *std::ranges::find(SpawnRules::kKinds, name, &SpawnKind::name));
        const Weak<Node> thing = ball().parent()->childNamed(name);
        while (thing && thing->position().x > -200 && !player.hasCrashed())
            step(0.05f);
        if (thing && !player.hasCrashed())
            thing->removeFromParent();
    }

    static RunState& state() { return JumpGameScene::sharedManager()->state; }
    static BallBody& ball() { return *JumpGameScene::sharedManager()->ball; }
    static int gems() { return std::stoi(MainScreen::gems()); }
    template <class Panel> bool shows() const { return !all<Panel>().empty(); }

    static long played(const std::string& sound) {
        return std::ranges::count_if(Audio::recorded(),
                                     [&](const auto& line) { return line.ends_with("/" + sound); });
    }

    // How often an analytics event was sent.
    static long sent(const std::string& event) {
        return std::ranges::count_if(HostTable::recorded(), [&](const HostTable::Call& call) {
            return call.name.ends_with(".logAnalyticEvent") &&
                   call.arguments.at(0) == HostBridge::Argument(event);
        });
    }

    BallJumpPlayer player{*this};
};
