#include "balljump/JumpScreen.h"

#include "balljump/Universal.h"
#include "balljump/chests/PGBoardKeys.h"
#include "balljump/run/JumpGameScene.h"
#include "core/GameApplication.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "services/Analytics.h"
#include "services/KALOFirebaseManager.h"
#include "ui/StorePanel.h"

#include <algorithm>

namespace {

constexpr float kRoadRise = 2 / 7.0f;
constexpr float kTabletWidth = 768;

// The place of the button's foot, not of its middle.
constexpr PictureSpot kShopButton{JumpScreen::kFolder, "buttonshop.png", {0.5f, 0}, {0, 30}, 1};

constexpr float kBreathSeconds = 0.5f;
constexpr int kBreathOpacity = 128;

} // namespace

void JumpScreen::open(StorePanel& panel, const std::string& reportedName) {
    panel.coverMainScreen();
    GameApplication::sharedApplication()->isGameScreenOpen = true;
    KALOFirebaseManager::sharedManager()->setCurrentScreen("Jump", reportedName);
}

void JumpScreen::returnToMine() {
    GameApplication::sharedApplication()->isGameScreenOpen = false;
    Audio::playMusic(GameApplication::getBackSound());
    // The panel that has just closed holds its pictures until the next frame.
    MainThread::post(Texture::dropUnused);
}

void JumpScreen::startRun() {
    sendPlainEvent("gaeHopTrio_Play");
    JumpGameScene::createPhysicsWorld();
}

void JumpScreen::loadScenery(StorePanel& panel) {
    panel.loadBackground(Universal::getResourceNameSuffixWithDevice(kFolder + "background", "png"));
}

void JumpScreen::loadDimmedScenery(StorePanel& panel) {
    loadScenery(panel);
    panel.add(StorePanel::createBackdrop());
}

void JumpScreen::addRoad(Node& field, float height) {
    const std::string file = Universal::getResourceNameSuffixWithDevice("background-path-", "png");
    const float width = Sprite::measure(kFolder + file).width;
    // A window that is wider than the picture gets another picture on each side.
    const int more = field.contentSize().width > width ? 1 : 0;
    for (int i = -more; i <= more; ++i)
        Layout(field, Layout::Units::Own)
            .picture({.folder = kFolder,
                      .file = file.c_str(),
                      .shift = {i * width, height + roadLift(field, 0.5f) + i * width * kRoadRise}});
}

float JumpScreen::roadLift(const Node& field, float share) {
    return std::max(field.contentSize().width - kTabletWidth, 0.0f) * (share - kBallAt.x) * kRoadRise;
}

void JumpScreen::addShopButton(Node& field, ItemCallback callback) {
    const auto button = Layout(field, Layout::Units::Own).button(kShopButton, std::move(callback));
    button->setName("btnShop");
    button->setY(button->contentSize().height / 2);
    if (PGBoardKeys::isUnlockedKeysFulled())
        startBlinking(*button, kInviting);
}

void JumpScreen::breathe(Node& node) {
    node.run(act::forever(
        act::sequence({act::fadeTo(kBreathSeconds, kBreathOpacity), act::fadeIn(kBreathSeconds)})));
}

Weak<Label> JumpScreen::addCaption(const Layout& layout, const TextSpot& spot, const std::string& text) {
    const auto label = layout.text(spot, text);
    label->setBold(true);
    StorePanel::addLabelShadow(*label);
    return label;
}
