#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Label;
class MenuItem;
class Sprite;

using ItemCallback = std::function<void(MenuItem&)>;

// Something in a menu that can be tapped: up to three pictures, or a label. Its content size is the normal
// picture's; children added to the item lie above the pictures. Colour and opacity pass to the pictures, not
// to other children.
class MenuItem : public Node {
public:
    // `selected` and `disabled` may be empty. Without the normal picture an item has size 0: no tap hits it.
    static std::shared_ptr<MenuItem> create(const std::string& normal, const std::string& selected = {},
                                            const std::string& disabled = {});
    static std::shared_ptr<MenuItem> create(const std::shared_ptr<Node>& normal,
                                            const std::shared_ptr<Node>& selected = nullptr,
                                            const std::shared_ptr<Node>& disabled = nullptr);

    MenuItem();
    bool init(const std::shared_ptr<Node>& normal, const std::shared_ptr<Node>& selected,
              const std::shared_ptr<Node>& disabled);

    void setCallback(ItemCallback callback) { call = std::move(callback); }
    // Runs the callback, as a tap does.
    virtual void activate();

    bool isEnabled() const { return enabled; }
    virtual void setEnabled(bool value);
    bool isSelected() const { return pressed; }
    // For a button on ground where a drag means something else: a finger that drags lets go of it.
    void setTapsOnly(bool value) { tapsOnly = value; }
    bool isTapsOnly() const { return tapsOnly; }
    // The menu calls these to show the item pressed or released.
    virtual void select();
    virtual void unselect();

    // The state pictures, each replaceable; null when there is none.
    Node* normalPicture() const { return normal; }
    Node* selectedPicture() const { return selected; }
    Node* disabledPicture() const { return disabled; }
    void setNormalPicture(const std::shared_ptr<Node>& picture);
    void setSelectedPicture(const std::shared_ptr<Node>& picture);
    void setDisabledPicture(const std::shared_ptr<Node>& picture);
    // Replaces the pictures that are named. A state whose file is empty or missing keeps its picture.
    void setPictures(const std::string& normal, const std::string& selected = {},
                     const std::string& disabled = {});

    void setColor(Color color) override;
    void setOpacity(int opacity) override;

private:
    void showState();
    void replacePicture(Weak<Node>& place, const std::shared_ptr<Node>& picture);

    ItemCallback call;
    Weak<Node> normal, selected, disabled;
    bool enabled = true;
    bool pressed = false;
    bool tapsOnly = false;
};

// Items that can be tapped, one finger at a time; no other finger reaches what lies below an item. The menu
// is as large as the window and stands at the window's centre until it is placed. Items are placed relative
// to the menu's position.
class Menu : public Node {
public:
    static std::shared_ptr<Menu> create(const std::vector<std::shared_ptr<MenuItem>>& items = {});

    bool init(const std::vector<std::shared_ptr<MenuItem>>& items);

    // In adding order, centred on the menu's position, with a gap between the scaled items.
    void alignInRow(float gap = 0);
    void alignInColumn(float gap = 0);

    void addChild(const std::shared_ptr<Node>& child, int z = 0) override;
    void setAnchor(Vec2 anchor) override;  // has no effect
    void leftScene() override { letGo(); } // the end of the touch will not reach the menu

private:
    void letGo();
    bool touchBegan(const Touch& touch);
    void follow(const Touch& touch);
    void touchEnded(const Touch& touch);
    MenuItem* itemAt(Vec2 location) const;
    std::vector<MenuItem*> items() const;

    std::vector<Weak<Node>> added; // in the order of adding, which rows and columns follow
    std::optional<int> finger;     // that the menu follows
    Weak<MenuItem> active;         // the item that it came down on
};
