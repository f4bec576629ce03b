#include "app/IntroScene.h"

#include "app/MainApplication.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr float kSeconds = 5;

const ColorAlpha kBackdrop{255, 255, 255, 127};
constexpr int kControlsZ = 2;

// The button stands on this spot; the bar and the label are placed from the button's middle.
constexpr PictureSpot kPlayButton{
    Folders::kReplaceButton, "btn-green-ad.png", {0.5f, 0}, {0, 20}, kControlsZ};
constexpr TextSpot kPlayCaption{.fontSize = 50, .shift = {0, 10}};
const ColorAlpha kPlayOutline{12, 110, 0};
constexpr float kPlayOutlineWidth = 3;
constexpr float kPulseRest = 0.5f, kPulseScale = 0.85f, kPulseTintSeconds = 0.5f;
constexpr Color kPulseTint{150, 150, 150};

constexpr PictureSpot kBarFrame{
    .folder = Folders::kReplaceStore, .file = "progress-bar-bg.png", .z = kControlsZ};
constexpr char kBarFilling[] = "progress-bar.png";

constexpr float kLabelFontSize = 60, kLabelHeight = 90, kLabelAboveBar = 75, kLabelOutlineWidth = 2;
constexpr float kBlinkRest = 0.05f, kBlinkSeconds = 0.5f, kDotSeconds = 0.5f;
constexpr const char* kLoadingTexts[] = {"Loading...", "Loading   ", "Loading.  ", "Loading.. "};

Weak<IntroScene> current;

} // namespace

std::shared_ptr<Scene> IntroScene::createScene() {
    auto scene = Scene::create();
    scene->add(ColorLayer::create(kBackdrop, Screen::size()), -1);
    scene->add(create());
    return scene;
}

IntroScene* IntroScene::sharedManager() {
    return current;
}

bool IntroScene::init() {
    if (!StorePanel::init())
        return false;
    current = this;
    setPosition(Screen::safeArea().x, Screen::safeArea().y);
    loadBackground(Folders::kReplaceStore + "IntroScene-bg.png");
    const Vec2 buttonPlace = loadPlayButton();
    loadLoadingLabel(buttonPlace);
    loadProgressBar(buttonPlace);

    once("callInitializeOthersThread", 0, [this] { callInitializeOthersThread(); });
    once("animationComplete", kSeconds, [this] { animationComplete(); });
    return true;
}

Vec2 IntroScene::loadPlayButton() {
    playButton = Layout(*this).button(kPlayButton, [this](MenuItem&) { playCallBack(); });
    Node& menu = *playButton->parent();
    menu.setY(menu.position().y + playButton->scaledSize().height / 2);
    playButton->setVisible(false);

    const auto caption = Layout(*playButton, Layout::Units::Own).text(kPlayCaption, "Play");
    caption->setOutline(kPlayOutline, kPlayOutlineWidth);
    caption->setName("lblCenterText");

    // `small` and `large` are scales, and serve as the seconds of the two movements as well.
    const float large = application->deviceScale, small = kPulseScale * large;
    playButton->run(act::forever(
        act::sequence({act::delay(kPulseRest), act::scaleTo(small, small), act::scaleTo(large, large)})));
    playButton->run(
        act::forever(act::sequence({act::delay(kPulseRest), act::tintTo(kPulseTintSeconds, kPulseTint),
                                    act::tintTo(kPulseTintSeconds, kWhite)})));
    return menu.position();
}

void IntroScene::loadLoadingLabel(Vec2 buttonPlace) {
    const float scale = application->deviceScale;
    loadingLabel = add(createLabel(kLoadingTexts[0], kLabelFontSize * scale), kControlsZ);
    // Aligned left in a box as wide as the panel, so that the word stays where it is when dots come and go.
    const float textWidth = loadingLabel->contentSize().width;
    loadingLabel->setPosition(buttonPlace + Vec2{(panelSize.width - textWidth) / 2, kLabelAboveBar * scale});
    loadingLabel->setBox({panelSize.width, kLabelHeight * scale});
    loadingLabel->setAlignment(Align::Left);
    loadingLabel->setColor(kBlack);
    loadingLabel->setOutline(kWhite, kLabelOutlineWidth);
    loadingLabel->run(
        act::forever(act::sequence({act::delay(kBlinkRest), act::tintTo(kBlinkSeconds, kWhite),
                                    act::tintTo(kBlinkSeconds, kBlack), act::delay(kBlinkRest)})));
}

void IntroScene::loadProgressBar(Vec2 place) {
    progressBack = Layout(*this).picture(kBarFrame);
    if (!progressBack)
        return;
    progressBack->setPosition(place);
    if (const auto bar =
            progressBack->add(Progress::create(Sprite::create(kBarFrame.folder + kBarFilling)))) {
        bar->setPosition(progressBack->contentSize().center());
        bar->run(act::progressFromTo(kSeconds, 0, 100));
    }
}

void IntroScene::callInitializeOthersThread() {
    MainApplication* game = MainApplication::shared();
    // Called on the worker, which must not touch the scene: the main thread may remove it at any time.
    game->completionHandler = [](bool isDone) {
        MainThread::post([isDone] {
            if (current && isDone)
                current->workerDone = true;
            handOverWhenReady();
        });
    };
    game->startWorker([game] { game->initializeOthers(); });
}

void IntroScene::animationComplete() {
    animationDone = true;
    if (!workerDone) {
        loadingLabel->setVisible(false);
        if (progressBack)
            progressBack->setVisible(false);
        playButton->setVisible(true);
    }
    MainThread::post(handOverWhenReady);
}

void IntroScene::playCallBack() {
    loadingLabel->setVisible(true);
    playButton->setVisible(false);
}

void IntroScene::visibleLoading() {
    loadingLabel->setVisible(true);
    every("updateLoading", kDotSeconds, [this] { updateLoading(); });
}

void IntroScene::updateLoading() {
    const auto* shown = std::ranges::find(kLoadingTexts, loadingLabel->text());
    if (shown != std::end(kLoadingTexts))
        loadingLabel->setText(++shown == std::end(kLoadingTexts) ? kLoadingTexts[0] : *shown);
}

void IntroScene::handOverWhenReady() {
    if (current && current->workerDone && current->animationDone)
        callGameNode();
}

void IntroScene::callGameNode() {
    if (current)
        current->removeFromParent();
    MainApplication::shared()->showMainScene();
}

void IntroScene::removeFromParentAndCleanup(bool cleanup) {
    current = nullptr;
    cancelTimers();
    StorePanel::removeFromParentAndCleanup(cleanup);
}
