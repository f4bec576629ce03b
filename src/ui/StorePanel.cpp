#include "ui/StorePanel.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "engine/Audio.h"
#include "engine/Input.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Screen.h"
#include "engine/Sprite.h"

namespace {

// In design points, times the device scale on screen.
constexpr float kTitleFontSize = 36;
constexpr float kTitleHeight = 100;
constexpr float kTitleBelowPanelTop = 35;
constexpr float kTitleBelowWindowTop = 40;
constexpr float kCrossMargin = 5;
constexpr float kCrossFontSize = 40;

constexpr int kBackdropOpacity = 127;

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
    });
}

void StorePanel::loadBackgroundColor() {
    auto layer = ColorLayer::create(kBlack, Screen::size());
    layer->setOpacity(kBackdropOpacity);
    layer->setPosition(Vec2{} - Vec2{Screen::safeArea().x, Screen::safeArea().y});
    backdropLayer = add(layer, -1);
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
    sprite->setPosition(panelSize.width / 2, panelSize.height / 2);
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
    add(sprite, 1);
}

void StorePanel::loadTitle(const std::string& text) {
    removeChild(titleLabel);
    float scale = application->deviceScale;
    auto label = createLabel(text, kTitleFontSize * scale);
    label->setBox(
        {panelSize.width, hasChild(topBarSprite) ? topBarSprite->scaledSize().height : kTitleHeight * scale});
    if (isSmallWindow && backgroundSprite)
        label->setPosition(panelSize.width / 2, panelSize.height / 2 +
                                                    backgroundSprite->scaledSize().height / 2 -
                                                    kTitleBelowWindowTop * scale);
    else
        label->setPosition(panelSize.width / 2, panelSize.height - kTitleBelowPanelTop * scale);
    label->setColor(kBlack);
    label->setAlignment(Align::Center, VerticalAlign::Center);
    titleLabel = add(label, 2);
}

void StorePanel::loadCrossButton() {
    loadCrossButton(Folders::kReplaceButton + "btn-cross-normal.png");
}

void StorePanel::loadCrossButton(const std::string& file) {
    float scale = application->deviceScale;
    auto button = createButton(file);
    if (button->contentSize() == Size{}) {
        auto sign = createLabel("X", kCrossFontSize);
        sign->setOutline(kBlack, 2);
        button = MenuItem::create(sign);
    }
    button->setScale(scale);
    button->setCallback([this](MenuItem& sender) { crossCallBack(&sender); });
    button->setTag(0);
    crossButton = button;

    auto menu = Menu::create({button});
    menu->alignInRow();
    Size cross = button->scaledSize();
    float margin = kCrossMargin * scale;
    if (isSmallWindow && backgroundSprite) {
        Size window = backgroundSprite->scaledSize();
        menu->setPosition(panelSize.width / 2 - window.width / 2 + cross.width / 2 + margin,
                          panelSize.height / 2 + window.height / 2 - cross.height / 2 - margin);
    } else {
        menu->setPosition(cross.width / 2 + margin, panelSize.height - cross.height / 2 - margin);
    }
    crossMenu = add(menu, 2);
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

void StorePanel::onTouchEnded(const Touch& touch) {
    if (!isSmallWindow || !hasChild(backgroundSprite))
        return;
    Vec2 middle = backgroundSprite->position();
    Size size = backgroundSprite->scaledSize();
    Rect window{middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
    if (!window.contains(fromWindow(touch.location)))
        removeFromParentAndCleanup(true);
}
