#include "engine/nodes/Menu.h"

#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Screen.h"

#include <algorithm>
#include <utility>

namespace {

std::shared_ptr<Node> pictureOf(const std::string& file) {
    return file.empty() ? nullptr : Sprite::create(file);
}

// The menus on which an item has been pressed. Emptied whenever an item is activated.
std::vector<Weak<Menu>> pressedMenus;

} // namespace

// -- MenuItem

std::shared_ptr<MenuItem> MenuItem::create(const std::string& normal, const std::string& selected,
                                           const std::string& disabled) {
    return makeNode<MenuItem>(pictureOf(normal), pictureOf(selected), pictureOf(disabled));
}

std::shared_ptr<MenuItem> MenuItem::create(const std::shared_ptr<Node>& normal,
                                           const std::shared_ptr<Node>& selected,
                                           const std::shared_ptr<Node>& disabled) {
    return makeNode<MenuItem>(normal, selected, disabled);
}

MenuItem::MenuItem() {
    setAnchor({0.5f, 0.5f});
}

bool MenuItem::init(const std::shared_ptr<Node>& normalPicture, const std::shared_ptr<Node>& selectedPicture,
                    const std::shared_ptr<Node>& disabledPicture) {
    setNormalPicture(normalPicture);
    setSelectedPicture(selectedPicture);
    setDisabledPicture(disabledPicture);
    return true;
}

void MenuItem::activate() {
    if (!enabled || !call)
        return;
    auto running = call; // a copy, since the callback may replace `call`
    running(*this);
}

void MenuItem::setEnabled(bool value) {
    enabled = value;
    showState();
}

void MenuItem::select() {
    pressed = true;
    showState();
}

void MenuItem::unselect() {
    pressed = false;
    showState();
}

void MenuItem::showState() {
    Node* seen = normal;
    if (!enabled && disabled)
        seen = disabled;
    else if (enabled && pressed && selected)
        seen = selected;
    for (Node* picture : {normal.get(), selected.get(), disabled.get()})
        if (picture)
            picture->setVisible(picture == seen);
}

void MenuItem::replacePicture(Weak<Node>& place, const std::shared_ptr<Node>& picture) {
    if (place.get() == picture.get())
        return;
    removeChild(place);
    place = picture;
    if (!picture)
        return showState();

    // Labels and icons are added again after the new picture, and so stay above it.
    std::vector<std::shared_ptr<Node>> above;
    for (const auto& child : children())
        if (child->z() == 0 && child.get() != normal && child.get() != selected && child.get() != disabled)
            above.push_back(child);
    addChild(picture);
    for (const auto& child : above)
        addChild(child);

    picture->setAnchor({0.5f, 0.5f});
    picture->setPosition(contentSize().center());
    picture->setColor(color());
    picture->setOpacity(opacity());
    showState();
}

void MenuItem::setNormalPicture(const std::shared_ptr<Node>& picture) {
    setContentSize(picture ? picture->contentSize() : Size{});
    replacePicture(normal, picture);
    for (Node* other : {selected.get(), disabled.get()})
        if (other)
            other->setPosition(contentSize().center());
}

void MenuItem::setSelectedPicture(const std::shared_ptr<Node>& picture) {
    replacePicture(selected, picture);
}

void MenuItem::setDisabledPicture(const std::shared_ptr<Node>& picture) {
    replacePicture(disabled, picture);
}

void MenuItem::setPictures(const std::string& normalFile, const std::string& selectedFile,
                           const std::string& disabledFile) {
    if (auto picture = pictureOf(normalFile))
        setNormalPicture(picture);
    if (auto picture = pictureOf(selectedFile))
        setSelectedPicture(picture);
    if (auto picture = pictureOf(disabledFile))
        setDisabledPicture(picture);
}

void MenuItem::setColor(Color value) {
    Node::setColor(value);
    for (Node* picture : {normal.get(), selected.get(), disabled.get()})
        if (picture)
            picture->setColor(value);
}

void MenuItem::setOpacity(int value) {
    Node::setOpacity(value);
    for (Node* picture : {normal.get(), selected.get(), disabled.get()})
        if (picture)
            picture->setOpacity(value);
}

