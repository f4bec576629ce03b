#include "ui/AlertView.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Input.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/Screen.h"
#include "engine/Skeleton.h"
#include "engine/Sprite.h"
#include "ui/StorePanel.h"

namespace {

constexpr int kLayer =
    1000; // on the HUD: above panels (15) and queued rewards (100), below the quit dialog (1100)
constexpr int kBackdropOpacity = 127;

// In design points, from the panel's middle.
constexpr Size kWindowWithoutPicture{560, 420};
constexpr float kFontSize = 30;
constexpr float kTitleHeight = 40;
constexpr float kMessageHeight = 200;
constexpr float kMessageMargin = 100; // in pixels, on both sides together
constexpr float kMessageShift = 20;
constexpr float kButtonsBelow = 130;
constexpr float kButtonGap = 25;
constexpr Size kCrossMargin{5, 50};

// In the button's own units.
constexpr float kAnswerFontSize = 28;
constexpr float kAnswerShift = 5;

constexpr float kEntranceDelay = 1;
constexpr float kEntranceSeconds = 0.35f;
constexpr float kConfettiScale = 0.36f;
constexpr float kConfettiHeight = 150;
constexpr float kConfettiSeconds = 1;

void whiteWithOutline(Label& label) {
    label.setColor(kWhite);
    label.setBold(true);
    label.setOutline(kBlack, 2);
}

} // namespace

std::shared_ptr<AlertView> AlertView::create(const std::string& title, const std::string& message,
                                             AlertViewDelegate* delegate) {
    return makeNode<AlertView>(title, message, delegate);
}

bool AlertView::init(const std::string& title, const std::string& message, AlertViewDelegate* listener) {
    if (!Node::init())
        return false;
    delegate = listener;
    float scale = GameApplication::sharedApplication()->deviceScale;
    Rect safeArea = Screen::safeArea();
    panelSize = {safeArea.width, safeArea.height};
    Vec2 middle{panelSize.width / 2, panelSize.height / 2};
    setContentSize(panelSize);
    setAnchor({0.5f, 0.5f});
    setPosition(middle);

    auto backdrop = ColorLayer::create(kBlack, Screen::size());
    backdrop->setOpacity(kBackdropOpacity);
    backdrop->setPosition(-safeArea.x, -safeArea.y);
    add(backdrop);

    auto content = Node::create();
    content->setContentSize(panelSize);
    content->setAnchor({0.5f, 0.5f});
    content->setPosition(middle);
    contentNode = add(content);

    Size window = kWindowWithoutPicture * scale;
    if (auto sprite = Sprite::create(Folders::kImagesStore + "bg-sub-window-back.png")) {
        sprite->setScale(scale);
        sprite->setPosition(middle);
        window = sprite->scaledSize();
        windowSprite = content->add(sprite);
    }

    auto heading = StorePanel::createLabel(title, kFontSize * scale);
    heading->setBox({window.width, kTitleHeight * scale});
    heading->setPosition(middle.x, middle.y + window.height / 2 - kTitleHeight * scale);
    whiteWithOutline(*heading);
    titleLabel = content->add(heading);

    auto text = StorePanel::createLabel(message, kFontSize * scale);
    text->setBox({window.width - kMessageMargin, kMessageHeight * scale});
    text->setPosition(middle.x, middle.y + kMessageShift * scale);
    text->setColor(kWhite);
    text->setOutline(kBlack, 2);
    messageLabel = content->add(text, 1);

    auto menu = Menu::create();
    menu->setPosition(middle.x, middle.y - kButtonsBelow * scale);
    buttonMenu = content->add(menu);

    loadCrossButton();
    setTouchEnable();
    return true;
}

