#include "engine/nodes/Controls.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>
#include <utility>

// -- TouchButton

std::shared_ptr<TouchButton> TouchButton::create(const std::string& picture) {
    return makeNode<TouchButton>(picture);
}

bool TouchButton::init(const std::string& picture) {
    setAnchor({0.5f, 0.5f});
    if (auto sprite = Sprite::create(picture)) {
        setContentSize(sprite->contentSize());
        sprite->setPosition(contentSize().center());
        addChild(sprite);
    }
    auto report = [this](Event event) {
        if (auto running = handler) // the handler may set another one
            running(*this, event);
    };
    listenTouches({
        .began =
            [this, report](const Touch& touch) {
                if (!isShown() || !covers(touch.location))
                    return false;
                report(Event::Began);
                return true;
            },
        .moved = [report](const Touch&) { report(Event::Moved); },
        .ended = [report](const Touch&) { report(Event::Ended); },
        .cancelled = [report](const Touch&) { report(Event::Cancelled); },
    });
    return true;
}

// -- Switch

namespace {

constexpr float kSlideSeconds = 0.15f;

} // namespace

std::shared_ptr<Switch> Switch::create(const std::shared_ptr<Sprite>& mask, const std::shared_ptr<Sprite>& on,
                                       const std::shared_ptr<Sprite>& off,
                                       const std::shared_ptr<Sprite>& thumb) {
    return makeNode<Switch>(mask, on, off, thumb);
}

bool Switch::init(const std::shared_ptr<Sprite>& mask, const std::shared_ptr<Sprite>& onSprite,
                  const std::shared_ptr<Sprite>& offSprite, const std::shared_ptr<Sprite>& thumbSprite) {
    if (!mask || !onSprite || !offSprite || !thumbSprite)
        return false;
    setAnchor({0.5f, 0.5f});
    setContentSize(mask->contentSize());
    float travel = (contentSize().width - thumbSprite->contentSize().width) / 2;
    leftEnd = contentSize().width / 2 - travel;
    rightEnd = contentSize().width / 2 + travel;
    for (const auto& sprite : {offSprite, onSprite, thumbSprite}) {
        sprite->setAnchor({0.5f, 0.5f});
        sprite->setPosition(contentSize().center());
        addChild(sprite);
    }
    onPicture = onSprite;
    thumb = thumbSprite;
    setOn(true);

    listenTouches({
        .began =
            [this](const Touch& touch) {
                if (!isShown() || !covers(touch.location))
                    return false;
                thumb->stopActions();
                onPicture->stopActions();
                isHeld = true;
                fingerStart = fromWindow(touch.location).x;
                thumbStart = thumb->position().x;
                return true;
            },
        .moved =
            [this](const Touch& touch) {
                if (isHeld && touch.isDrag)
                    placeThumb(thumbStart + fromWindow(touch.location).x - fingerStart);
            },
        .ended =
            [this](const Touch& touch) {
                if (std::exchange(isHeld, false)) // the glass may take one fingertip for two
                    settle(touch.isDrag ? thumb->position().x > contentSize().width / 2 : !on);
            },
        .cancelled = [this](const Touch&) { settle(on); },
    });
    return true;
}

void Switch::placeThumb(float x) {
    x = std::clamp(x, leftEnd, rightEnd);
    thumb->setX(x);
    onPicture->setOpacity(static_cast<int>(255 * (x - leftEnd) / std::max(rightEnd - leftEnd, 1.f)));
}

void Switch::setOn(bool value, bool animated) {
    on = value;
    thumb->stopActions();
    onPicture->stopActions();
    if (!animated)
        return placeThumb(on ? rightEnd : leftEnd);
    thumb->run(act::moveTo(kSlideSeconds, {on ? rightEnd : leftEnd, thumb->position().y}));
    onPicture->run(act::fadeTo(kSlideSeconds, on ? 255 : 0));
}

void Switch::settle(bool value) {
    bool different = value != on;
    setOn(value, true);
    if (auto running = changedCall; different && running)
        running(value);
}
