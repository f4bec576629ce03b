#include "ui/Layout.h"

#include "core/GameApplication.h"
#include "engine/nodes/Sprite.h"
#include "ui/StorePanel.h"

float deviceScale() {
    return GameApplication::sharedApplication()->deviceScale;
}

Layout::Layout(Node& node, Units units) : parent(node), scale(units == Units::Window ? deviceScale() : 1) {}

Vec2 Layout::point(Vec2 at, Vec2 shift) const {
    Size size = parent.contentSize();
    return Vec2{at.x * size.width, at.y * size.height} + shift * scale;
}

Weak<Sprite> Layout::picture(const PictureSpot& spot) const {
    auto sprite = Sprite::create(spot.folder + spot.file);
    if (!sprite)
        return nullptr;
    sprite->setScale(spot.scale * scale);
    sprite->setPosition(point(spot.at, spot.shift));
    return parent.add(sprite, spot.z);
}

Weak<Sprite> Layout::picture(const std::string& file, float width, Vec2 at, Vec2 shift) const {
    const auto sprite = parent.add(Sprite::create(file));
    if (sprite) {
        sprite->setScale(width * scale / sprite->contentSize().width);
        sprite->setPosition(point(at, shift));
    }
    return sprite;
}

Weak<Label> Layout::text(const TextSpot& spot, const std::string& text) const {
    auto label = StorePanel::createLabel(text, spot.fontSize * scale, spot.bold);
    label->setBox(spot.box * scale);
    label->setAlignment(spot.align, VerticalAlign::Center);
    label->setColor(spot.color);
    if (spot.outline > 0)
        label->setOutline(kBlack, spot.outline * scale);
    label->setPosition(point(spot.at, spot.shift));
    return parent.add(label, spot.z);
}

Weak<MenuItem> Layout::button(const PictureSpot& spot, ItemCallback callback) const {
    auto item = StorePanel::createButton(spot.folder + spot.file);
    item->setScale(spot.scale * scale);
    item->setCallback(std::move(callback));
    auto menu = Menu::create({item});
    menu->setPosition(point(spot.at, spot.shift));
    parent.add(menu, spot.z);
    return item;
}