// -- Menu

std::shared_ptr<Menu> Menu::create(const std::vector<std::shared_ptr<MenuItem>>& items) {
    return makeNode<Menu>(items);
}

bool Menu::init(const std::vector<std::shared_ptr<MenuItem>>& items) {
    Size window = Screen::size();
    setContentSize(window);
    setPosition(window.center());
    for (const auto& item : items)
        if (item)
            addChild(item);

    listenTouches({
        .began = [this](const Touch& touch) { return touchBegan(touch); },
        .moved =
            [this](const Touch& touch) {
                // A tapping finger may roll a little, and still hits its item.
                if (finger == touch.finger && touch.isDrag)
                    follow(touch);
            },
        .ended =
            [this](const Touch& touch) {
                if (finger == touch.finger)
                    touchEnded(touch);
            },
        .cancelled =
            [this](const Touch& touch) {
                if (finger == touch.finger)
                    letGo();
            },
    });
    return true;
}

void Menu::letGo() {
    if (active)
        active->unselect();
    active = nullptr;
    finger.reset();
}

void Menu::addChild(const std::shared_ptr<Node>& child, int z) {
    std::erase_if(added,
                  [&](const Weak<Node>& node) { return !hasChild(node) || node.get() == child.get(); });
    added.emplace_back(child);
    Node::addChild(child, z);
}

void Menu::setAnchor(Vec2) {}

std::vector<MenuItem*> Menu::items() const {
    std::vector<MenuItem*> result;
    for (const Weak<Node>& node : added)
        if (auto* item = dynamic_cast<MenuItem*>(node.get()); item && hasChild(item))
            result.push_back(item);
    return result;
}

void Menu::alignInRow(float gap) {
    auto row = items();
    float width = -gap;
    for (MenuItem* item : row)
        width += item->scaledSize().width + gap;
    float x = -width / 2;
    for (MenuItem* item : row) {
        float itemWidth = item->scaledSize().width;
        item->setPosition(x + itemWidth / 2, 0);
        x += itemWidth + gap;
    }
}

void Menu::alignInColumn(float gap) {
    auto column = items();
    float height = -gap;
    for (MenuItem* item : column)
        height += item->scaledSize().height + gap;
    float y = height / 2;
    for (MenuItem* item : column) {
        float itemHeight = item->scaledSize().height;
        item->setPosition(0, y - itemHeight / 2);
        y -= itemHeight + gap;
    }
}

MenuItem* Menu::itemAt(Vec2 location) const {
    if (!isShown())
        return nullptr;
    const auto& nodes = children();
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        auto* item = dynamic_cast<MenuItem*>(node->get());
        if (!item || !item->isVisible() || !item->isEnabled())
            continue;
        Size size = item->contentSize();
        if (size.width > 0 && size.height > 0 && item->covers(location))
            return item;
    }
    return nullptr;
}

bool Menu::touchBegan(const Touch& touch) {
    MenuItem* item = itemAt(touch.location);
    if (!item)
        return false;
    if (finger) // the glass may take one fingertip for two
        return true;
    std::erase_if(pressedMenus, [](const Weak<Menu>& menu) { return !menu || !menu->finger; });
    pressedMenus.emplace_back(this);
    finger = touch.finger;
    active = item;
    item->select();
    return true;
}

void Menu::follow(const Touch& touch) {
    if (!active)
        return;
    bool onItem = itemAt(touch.location) == active && !(touch.isDrag && active->isTapsOnly());
    if (onItem != active->isSelected())
        onItem ? active->select() : active->unselect();
}

void Menu::touchEnded(const Touch& touch) {
    follow(touch);
    finger.reset();
    MenuItem* item = active;
    active = nullptr;
    if (!item || !item->isSelected())
        return;
    item->unselect();
    // Of two fingers on two buttons, only the first to lift counts: both buttons might spend the same gems.
    for (const Weak<Menu>& other : std::exchange(pressedMenus, {}))
        if (other && other->active)
            std::exchange(other->active, nullptr)->unselect();
    item->activate();
}
