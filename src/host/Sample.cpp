#include "host/Sample.h"

#include "engine/nodes/Controls.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Particles.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/nodes/TableView.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Application.h"
#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Random.h"
#include "engine/tree/Screen.h"
#include "engine/video/VideoView.h"

#include <algorithm>

namespace {

constexpr char kFont[] = "fonts/Baloo2 Bold.ttf";
const std::string kMine = "Images/IdleGame/";
const std::string kSkeletons = "Replace/SkeletalAnimation/IdleGame/";
const std::string kSettings = "Images/IdleGame/Store/SoundPanel/";

constexpr int kRows = 40;
constexpr Size kRow{560, 84};

// One of everything that the engine offers, on a small stage: a figure to send about, clouds, a film, a
// list to scroll, buttons, bars, a switch and sparks under the finger. Scaled so that 640 by 960 units fit
// into the safe area.
class SampleStage : public Node, public TableViewDataSource {
public:
    static std::shared_ptr<SampleStage> create() { return makeNode<SampleStage>(); }

    bool init() {
        const Size window = Screen::size();
        const Rect safe = Screen::safeArea();
        scale = std::min(safe.width / 640, safe.height / 960);
        size = {window.width / scale, window.height / scale};
        setScale(scale);
        ground = (safe.y + safe.height * 0.5f) / scale;
        top = safe.top() / scale;
        left = (safe.x + safe.width / 2) / scale - 320;

        loadSky();
        loadFigures();
        loadHead();
        loadList(safe.y / scale);
        listenTouches({.began = [this](const Touch& touch) {
            sparkle(fromWindow(touch.location));
            sendBuilder(fromWindow(touch.location).x);
            return true;
        }});
        Audio::playMusic("Replace/Sound/bg-music-idle-games.mp3");
        return true;
    }

    int numberOfCellsInTableView(TableView&) override { return kRows; }
    Size cellSizeForTable(TableView&) override { return kRow; }
    std::shared_ptr<TableCell> tableCellAtIndex(TableView& table, int index) override;

private:
    std::shared_ptr<Label> text(const std::string& words, float fontSize, Vec2 position) const {
        auto label = Label::create(words, kFont, fontSize);
        label->setAlignment(Align::Center, VerticalAlign::Center);
        label->setOutline(ColorAlpha(59, 36, 24), 2);
        label->setPosition(position);
        return label;
    }
    template <class T> Weak<T> place(const std::shared_ptr<T>& node, Vec2 position, int z = 0) {
        if (node)
            node->setPosition(position);
        return add(node, z);
    }

    void loadSky();
    void loadFigures();
    void loadHead();
    void loadList(float bottom);
    void sparkle(Vec2 position);
    void sendBuilder(float x);

