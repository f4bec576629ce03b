#include "Figure.h"
#include "ads/ConditionalAdsManager.h"
#include "data/Resources.h"
#include "host/HostTable.h"
#include "host/gallery/Gallery.h"
#include "support/WholeGame.h"

#include <algorithm>
#include <chrono>

namespace {

constexpr int kVideos = 100, kFrames = 600;

struct GemButton : Tracked, ConditionalVideoAdsDelegate {
    void press() { ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "Bench"); }
    void provideContentForConditionalAd(const std::string&) override {
        Resources::sharedManager()->addResource(Resources::kGems, 1, false);
    }
};

double hostCallsAtRest(bool adsReady) {
    WholeGame game({.adsReady = adsReady, .ads = {{"consent", ""}}});
    game.step(10);
    game.step();
    HostTable::record(true);
    for (int frame = 0; frame < kFrames; ++frame)
        game.step();
    return static_cast<double>(HostTable::recorded().size()) / kFrames;
}

double framesUntilSaved(WholeGame& game, GemButton& button) {
    const auto gems = [] { return WholeGame::saved("SELECT amount FROM resources WHERE resid=3"); };
    const std::string before = gems();
    button.press();
    game.step();
    int frames = 0;
    while (gems() == before && frames < kFrames) {
        game.step();
        frames += !Engine::shared().isStopped();
    }
    game.step();
    return frames;
}

int thingsAlive() {
    const Engine& engine = Engine::shared();
    return engine.nodeCount() + engine.timerCount() + engine.actionCount();
}

std::vector<Figure> adsFigures() {
    const double addedCalls = hostCallsAtRest(true) - hostCallsAtRest(false);

    // On an empty stage nothing but the ads comes and goes.
    WholeGame game({.settings = {{"deviceUuid", "bench"}}, .scene = Gallery::createStage, .adsReady = true});
    HostTable::record(false);
    game.step(10);
    const auto button = std::make_shared<GemButton>();
    const double frames = framesUntilSaved(game, *button);
    const int before = thingsAlive();
    std::vector<double> seconds(kVideos);
    for (double& time : seconds) {
        const auto start = std::chrono::steady_clock::now();
        button->press();
        time = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        const bool isWatched = game.watchAd();
        ASSERT(isWatched, "each press shows a video");
    }
    std::ranges::sort(seconds);
    return {
        {"Host calls that resting ads add to a frame of the mine", addedCalls, 0},
        {"From the press to the show call, in frames", seconds[kVideos / 2] / Engine::kNominalFrame, 0.25},
        {"Frames after the return until the reward is saved", frames, 1},
        {"Nodes, timers and actions left after 100 videos", static_cast<double>(thingsAlive() - before), 0},
    };
}

const FigureArea area("ads", adsFigures);

} // namespace
