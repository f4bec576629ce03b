#include "support/Bench.h"

#include "engine/draw/Texture.h"
#include "engine/nodes/Label.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "engine/tree/Clock.h"
#include "engine/tree/Input.h"
#include "engine/tree/Random.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

namespace {

constexpr std::int32_t kStart = 1'700'000'000;

class PlainApplication : public Application {
public:
    bool launched() override { return true; }
    void enteredBackground() override { FrameLoop::stop(); }
    void enteredForeground() override { FrameLoop::start(); }
};

} // namespace

Bench::Bench(Size window) {
    Files::setAssetFolder(assets.path);
    Clock::fix(kStart);
    Random::seed(1);
    setenv("SDL_AUDIODRIVER", "dummy", 1); // tests must be silent
    Audio::record(true);

    if (!Application::instance())
        application = std::make_unique<PlainApplication>();
    setWindow(window, {0, 0, window.width, window.height});
    const auto stage = Scene::create();
    scene = stage;
    FrameLoop::start();
    Screen::replace(stage);
    // The first frame enters the scene. In the second one the engine ignores the length that a test gives it.
    step(0);
    step(0);
}

Bench::~Bench() {
    Engine::shared().clear();
}

void Bench::setWindow(Size window, Rect safeArea) {
    Engine::shared().setFrameSize(window);
    Engine::shared().setSafeArea(safeArea);
}

void Bench::step(float seconds) {
    clock += seconds;
    const double whole = std::floor(clock + 1e-4);
    clock -= whole;
    Clock::advance(static_cast<std::int32_t>(whole));
    Engine::shared().step(seconds);
}

void Bench::run(float seconds) {
    for (long frames = std::lround(seconds * 60); frames > 0; --frames)
        step();
}

void Bench::wait(float seconds, float frame) {
    constexpr float kTolerance = 1e-3f; // for the rounding of summed frames
    for (float time = 0; time < seconds - kTolerance; time += frame)
        step(frame);
}

void Bench::press(Vec2 location, int finger) {
    fingers[finger] = location;
    Engine::shared().touchBegan(finger, location);
}

void Bench::move(Vec2 location, int finger) {
    fingers[finger] = location;
    Engine::shared().touchMoved(finger, location);
}

void Bench::release(int finger) {
    Engine::shared().touchEnded(finger, fingers[finger]);
}

void Bench::cancel(int finger) {
    Engine::shared().touchCancelled(finger, fingers[finger]);
}

void Bench::tap(Vec2 location) {
    constexpr int kFrames = 5;
    const Vec2 roll = Vec2{0.011f, -0.013f} * Screen::size().width;
    press(location);
    for (int i = 1; i <= kFrames && !Engine::shared().isStopped(); ++i) {
        step(0);
        move(location + roll * (static_cast<float>(i) / kFrames));
    }
    release();
}

Vec2 Bench::look(Vec2 location) {
    while (!Engine::shared().isStopped() && !Engine::shared().takesTouch(location))
        step();
    return location;
}

void Bench::drag(Vec2 from, Vec2 to) {
    constexpr int kSteps = 15;
    press(from);
    for (int i = 1; i <= kSteps; ++i) {
        step();
        move(from + (to - from) * (static_cast<float>(i) / kSteps));
    }
    release();
}

void Bench::back() {
    Engine::shared().keyReleased(KeyEvent::kBack);
}

Vec2 Bench::middle(const Node& node) {
    return node.toWindow(node.contentSize().center());
}

void Bench::tap(std::string_view text) {
    const Label* found = label(text);
    ASSERT_TRUE(found) << "no label \"" << text << "\" among: " << testing::PrintToString(texts());
    tap(*found);
}

static void collect(Node& node, std::vector<Node*>& found) {
    if (!node.isShown())
        return;
    const auto& children = node.children();
    auto child = children.begin();
    for (; child != children.end() && (*child)->z() < 0; ++child)
        collect(**child, found);
    found.push_back(&node);
    for (; child != children.end(); ++child)
        collect(**child, found);
}

std::vector<Node*> Bench::visibleNodes() const {
    std::vector<Node*> found;
    if (Screen::scene())
        collect(*Screen::scene(), found);
    return found;
}

std::vector<std::string> Bench::texts() const {
    std::vector<std::string> result;
    for (const Label* label : all<Label>())
        result.push_back(label->text());
    return result;
}

Label* Bench::label(std::string_view text) const {
    for (Label* label : all<Label>())
        if (label->text() == text)
            return label;
    return nullptr;
}

void Bench::useTitle() {
    Files::setAssetFolder(TITLE_FOLDER);
}

void Bench::writeAsset(const std::string& name, std::string_view content) {
    const std::string path = assets.path + name;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::ofstream(path, std::ios::binary) << content;
}

void Bench::writePicture(const std::string& name, int width, int height) {
    const Bitmap white{width, height, Pixels(std::size_t(width) * height * 4, 255)};
    std::filesystem::create_directories(std::filesystem::path(assets.path + name).parent_path());
    ASSERT_TRUE(Texture::writePng(assets.path + name, white));
}