void AlertView::loadCrossButton() {
    float scale = GameApplication::sharedApplication()->deviceScale;
    auto button = StorePanel::createButton(Folders::kReplaceButton + "btn-cross-normal.png");
    button->setScale(scale);
    button->setTag(0);
    button->setCallback([this](MenuItem& sender) { crossCallBack(&sender); });
    auto menu = Menu::create({button});
    menu->alignInRow();
    Size cross = button->scaledSize();
    Size window = windowSprite ? windowSprite->scaledSize() : panelSize;
    menu->setPosition((panelSize.width - window.width + cross.width) / 2 + kCrossMargin.width * scale,
                      (panelSize.height + window.height - cross.height) / 2 -
                          (windowSprite ? kCrossMargin.height : kCrossMargin.width) * scale);
    crossButton = button;
    contentNode->add(menu, 2);
}

void AlertView::setTouchEnable() {
    listenTouches({
        .began = [](const Touch&) { return true; },
        .ended =
            [this](const Touch& touch) {
                Size size = windowSprite ? windowSprite->contentSize() : Size{};
                bool inside = windowSprite && Rect{0, 0, size.width, size.height}.contains(
                                                  windowSprite->fromWindow(touch.location));
                if (!inside && TagManager::lockHudButtons() == 0)
                    crossCallBack(nullptr);
            },
    });
}

void AlertView::addButtonWithTitle(const std::string& title) {
    auto item = StorePanel::createButton(Folders::kImagesButton + "btn-alert-view2.png");
    auto label = StorePanel::createLabel(title, kAnswerFontSize);
    whiteWithOutline(*label);
    if (item->contentSize() == Size{}) {
        item = MenuItem::create(label);
    } else {
        Size size = item->contentSize();
        label->setBox(size);
        label->setPosition(size.width / 2, size.height / 2 + kAnswerShift);
        item->add(label);
    }
    item->setScale(GameApplication::sharedApplication()->deviceScale);
    item->setTag(static_cast<int>(buttonTitles.size()));
    item->setCallback([this](MenuItem& sender) { buttonCallBack(&sender); });
    buttonMenu->add(item);
    buttonTitles.push_back(title);
}

void AlertView::show() {
    if (buttonTitles.empty())
        addButtonWithTitle("OK");
    GameApplication* application = GameApplication::sharedApplication();
    buttonMenu->alignInRow(kButtonGap * application->deviceScale);
    if (!application->hud)
        return Log::line("No alert before there is a HUD: " + titleLabel->text());
    application->hud->add(std::static_pointer_cast<AlertView>(shared_from_this()), kLayer);
}

void AlertView::buttonCallBack(MenuItem* sender) {
    if (delegate)
        delegate->alertViewCallBack(alertTag, sender ? sender->tag() : 0);
    Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    removeFromParentAndCleanup(true);
}

void AlertView::crossCallBack(MenuItem*) {
    Audio::playEffect(Folders::kReplaceSound + "market-cross.mp3");
    removeFromParentAndCleanup(true);
}

void AlertView::showAnimation(Vec2 from) {
    setScale(0);
    contentNode->setScale(0);
    contentNode->setPosition(from);
    contentNode->run(act::sequence({
        act::delay(kEntranceDelay),
        act::call([this] {
            setScale(1);
            loadConfetti();
        }),
        act::together({
            act::scaleTo(kEntranceSeconds, 1),
            act::moveTo(kEntranceSeconds, {panelSize.width / 2, panelSize.height / 2}),
        }),
    }));
}

void AlertView::loadConfetti() {
    Audio::playEffect(Folders::kReplaceSound + "confetti.mp3");
    std::string file = Folders::kReplaceSkeletalAnimationIdleGame + "7751/7751a";
    auto confetti = Skeleton::create(file + ".json", file + ".atlas");
    if (!confetti)
        return;
    float scale = GameApplication::sharedApplication()->deviceScale;
    confetti->setScale(kConfettiScale * scale);
    confetti->setPosition(panelSize.width / 2, kConfettiHeight * scale);
    confetti->play("1", false);
    confetti->run(act::sequence({act::delay(kConfettiSeconds), act::removeSelf()}));
    contentNode->add(confetti, 10);
}
