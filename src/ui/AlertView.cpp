#include "ui/AlertView.h"

#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"

namespace {

constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr PictureSpot kWindow{Folders::kImagesStore, "bg-sub-window-back.png"};
constexpr Size kWindowWithoutPicture{560, 420};

// The title's box is as wide as the window, the message narrower by its margin. The title's shift counts from
// the window's top edge.
constexpr TextSpot kTitle{.fontSize = 30, .shift = {0, -40}, .box = {0, 40}, .outline = 2};
constexpr TextSpot kMessage{.fontSize = 30, .shift = {0, 20}, .z = 1, .outline = 2};
constexpr float kMessageMargin = 100; // in pixels, both sides together
constexpr float kMessageRoom = 220;   // between title and buttons

constexpr Vec2 kButtonsShift{0, -130};
constexpr float kButtonGap = 25;
constexpr TextSpot kAnswer{.fontSize = 28, .shift = {0, 5}, .outline = 2}; // on its button
constexpr float kAnswerMargin = 24;

constexpr Vec2 kCrossShift{5, -50}; // from the window's top left corner to the cross's
constexpr int kCrossLayer = 2;

constexpr float kEntranceDelay = 1, kEntranceSeconds = 0.35f;
constexpr int kConfetti = 7751, kConfettiLayer = 10;
constexpr float kConfettiScale = 0.36f, kConfettiHeight = 150, kConfettiSeconds = 1;

} // namespace

std::shared_ptr<AlertView> AlertView::create(const std::string& title, const std::string& message,
                                             AlertViewDelegate* delegate) {
    return makeNode<AlertView>(title, message, delegate);
}

bool AlertView::init(const std::string& title, const std::string& message, AlertViewDelegate* listener) {
    delegate = listener;
    add(StorePanel::createBackdrop());
    contentNode = add(Node::create());
    const Size size{Screen::safeArea().width, Screen::safeArea().height};
    for (Node* node : {static_cast<Node*>(this), contentNode.get()}) {
        node->setContentSize(size);
        node->setAnchor(kMiddle);
        node->setPosition(size.center());
    }

    const Layout layout(*contentNode);
    windowSprite = layout.picture(kWindow);
    loadTexts(title, message);
    buttonMenu = contentNode->add(Menu::create());
    buttonMenu->setPosition(layout.point(kMiddle, kButtonsShift));
    loadCrossButton();
    listenTouches({
        .began = [](const Touch&) { return true; },
        .ended = [this](const Touch& touch) { onTouchEnded(touch); },
        .isWindow = true,
    });
    return true;
}

Size AlertView::windowSize() const {
    return windowSprite ? windowSprite->contentSize() : kWindowWithoutPicture;
}

void AlertView::loadTexts(const std::string& title, const std::string& message) {
    const Layout layout(*contentNode);
    TextSpot heading = kTitle;
    heading.shift.y += windowSize().height / 2;
    heading.box.width = windowSize().width;
    titleLabel = layout.text(heading, title);
    titleLabel->setBold(true);

    fitLines(*layout.text(kMessage, message),
             {windowSize().width * layout.unit() - kMessageMargin, kMessageRoom * layout.unit()});
}

void AlertView::loadCrossButton() {
    auto button = StorePanel::createCrossButton(Folders::kReplaceButton + "btn-cross-normal.png");
    button->setCallback([this](MenuItem& sender) { crossCallBack(&sender); });
    crossButton = button;
    const Size cross = button->contentSize(), window = windowSize();
    const Vec2 corner{(cross.width - window.width) / 2, (window.height - cross.height) / 2};
    contentNode->add(Menu::create({button}), kCrossLayer)
        ->setPosition(Layout(*contentNode).point(kMiddle, corner + kCrossShift));
}

void AlertView::onTouchEnded(const Touch& touch) {
    const bool isUnseen = scale() == 0; // before its entrance
    if (!isUnseen && !(windowSprite && windowSprite->covers(touch.location)) &&
        TagManager::lockHudButtons() == 0)
        crossCallBack(nullptr);
}

void AlertView::addButtonWithTitle(const std::string& title) {
    auto item = StorePanel::createButton(Folders::kImagesButton + "btn-alert-view2.png");
    if (item->normalPicture()) {
        const auto label = Layout(*item, Layout::Units::Own).text(kAnswer, title);
        label->setBold(true);
        fitText(*label, item->contentSize().width - kAnswerMargin);
    } else {
        item = StorePanel::createTextButton(title, kAnswer.fontSize);
    }
    item->setScale(GameApplication::sharedApplication()->deviceScale);
    item->setTag(static_cast<int>(buttonMenu->children().size()));
    item->setCallback([this](MenuItem& sender) { buttonCallBack(&sender); });
    buttonMenu->add(item);
    buttonMenu->alignInRow(kButtonGap * item->scale());
}

void AlertView::hideCrossButton() {
    crossButton->setVisible(false);
}

void AlertView::show() {
    if (buttonMenu->children().empty())
        addButtonWithTitle("OK");
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (!hud)
        return Log::line("No alert before there is a HUD: " + titleLabel->text());
    hud->add(std::static_pointer_cast<AlertView>(shared_from_this()), HudLayers::kAlert);
}

void AlertView::buttonCallBack(MenuItem* sender) {
    if (const auto alive = delegate.lock())
        alive->alertViewCallBack(alertTag, sender ? sender->tag() : 0);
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
            act::moveTo(kEntranceSeconds, Layout(*this).point(kMiddle, {})),
        }),
    }));
}

void AlertView::loadConfetti() {
    Audio::playEffect(Folders::kReplaceSound + "confetti.mp3");
    const auto confetti = Objects::loadSkeleton(Folders::kReplaceSkeletalAnimationIdleGame, kConfetti);
    if (!confetti)
        return;
    const Layout layout(*contentNode);
    confetti->setScale(kConfettiScale * layout.unit());
    confetti->setPosition(layout.point({0.5f, 0}, {0, kConfettiHeight}));
    confetti->play("1", false);
    confetti->run(act::sequence({act::delay(kConfettiSeconds), act::removeSelf()}));
    contentNode->add(confetti, kConfettiLayer);
}
