#include "ui/ScrollableButton.h"

#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"

namespace {

constexpr Color kPressedColor{166, 166, 166};

Weak<ScrollableButton> pressedButton; // at most one in the whole game

} // namespace

std::shared_ptr<ScrollableButton> ScrollableButton::create(const std::string& image) {
    return create(image, image);
}

std::shared_ptr<ScrollableButton> ScrollableButton::create(const std::string& normal,
                                                           const std::string& selected) {
    return makeNode<ScrollableButton>(Sprite::create(normal), normal, selected);
}

std::shared_ptr<ScrollableButton> ScrollableButton::create(const std::string& normal,
                                                           const std::string& selected,
                                                           const std::string& title, float size) {
    auto button = create(normal, selected);
    auto label = StorePanel::createLabel(title, size);
    label->setName("lblTitle");
    label->setColor(kBlack);
    button->add(label);
    return button;
}

std::shared_ptr<ScrollableButton> ScrollableButton::create(const std::shared_ptr<Sprite>& sprite) {
    return makeNode<ScrollableButton>(sprite, std::string(), std::string());
}

bool ScrollableButton::init(const std::shared_ptr<Sprite>& sprite, const std::string& normal,
                            const std::string& selected) {
    if (!Node::init())
        return false;
    normalImage = normal;
    pressedImage = selected;
    if (sprite) {
        sprite->setAnchor({0.5f, 0.5f});
        sprite->setPosition(0, 0);
        normalColor = sprite->color();
        setContentSize(sprite->contentSize());
        imageSprite = add(sprite);
    }
    listenTouches({
        .began = [this](const Touch& touch) { return onTouchBegan(touch); },
        .moved = [this](const Touch& touch) { onTouchMoved(touch); },
        .ended = [this](const Touch& touch) { onTouchEnded(touch); },
        .cancelled = [this](const Touch& touch) { onTouchCancelled(touch); },
        .swallows = false,
    });
    return true;
}

// The end of the touch does not reach a pressed button that leaves the scene.
void ScrollableButton::leftScene() {
    letGo();
    finger.reset();
}

void ScrollableButton::letGo() {
    if (pressedButton.get() != this)
        return;
    pressedButton = nullptr;
    showPressed(false);
}

void ScrollableButton::showPressed(bool pressed) {
    if (!imageSprite)
        return;
    if (normalImage != pressedImage)
        imageSprite->setPicture(pressed ? pressedImage : normalImage);
    else
        imageSprite->setColor(pressed ? kPressedColor : normalColor);
}

bool ScrollableButton::onTouchBegan(const Touch& touch) {
    if (!isShown() || !imageSprite || finger || pressedButton ||
        !Objects::checkSpriteTouch(*imageSprite, touch.location))
        return false;
    finger = touch.finger;
    pressedButton = this;
    showPressed(true);
    return true;
}

void ScrollableButton::onTouchMoved(const Touch& touch) {
    if (finger == touch.finger && touch.isDrag)
        letGo();
}

void ScrollableButton::onTouchEnded(const Touch& touch) {
    const bool isTap = finger == touch.finger && pressedButton.get() == this && !touch.isDrag && isShown();
    onTouchCancelled(touch);
    // A copy, since the callback may replace `callback`.
    if (const auto running = callback; isTap && running)
        running(*this);
}

void ScrollableButton::onTouchCancelled(const Touch& touch) {
    if (finger != touch.finger)
        return;
    letGo();
    finger.reset();
}
