#include "Figure.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Engine.h"
#include "engine/tree/Screen.h"
#include "host/Window.h"
#include "support/Allocations.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <malloc.h>
#include <map>
#include <string>
#include <vector>

using namespace act;

namespace {

Engine& engine = Engine::shared();

std::shared_ptr<Scene> newScene() {
    auto scene = Scene::create();
    Screen::replace(scene);
    engine.step(0);
    engine.step(0);
    return scene;
}

std::shared_ptr<Texture> picture(int size) {
    return Texture::fromBitmap({size, size, Pixels(4 * size * size, 200)});
}

// Sprites that hop all over the window; every fourth one turns too.
void addMovingSprites(Node& parent, int count, int pictureCount) {
    std::vector<std::shared_ptr<Texture>> pictures;
    for (int i = 0; i < pictureCount; ++i)
        pictures.push_back(picture(32));
    for (int i = 0; i < count; ++i) {
        const auto sprite = Sprite::create(pictures[i * pictureCount / count]);
        sprite->setPosition(static_cast<float>(i * 37 % 600), static_cast<float>(i * 91 % 900));
        sprite->run(forever(sequence({moveBy(0.3f, {20, 30}), moveBy(0.3f, {-20, -30})})));
        if (i % 4 == 0)
            sprite->run(forever(rotateBy(2, 360)));
        parent.addChild(sprite);
    }
}

void movingSprites(benchmark::State& state) {
    const auto scene = newScene();
    addMovingSprites(*scene, 2000, 20);
    engine.step(0);
    const long before = allocationCount();
    long frames = 0;
    for (auto _ : state) {
        engine.step(Engine::kNominalFrame);
        ++frames;
    }
    state.counters["allocations"] =
        static_cast<double>(allocationCount() - before) / static_cast<double>(frames);
}

// A mine of shafts with 100 parts each; only the first shaft is in view and at work.
void restingNodes(benchmark::State& state) {
    const auto scene = newScene();
    const auto mine = scene->add(Node::create());
    const auto texture = picture(32);
    for (int shaft = 0; shaft <= state.range(0) / 100; ++shaft) {
        const auto node = mine->add(Node::create());
        node->setPosition(0, -1000.0f * static_cast<float>(shaft));
        if (shaft == 0)
            addMovingSprites(*node, 100, 1);
        else
            for (int i = 0; i < 99; ++i)
                node->addChild(Sprite::create(texture));
    }
    engine.step(0);
    for (auto _ : state)
        engine.step(Engine::kNominalFrame);
}

void counters(benchmark::State& state) {
    const auto scene = newScene();
    std::vector<Weak<Label>> labels;
    for (int i = 0; i < 60; ++i) {
        labels.push_back(scene->add(Label::createSystem("0", "", 30)));
        labels.back()->setPosition(100, 15.0f * static_cast<float>(i) + 20);
        labels.back()->setOutline({0, 0, 0}, 2);
    }
    const bool changes = state.range(0);
    int cash = 1'000'000;
    for (auto _ : state) {
        for (const Weak<Label>& label : labels)
            label->setText(std::to_string(changes ? cash++ : cash));
        engine.step(Engine::kNominalFrame);
    }
}

BENCHMARK(movingSprites)->Unit(benchmark::kMicrosecond);
BENCHMARK(restingNodes)->Arg(1000)->Arg(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK(counters)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// The draw calls of the moving sprites, divided by the number of runs of consecutive steps with the same
// texture and blending.
double drawCallsPerRun() {
    const std::unique_ptr<Window> window = Window::open("bench", Screen::size(), {});
    if (!window)
        return INFINITY; // what can't be measured counts as a failure
    const auto scene = newScene();
    addMovingSprites(*scene, 2000, 20);
    engine.step(0);
    int runs = 0;
    const DrawStep* last = nullptr;
    for (const DrawStep& step : engine.drawList().steps) {
        runs += !last || last->texture != step.texture || last->blending != step.blending;
        last = &step;
    }
    Renderer renderer;
    renderer.draw(engine.drawList(), Screen::size());
    return static_cast<double>(renderer.drawCalls()) / runs;
}

// The largest factor by which nodes, textures or used memory grow between the 10th and the 1000th opening of
// a panel.
double growthOfPanels() {
    const auto scene = newScene();
    const auto alive = [] {
        return std::vector<double>{static_cast<double>(engine.nodeCount()),
                                   static_cast<double>(Texture::liveCount()),
                                   static_cast<double>(mallinfo2().uordblks)};
    };
    std::vector<double> early;
    for (int i = 1; i <= 1000; ++i) {
        const auto panel = scene->add(Node::create());
        addMovingSprites(*panel, 50, 5);
        panel->every("countdown", 1, [] {});
        panel->add(Label::createSystem("Opened " + std::to_string(i % 10), "", 40));
        const auto item = MenuItem::create(Label::createSystem("Close", "", 30));
        item->setCallback([panel](MenuItem&) { panel->removeFromParent(); });
        panel->add(Menu::create({item}));
        engine.step(Engine::kNominalFrame);
        item->activate();
        engine.step(Engine::kNominalFrame);
        if (i == 10)
            early = alive();
    }
    const std::vector<double> late = alive();
    double growth = 0;
    for (std::size_t i = 0; i < late.size(); ++i)
        growth = std::max(growth, late[i] / std::max(early[i], 1.0));
    return growth;
}

class Times : public benchmark::BenchmarkReporter {
public:
    bool ReportContext(const Context&) override { return true; }
    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            seconds[run.benchmark_name()] =
                run.GetAdjustedCPUTime() / benchmark::GetTimeUnitMultiplier(run.time_unit);
            if (run.counters.contains("allocations"))
                allocations = run.counters.at("allocations").value;
        }
    }

    std::map<std::string, double> seconds;
    double allocations = 0;
};

std::vector<Figure> engineFigures() {
    Times times;
    benchmark::RunSpecifiedBenchmarks(&times);
    auto& seconds = times.seconds;

    return {
        {"2,000 moving sprites, share of a frame", seconds["movingSprites"] * 60, 0.15},
        {"Draw calls of that frame, for each run of equal looks", drawCallsPerRun(), 1},
        {"10,000 resting nodes outside the view, against 1,000",
         seconds["restingNodes/10000"] / seconds["restingNodes/1000"], 3},
        {"Allocations in a frame of actions", times.allocations, 0},
        {"60 counters with a new text, against the old one", seconds["counters/1"] / seconds["counters/0"],
         3},
        {"What is alive after 1,000 panels, against 10", growthOfPanels(), 1.05},
    };
}

} // namespace

static const FigureArea area("engine", engineFigures);
