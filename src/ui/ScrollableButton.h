#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

class Sprite;

// A button for lists and maps: its touch also reaches the scroll view below, and a finger that drags lets go
// of the button, so that no scroll buys anything. Only one such button can be pressed at a time in the whole
// game. Its picture is centred on the node.
class ScrollableButton : public Node {
public:
    using Callback = std::function<void(ScrollableButton&)>;

    // With one picture the pressed look is a gray tint.
    static std::shared_ptr<ScrollableButton> create(const std::string& image);
    static std::shared_ptr<ScrollableButton> create(const std::string& normal, const std::string& selected);
    // With a black label "lblTitle" in the middle.
    static std::shared_ptr<ScrollableButton> create(const std::string& normal, const std::string& selected,
                                                    const std::string& title, float size);
    static std::shared_ptr<ScrollableButton> create(const std::shared_ptr<Sprite>& sprite);
    bool init(const std::shared_ptr<Sprite>& sprite, const std::string& normal, const std::string& selected);

    void setCallback(Callback value) { callback = std::move(value); }
    Sprite* picture() const { return imageSprite; }

protected:
    void leftScene() override;

private:
    bool onTouchBegan(const Touch& touch);
    void onTouchMoved(const Touch& touch);
    void onTouchEnded(const Touch& touch);
    void onTouchCancelled(const Touch& touch);
    void showPressed(bool pressed);
    void letGo();

    Weak<Sprite> imageSprite;
    std::string normalImage, pressedImage; // empty when it was created from a sprite
    Color normalColor;
    Callback callback;
    std::optional<int> finger; // that came down on the button; kept until it lifts, even if it drags
};
