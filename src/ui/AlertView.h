#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>

class Label;
class Menu;
class MenuItem;
class Sprite;

// Hears which button of an alert was pressed. A class that opens several alerts tells them apart by the tag
// it gave each.
class AlertViewDelegate {
public:
    virtual ~AlertViewDelegate() = default;
    virtual void alertViewCallBack(int /*alertTag*/, int /*buttonTag*/) {}
};

// The game's modal question: title, message, answers. Create it, add buttons (else it gets "OK"), set
// `alertTag`, `show()`. It lies on the HUD above every panel but the quit dialog and takes every touch until
// it is answered. A button first tells the delegate, if that still exists, then closes the alert. The cross
// closes it and tells nobody; so does a tap outside, while `TagManager::lockHudButtons` is 0.
class AlertView : public Node {
public:
    static std::shared_ptr<AlertView> create(const std::string& title, const std::string& message,
                                             AlertViewDelegate* delegate = nullptr);
    bool init(const std::string& title, const std::string& message, AlertViewDelegate* delegate);

    void addButtonWithTitle(const std::string& title);
    void hideCrossButton();
    void show();
    // To be called after `show`. The window grows out of this point a second later, with confetti.
    void showAnimation(Vec2 from);

    void buttonCallBack(MenuItem* sender);
    void crossCallBack(MenuItem* sender);

    int alertTag = -1;

private:
    Size windowSize() const; // in design points
    void loadTexts(const std::string& title, const std::string& message);
    void loadCrossButton();
    void loadConfetti();
    void onTouchEnded(const Touch& touch);

    Weak<AlertViewDelegate> delegate;
    Weak<Node> contentNode; // what the entrance moves
    Weak<Sprite> windowSprite;
    Weak<Label> titleLabel;
    Weak<Menu> buttonMenu;
    Weak<MenuItem> crossButton;
};
