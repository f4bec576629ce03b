#include "engine/nodes/Sprite.h"

#include "engine/draw/Texture.h"
#include "engine/tree/MakeNode.h"

std::shared_ptr<Sprite> Sprite::create() {
    return makeNode<Sprite>();
}

std::shared_ptr<Sprite> Sprite::create(const std::string& file) {
    return create(Texture::load(file));
}

std::shared_ptr<Sprite> Sprite::create(const std::string& file, const Rect& part) {
    return create(Texture::load(file), part);
}

std::shared_ptr<Sprite> Sprite::create(std::shared_ptr<Texture> texture) {
    Size size = texture ? texture->size() : Size{};
    return create(std::move(texture), {0, 0, size.width, size.height});
}

std::shared_ptr<Sprite> Sprite::create(std::shared_ptr<Texture> texture, const Rect& part) {
    return makeNode<Sprite>(std::move(texture), part);
}

Size Sprite::measure(const std::string& file) {
    auto texture = Texture::load(file);
    return texture ? texture->size() : Size{};
}

Sprite::Sprite() {
    setAnchor({0.5f, 0.5f});
}

bool Sprite::init() {
    return true;
}

bool Sprite::init(std::shared_ptr<Texture> texture, const Rect& part) {
    if (!texture)
        return false;
    picture = std::move(texture);
    setPart(part);
    return true;
}

void Sprite::setPicture(const std::string& file) {
    auto texture = Texture::load(file);
    if (!texture)
        return;
    picture = std::move(texture);
    setPart({0, 0, picture->size().width, picture->size().height});
}

void Sprite::setPart(const Rect& part) {
    source = part;
    setContentSize({part.width, part.height});
}

void Sprite::draw(DrawList& list, const Transform& toWindow) {
    if (!picture)
        return;
    list.addPicture(picture.get(), toWindow, {0, 0, contentSize().width, contentSize().height},
                    picture->shareOf(source), colorAlpha(), mixing);
}

std::shared_ptr<ColorLayer> ColorLayer::create(ColorAlpha color, Size size) {
    return makeNode<ColorLayer>(color, size);
}

bool ColorLayer::init(ColorAlpha color, Size size) {
    setColor({color.red, color.green, color.blue});
    setOpacity(color.alpha);
    setContentSize(size);
    return true;
}

void ColorLayer::draw(DrawList& list, const Transform& toWindow) {
    list.addPicture(nullptr, toWindow, {0, 0, contentSize().width, contentSize().height}, {}, colorAlpha());
}
