#include "features/walk/GameScene.h"

#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Screen.h"
#include "features/walk/GameView.h"
#include "mine/builder/VirtualJoystick.h"
#include "mine/builder/VirtualJoystickSkinnedBase.h"
#include "ui/Layout.h"
#include "ui/StorePanel.h"

namespace {

constexpr int kStartCoins = 200;

constexpr Color kEarth{215, 152, 95}; // around the meadow, where the window is higher
constexpr Rect kStickWithoutPicture{0, 0, 160, 160};

constexpr float kCrossMargin = 5;
constexpr PictureSpot kBar{Folders::kImagesResourceBar, "cash-progress-bar.png", {1, 1}, {-110, -60}};
constexpr TextSpot kCoins{.fontSize = 32, .at = kBar.at, .shift = {-96, -60}};
constexpr Vec2 kCoinIcon{-68, 0}; // from the bar's middle
constexpr float kCoinIconWidth = 44;

Weak<GameScene> current;

} // namespace

std::shared_ptr<Scene> GameScene::createScene() {
    auto scene = Scene::create();
    scene->add(create());
    return scene;
}

GameScene* GameScene::sharedManager() {
    return current;
}

bool GameScene::init() {
    current = this;
    setContentSize(Screen::size());
    add(ColorLayer::create(kEarth, Screen::size()));
    world = add(GameView::create(this));
    loadJoystick();

    const Rect area = Screen::safeArea();
    const auto safeArea = add(Node::create());
    safeArea->setPosition(area.x, area.y);
    safeArea->setContentSize({area.width, area.height});
    loadScoreBar(*safeArea);
    loadCrossButton(*safeArea);

    eachFrame("update", [this] { world->steer(joystick->getVelocity()); });
    return true;
}

// Not `MineJoystick`, whose release triggers the circle on which the builder stands in the mine.
void GameScene::loadJoystick() {
    const auto stick = VirtualJoystick::create(kStickWithoutPicture);
    stick->setOnTouchVisible(true);
    joystick = stick;

    const auto skin = add(VirtualJoystickSkinnedBase::create());
    skin->setBackgroundSprite(Sprite::create(Folders::kImagesJoystick + "joystick-back.png"));
    skin->setThumbSprite(Sprite::create(Folders::kImagesJoystick + "joystick-stick.png"));
    skin->setJoystick(stick);
    skin->setVisible(false);
}

void GameScene::loadCrossButton(Node& safeArea) {
    const auto cross = StorePanel::createCrossButton(Folders::kReplaceButton + "btn-cross-normal.png");
    cross->setName("btnLeaveWalk");
    cross->setCallback([this](MenuItem&) { crossCallBack(); });
    const Size size = cross->scaledSize();
    safeArea.add(Menu::create({cross}))
        ->setPosition(Layout(safeArea).point({0, 1}, {kCrossMargin, -kCrossMargin}) +
                      Vec2{size.width / 2, -size.height / 2});
}

void GameScene::loadScoreBar(Node& safeArea) {
    const Layout layout(safeArea);
    layout.picture(kBar);
    layout.picture(Folders::kImagesResourceBar + "cash.png", kCoinIconWidth, kBar.at, kBar.shift + kCoinIcon);
    coinLabel = layout.text(kCoins, "");
    coinLabel->setName("lblCoins");
    addToCoinRes(kStartCoins);
}

void GameScene::addToCoinRes(int delta) {
    coinCount += delta;
    coinLabel->setText(std::to_string(coinCount));
}

// In the gallery the walk has no scene of its own to pop.
void GameScene::crossCallBack() {
    Audio::playEffect(Folders::kReplaceSound + "market-cross.mp3");
    if (parent() == Screen::scene())
        Screen::pop();
    removeFromParent();
}
