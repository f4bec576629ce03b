#include "balljump/BallShope.h"
#include "balljump/JumpGameOver.h"
#include "balljump/JumpTitleScene.h"
#include "balljump/Universal.h"
#include "balljump/chests/ChestSlot.h"
#include "balljump/chests/PGBoard.h"
#include "balljump/run/BallBody.h"
#include "balljump/run/JumpGameScene.h"
#include "balljump/run/RevivePanel.h"
#include "balljump/run/SpawnManager.h"
#include "host/gallery/Gallery.h"

namespace {

using Shown = std::shared_ptr<Node>;

constexpr int kScore = 17, kBest = 128;
constexpr int kAboveRun = 100;

void prepare() {
    JumpTitleScene::prepareGame();
    Universal::offerScore(kBest);
    Universal::BOXREWARDSHOWCOUNTER = 0;
    Universal::SCORE = kScore;
}

template <int backgroundSet> Shown run() {
    prepare();
    Universal::BACKGROUND = backgroundSet;
    return JumpGameScene::createPhysicsWorld().lock();
}

// All that can come down the road, one thing a second, past a ball that never crashes.
Shown parade() {
    prepare();
    const auto scene = JumpGameScene::createPhysicsWorld();
    SpawnManager& spawner = *scene->spawner;
    spawner.cancelTimers();
    spawner.every("parade", 1, [&spawner, next = std::size_t{0}]() mutable {
        spawner.addObstacle(SpawnRules::kKinds[next++ % std::size(SpawnRules::kKinds)]);
    });
    spawner.eachFrame("shield", [&run = *scene] {
        if (run.state.ball == RunState::Ball::Plain || run.state.ball == RunState::Ball::Blinking)
            run.ball->collitionResponse(RunTag::kShield);
    });
    return scene.lock();
}

Shown revive() {
    prepare();
    const auto crashed = JumpGameScene::createPhysicsWorld();
    crashed->cancelTimers();
    crashed->state = {.score = kScore, .ball = RunState::Ball::Crashed};
    crashed->add(RevivePanel::create(*crashed), kAboveRun);
    return crashed.lock();
}

Shown gameOver() {
    prepare();
    return JumpGameOver::createGameOverScene().lock();
}

Shown boxes() {
    prepare();
    const auto panel = JumpGameOver::createGameOverScene();
    return JumpChestPopUp::loadJumpChestPopUp(panel).lock();
}

Shown board(PGBoard::CallFrom from, int keys) {
    PGBoard::setUnlockedKeysAmount(keys);
    PGBoard::restartFreeKeyTime();
    return PGBoard::loadPGBoardPanel(from).lock();
}

void tapChests(const Node& node) {
    for (const auto& child : std::vector(node.children()))
        if (auto* const slot = dynamic_cast<ChestSlot*>(child.get()))
            slot->activate();
        else
            tapChests(*child);
}

// Opens all chests of the board without the player, which takes thirteen seconds.
template <PGBoard::CallFrom from> Shown emptiedBoard() {
    const Shown panel = board(from, PGBoard::kMostKeys);
    panel->eachFrame("empty", [node = panel.get()] {
        PGBoard::topUpKeys();
        tapChests(*node);
    });
    return panel;
}

} // namespace

std::vector<Gallery::Entry> Gallery::ballJumpScreens() {
    using enum PGBoard::CallFrom;
    return {
        {"ball-title", [] { return JumpTitleScene::create(); }},
        {"ball-run-meadow", run<1>},
        {"ball-run-canyon", run<2>},
        {"ball-run-snow", run<3>},
        {"ball-parade", parade},
        {"ball-revive", revive},
        {"ball-game-over", gameOver},
        {"ball-boxes", boxes},
        {"ball-shop", [] { return BallShope::create(); }},
        {"chest-board", [] { return board(Hud, PGBoard::kMostKeys); }},
        {"chest-board-no-keys", [] { return board(Hud, 0); }},
        {"chest-board-emptied", emptiedBoard<Hud>},
        {"chest-board-from-shop", emptiedBoard<BallShop>},
    };
}
