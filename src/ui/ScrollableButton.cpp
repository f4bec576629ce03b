#include "ui/ScrollableButton.h"

#include "core/GameApplication.h"
#include "engine/Input.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"

#include <cmath>

namespace {

constexpr float kCancellingStep = 10; // of one movement, in design points
constexpr Color kPressedColor{166, 166, 166};

bool scrollableButtonHeld = false;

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
        .ended = [this](const Touch&) { onTouchEnded(); },
        .cancelled = [this](const Touch&) { onTouchCancelled(); },
        .swallows = false,
    });
    return true;
}

ScrollableButton::~ScrollableButton() {
    letGo();
}

// A button that leaves under the finger never hears of its end.
void ScrollableButton::leftScene() {
    onTouchCancelled();
}

void ScrollableButton::letGo() {
    if (holding)
        scrollableButtonHeld = false;
    holding = false;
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
    if (!isVisible() || !imageSprite || following || scrollableButtonHeld ||
        !Objects::checkSpriteTouch(*imageSprite, touch.location))
        return false;
    following = true;
    moved = false;
    holding = scrollableButtonHeld = true;
    showPressed(true);
    return true;
}

void ScrollableButton::onTouchMoved(const Touch& touch) {
    Vec2 step = touch.movement();
    if (moved ||
        std::hypot(step.x, step.y) < kCancellingStep * GameApplication::sharedApplication()->deviceScale)
        return;
    showPressed(false);
    moved = true;
    letGo();
}

void ScrollableButton::onTouchEnded() {
    following = false;
    if (moved)
        return;
    showPressed(false);
    letGo();
    if (auto running = callback) // which mostly closes the panel that owns the button
        running(*this);
}

void ScrollableButton::onTouchCancelled() {
    if (following && !moved)
        showPressed(false);
    following = false;
    letGo();
}