    float scale = 1, ground = 0, top = 0, left = 0;
    Size size;
    Weak<Skeleton> builder;
    Weak<Progress> bar;
    Weak<Label> counter;
    int taps = 0;
};

void SampleStage::loadSky() {
    if (auto sky =
            place(Sprite::create(kMine + "Background/sky-bg.png"), {size.width / 2, ground - 60}, -10)) {
        sky->setAnchor({0.5f, 0});
        sky->setContentSize({size.width, std::max(size.height - ground + 60, 700.f)});
    }
    for (int i = 0; i < 3; ++i) {
        const float height = ground + 260 + 60 * static_cast<float>(i);
        const Vec2 start{-100, height}, end{size.width + 100, height};
        if (auto cloud = place(Sprite::create(kMine + "Background/cloud.png"), start, -9)) {
            cloud->setScale(1 - 0.2f * static_cast<float>(i));
            cloud->setX(size.width * static_cast<float>(i + 1) / 4);
            cloud->run(
                act::sequence({act::moveTo(15 + 8 * static_cast<float>(i), end),
                               act::forever(act::sequence({act::place(start), act::moveTo(30, end)}))}));
        }
    }
    const auto film = place(VideoView::create({160, 100}), {left + 20, ground + 110}, -4);
    film->play("Replace/Video/Ads/7678.mp4", true);
    if (auto keep = place(Sprite::create(kMine + "TagAB/warehouse.png"), {left + 500, ground - 6}, -5))
        keep->setAnchor({0.5f, 0});
}

void SampleStage::loadFigures() {
    if (auto figure = Skeleton::create("Images/Human/9919/9919b.json", "Images/Human/9919/9919b.atlas")) {
        figure->setScale(0.15f);
        figure->play("1", true);
        builder = place(figure, {left + 200, ground}, 1);
    }
    if (auto carrier =
            Skeleton::create(kSkeletons + "7306/TagAB/7306a.json", kSkeletons + "7306/TagAB/7306a.atlas")) {
        carrier->setScale(0.15f);
        carrier->play("1", true);
        carrier->run(act::forever(act::sequence({act::moveBy(2, {0, 30}), act::moveBy(2, {0, -30})})));
        place(carrier, {left + 330, ground + 190});
    }
}

void SampleStage::loadHead() {
    place(text("Everything at once", 38, {}), {left + 320, top - 50}, 5);
    counter = place(text("Tap anywhere", 26, {}), {left + 320, top - 92}, 5);

    // A bar that fills and empties, and a face that shows through a round stencil, with turning stripes
    // behind it.
    if (auto frame = place(Sprite::create("Replace/Store/progress-bar-bg.png"), {left + 420, top - 140}, 5)) {
        frame->setScale(0.55f);
        bar = frame->add(Progress::create(Sprite::create("Replace/Store/progress-bar.png")));
        bar->setPosition(frame->contentSize().center());
        bar->run(act::forever(act::sequence({act::progressTo(5, 100), act::progressTo(1, 0)})));
    }
    const Vec2 corner{left + 110, top - 160};
    auto window = StencilNode::create(Sprite::create("Images/MiniGame/LuckyGift/coin.png"));
    auto face = Sprite::create("Replace/SkeletalAnimation/Animal/FrontFace/pi2808b.png");
    if (window && face) {
        face->run(act::forever(act::sequence({act::moveBy(1, {0, 12}), act::moveBy(1, {0, -12})})));
        window->add(face);
        place(window, corner, 5);
    }
    if (auto spokes = DrawNode::create()) {
        for (int i = -2; i <= 2; ++i)
            spokes->addSegment({-30, 24 * static_cast<float>(i)}, {30, 24 * static_cast<float>(i)}, 3.5f,
                               {255, 197, 61, 160});
        spokes->run(act::forever(act::rotateBy(8, 360)));
        place(spokes, corner, 4);
    }
    if (auto coin = place(Sprite::create(kMine + "fly-coin.png"), {left + 590, top - 50}, 5))
        coin->run(act::forever(act::sequence({act::tiltTo(0.6f, {0, 180}), act::tiltTo(0.6f, {0, 360})})));
}

void SampleStage::loadList(float bottom) {
    const float height = ground - bottom - 90;
    place(ColorLayer::create(ColorAlpha(91, 74, 94), {size.width, ground}), {0, 0}, -2);
    place(TableView::create(this, {kRow.width, height}), {left + 40, bottom + 10}, 2);

    auto music = Switch::create(
        Sprite::create(kSettings + "switch-off.png"), Sprite::create(kSettings + "switch-on-copy.png"),
        Sprite::create(kSettings + "switch-off.png"), Sprite::create(kSettings + "switch.png"));
    if (music) {
        music->setChanged([](bool on) { Audio::setMusicVolume(on ? 1 : 0); });
        place(music, {left + 540, ground - 45}, 3);
    }
    place(text("Music", 28, {}), {left + 420, ground - 45}, 3);

    // A line of text that wanders through a narrow window.
    auto ticker = ClipNode::create({0, 0, 300, 50});
    auto line = text("Scroll the list, press its buttons, send the builder about.", 24, {});
    const float half = line->contentSize().width / 2;
    line->setPosition(300 + half, 25);
    line->run(act::forever(act::sequence({act::place({300 + half, 25}), act::moveTo(12, {-half, 25})})));
    ticker->add(line);
    place(ticker, {left + 40, ground - 70}, 3);
}

std::shared_ptr<TableCell> SampleStage::tableCellAtIndex(TableView& table, int index) {
    auto cell = table.dequeueCell();
    if (cell)
        cell->removeAllChildren();
    else
        cell = TableCell::create();
    if (auto ground = Sprite::create(kMine + "Store/IdleLevelUp/others-level-up-cell.png")) {
        ground->setContentSize({kRow.width, kRow.height - 6});
        ground->setPosition(kRow.center());
        cell->add(ground);
    }
    auto label = text("Row " + std::to_string(index + 1), 28, {170, kRow.height / 2});
    cell->add(label, 1);

    auto button = MenuItem::create("Replace/Button/btn-rect-green.png");
    button->add(text("Press", 28, button->contentSize().center()));
    button->setCallback([this, words = Weak<Label>(label)](MenuItem& item) {
        Audio::playEffect("Replace/Sound/tap-button.mp3");
        item.run(
            act::sequence({act::scaleTo(0.07f, 1.15f), act::scaleTo(0.1f, 0.85f), act::scaleTo(0.125f, 1)}));
        if (words)
            words->setText("Pressed");
        sparkle(fromWindow(item.toWindow({75, 30})));
    });
    auto menu = Menu::create({button});
    menu->setPosition(kRow.width - 110, kRow.height / 2);
    cell->add(menu, 1);
    return cell;
}

void SampleStage::sparkle(Vec2 position) {
    ParticleStyle style;
    style.picture = "Images/Particles/par-star-five-head.png";
    style.total = 40;
    style.life = 0.6f;
    style.lifeVariance = 0.2f;
    style.speed = 160;
    style.speedVariance = 80;
    style.gravity = {0, -200};
    style.startSize = 26;
    style.startSizeVariance = 8;
    style.endSize = 4;
    style.endColor.alpha = 0;
    style.removeWhenFinished = true;
    place(Particles::create(style), position, 9);
    ++taps;
    counter->setText(std::to_string(taps) + (taps == 1 ? " tap" : " taps"));
}

void SampleStage::sendBuilder(float x) {
    if (!builder)
        return;
    constexpr float kPace = 160; // per second
    const float way = std::clamp(x, left + 40, left + 600) - builder->position().x;
    builder->stopActions();
    builder->setScale(way > 0 ? -0.15f : 0.15f, 0.15f); // the figure is drawn facing left
    builder->play("3", true);
    builder->run(act::sequence(
        {act::moveBy(std::abs(way) / kPace, {way, 0}), act::call([this] { builder->play("1", true); })}));
}

class SampleApplication : public Application {
    bool launched() override {
        if (!View::isOpen())
            View::open("Sample");
        View::setDesignSize(View::frameSize());
        auto scene = Scene::create();
        scene->add(SampleStage::create());
        Screen::run(scene);
        return true;
    }
    void enteredBackground() override {
        FrameLoop::stop();
        Audio::pauseMusic();
        Audio::pauseAllEffects();
    }
    void enteredForeground() override {
        FrameLoop::start();
        Audio::resumeMusic();
        Audio::resumeAllEffects();
    }
};

} // namespace

Application* createSampleApplication() {
    return new SampleApplication;
}
