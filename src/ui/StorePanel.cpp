#include "ui/StorePanel.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "ui/HudNode.h"
#include "ui/RewardedVideo.h"

#include <algorithm>

namespace {

// In design points.
constexpr float kTitleFontSize = 36;
constexpr float kTitleHeight = 100;
constexpr float kTitleBelowPanelTop = 35;
constexpr float kTitleBelowWindowTop = 40;
constexpr float kCrossMargin = 5;
constexpr float kBottomMargin = 4; // below a window that had to shrink

constexpr int kBackdropLayer = -1, kTopBarLayer = 1, kHeadLayer = 2;

} // namespace

bool StorePanel::init() {
    application = GameApplication::sharedApplication();
    Rect safeArea = Screen::safeArea();
    panelSize = {safeArea.width, safeArea.height};
    setContentSize(panelSize);
    return true;
}

bool StorePanel::initWithTouch() {
    if (!StorePanel::init())
        return false;
    setTouchEnable();
    return true;
}

bool StorePanel::initWithSmallWindow() {
    if (!initWithTouch())
        return false;
    isSmallWindow = true;
    return true;
}

void StorePanel::setTouchEnable() {
    listenTouches({
        .began = [this](const Touch& touch) { return onTouchBegan(touch); },
        .moved = [this](const Touch& touch) { onTouchMoved(touch); },
        .ended = [this](const Touch& touch) { onTouchEnded(touch); },
        .cancelled = [this](const Touch& touch) { onTouchCancelled(touch); },
        .isWindow = true,
    });
}

void StorePanel::coverMainScreen() {
    isCover = true;
    if (auto* const hud = dynamic_cast<HudNode*>(parent()))
        hud->updateCover();
}

float StorePanel::unitToFit(Size needed) {
    const Rect room = Screen::safeArea();
    float unit = GameApplication::sharedApplication()->deviceScale;
    if (needed.width * unit > room.width)
        unit = room.width / needed.width;
    if (needed.height * unit > room.height)
        unit = room.height / needed.height;
    return unit;
}

Weak<Node> StorePanel::addField(Size needed, int z) {
    const float unit = unitToFit(needed);
    const auto field = add(Node::create(), z);
    field->setScale(unit);
    field->setContentSize({panelSize.width / unit, panelSize.height / unit});
    return field;
}

void StorePanel::loadBackgroundColor() {
    backdropLayer = add(createBackdrop(), kBackdropLayer);
}

void StorePanel::loadBackground() {
    loadBackground(Folders::kReplaceStore + "bg-store-panel-large.png");
}

void StorePanel::loadBackground(const std::string& file) {
    removeChild(backgroundSprite);
    auto sprite = Sprite::create(file);
    backgroundSprite = sprite;
    if (!sprite || sprite->contentSize().width <= 0)
        return;
    Size window = Screen::size();
    Rect safeArea = Screen::safeArea();
    sprite->setScale(window.width / sprite->contentSize().width,
                     window.height / sprite->contentSize().height);
    sprite->setPosition(window.width / 2 - safeArea.x, window.height / 2 - safeArea.y);
    add(sprite);
}

void StorePanel::loadSmallBackground(const std::string& file) {
    removeChild(backgroundSprite);
    auto sprite = Sprite::create(file);
    backgroundSprite = sprite;
    if (!sprite)
        return;
    sprite->setScale(application->deviceScale);
    sprite->setPosition(panelSize.center());
    add(sprite);
}

void StorePanel::loadTopBar() {
    loadTopBar(Folders::kReplaceStore + "bg-store-panel-large-top.png");
}

void StorePanel::loadTopBar(const std::string& file) {
    auto sprite = Sprite::create(file);
    topBarSprite = sprite;
    if (!sprite || sprite->contentSize().width <= 0)
        return;
    Size window = Screen::size();
    sprite->setScale(window.width / sprite->contentSize().width, application->deviceScale);
    sprite->setPosition(window.width / 2 - Screen::safeArea().x,
                        panelSize.height - sprite->scaledSize().height / 2);
    extendIntoCutOut(*sprite);
    add(sprite, kTopBarLayer);
}

void StorePanel::loadTitle(const std::string& text) {
    removeChild(titleLabel);
    float scale = application->deviceScale;
    auto label = createLabel(text, kTitleFontSize * scale);
    label->setBox(
        {panelSize.width, hasChild(topBarSprite) ? topBarSprite->scaledSize().height : kTitleHeight * scale});
    const float belowTop = isSmallWindow && backgroundSprite ? kTitleBelowWindowTop : kTitleBelowPanelTop;
    label->setPosition(panelSize.width / 2, (panelSize.height + frameSize().height) / 2 - belowTop * scale);
    label->setColor(kBlack);
    titleLabel = add(label, kHeadLayer);
}

void StorePanel::loadCrossButton() {
    loadCrossButton(Folders::kReplaceButton + "btn-cross-normal.png");
}

void StorePanel::loadCrossButton(const std::string& file) {
    auto button = createCrossButton(file);
    button->setCallback([this](MenuItem& sender) { crossCallBack(&sender); });
    crossButton = button;
    crossMenu = add(Menu::create({button}), kHeadLayer);

    const Size cross = button->scaledSize(), frame = frameSize();
    const float margin = kCrossMargin * application->deviceScale;
    crossMenu->setPosition((panelSize.width - frame.width + cross.width) / 2 + margin,
                           (panelSize.height + frame.height - cross.height) / 2 - margin);
}

Size StorePanel::frameSize() const {
    return isSmallWindow && backgroundSprite ? backgroundSprite->scaledSize() : panelSize;
}

void StorePanel::keepWindowBelow(float clearance, float headroom) {
    if (!backgroundSprite)
        return;
    const Rect window = backgroundSprite->boundingBox();
    const float bottom = window.y - kBottomMargin * application->deviceScale, top = window.top() + headroom;
    const float room = panelSize.height - clearance;
    if (top <= room || room <= 0)
        return;
    const float factor = std::min(1.f, room / (top - bottom));
    const Vec2 shift{panelSize.width * (1 - factor) / 2, room - top * factor};
    setScale(factor);
    setPosition(shift);
    if (backdropLayer) {
        backdropLayer->setScale(1 / factor);
        backdropLayer->setPosition((backdropLayer->position() - shift) * (1 / factor));
    }
}

void StorePanel::crossCallBack(MenuItem*) {
    Audio::playEffect(Folders::kReplaceSound + "market-cross.mp3");
    removeFromParentAndCleanup(true);
}

void StorePanel::removeFromParentAndCleanup(bool cleanup) {
    removeAllChildren(cleanup);
    Node::removeFromParentAndCleanup(cleanup);
}

bool StorePanel::onTouchBegan(const Touch&) {
    return true;
}

void StorePanel::onTouchMoved(const Touch&) {}

void StorePanel::onTouchCancelled(const Touch&) {}

void StorePanel::onTouchEnded(const Touch& touch) {
    if (!isSmallWindow || !hasChild(backgroundSprite) || RewardedVideo::isBusy())
        return;
    if (!backgroundSprite->boundingBox().contains(fromWindow(touch.location)))
        removeFromParentAndCleanup(true);
}
