#include "balljump/JumpTitleScene.h"

#include "balljump/JumpScreen.h"
#include "balljump/NativeInterface.h"
#include "balljump/Universal.h"
#include "balljump/run/BallBody.h"
#include "balljump/run/SpawnManager.h"
#include "core/Localized.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "mine/hud/GameHud.h"
#include "mine/hud/PanelId.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"

namespace {

using JumpScreen::kBallAt;
using JumpScreen::kFolder;
using NativeInterface::Sound;

constexpr Size kRoom{640, 840};
constexpr float kRoadHeight = -175;
constexpr PictureSpot kShadow{kFolder, "shadow.png", kBallAt, {0, -150}, 1};
constexpr Vec2 kBallShift{0, -100};
constexpr int kBallLayer = 2;
constexpr TextSpot kPrompt{.fontSize = 70, .z = 100, .outline = 4};

// The logo drops from one logo height above the top edge to two thirds of a logo height below that edge.
constexpr float kLogoScale = 0.5f, kLogoDepth = 1 / 1.5f, kLogoSeconds = 0.25f;
constexpr int kLogoLayer = 1;

} // namespace

void JumpTitleScene::prepareGame() {
    using namespace Universal;
    selectedPngNo = getSelectedBallCharacterId();
    DEVICE = screenClassOf(Screen::safeArea().width, Screen::safeArea().height, deviceScale());
    setCoins(0);
    drawBackground();

    NativeInterface::preloadEffects();
    SpawnManager::preload();
    BallBody::preload();
}

bool JumpTitleScene::init() {
    if (!initWithTouch())
        return false;
    prepareGame();
    NativeInterface::playSound(Sound::Music);
    JumpScreen::loadScenery(*this);
    loadCrossButton();

    Node& field = *addField(kRoom);
    const Layout layout(field, Layout::Units::Own);
    JumpScreen::addRoad(field, kRoadHeight);
    loadLogo(field);
    JumpScreen::addShopButton(field, [this](MenuItem&) { menuShopCallback(); });
    layout.picture(kShadow);
    if (const auto ball = field.add(Sprite::create(Universal::getCurrentBall().image), kBallLayer)) {
        ball->setScale(BallBody::kScale);
        ball->setPosition(layout.point(kBallAt, kBallShift));
    }
    const std::string prompt = localized("Tap to play");
    JumpScreen::breathe(*JumpScreen::addCaption(layout, kPrompt, prompt));

    JumpScreen::open(*this, "JumpTitleScene");
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent("HTX_open", "HTX");
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kBallJump);
    return true;
}

void JumpTitleScene::loadLogo(Node& field) {
    const std::string file = Universal::getResourceNameSuffixWithDevice(kFolder + "logo", "png");
    const auto logo = field.add(Sprite::create(file), kLogoLayer);
    if (!logo)
        return;
    logo->setScale(kLogoScale);
    const Layout layout(field, Layout::Units::Own);
    const float height = logo->scaledSize().height;
    logo->setPosition(layout.point({0.5f, 1}, {0, height}));
    logo->run(act::moveTo(kLogoSeconds, layout.point({0.5f, 1}, {0, -height * kLogoDepth})));
}

void JumpTitleScene::onTouchEnded(const Touch&) {
    loadGamePlay();
}

void JumpTitleScene::loadGamePlay() {
    StorePanel::removeFromParentAndCleanup(true);
    JumpScreen::startRun();
}

void JumpTitleScene::menuShopCallback() {
    NativeInterface::playSound(Sound::Click);
    StorePanel::removeFromParentAndCleanup(true);
    GameHud::loadStorePanel(PanelId::kBallShop);
}

void JumpTitleScene::removeFromParentAndCleanup(bool cleanup) {
    StorePanel::removeFromParentAndCleanup(cleanup);
    JumpScreen::returnToMine();
}
