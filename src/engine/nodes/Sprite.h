#pragma once

#include "engine/draw/DrawList.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>

class Texture;

// A picture or a rectangular part of it, drawn with one unit for each pixel until another content size
// stretches it.
class Sprite : public Node {
public:
    // An empty sprite of size 0, for children or for a picture that is set later.
    static std::shared_ptr<Sprite> create();
    // Null when the picture is missing or broken.
    static std::shared_ptr<Sprite> create(const std::string& file);
    // `part` is in the picture's pixels, from the top left.
    static std::shared_ptr<Sprite> create(const std::string& file, const Rect& part);
    static std::shared_ptr<Sprite> create(std::shared_ptr<Texture> texture);
    static std::shared_ptr<Sprite> create(std::shared_ptr<Texture> texture, const Rect& part);
    // The size of a picture, without making a node; 0 when the picture is missing.
    static Size measure(const std::string& file);

    Sprite();
    bool init();
    bool init(std::shared_ptr<Texture> texture, const Rect& part);

    // The new picture's size becomes the content size; a missing file leaves the old picture.
    void setPicture(const std::string& file);
    const std::shared_ptr<Texture>& texture() const { return picture; }
    void setPart(const Rect& part);
    const Rect& part() const { return source; }

    void setBlending(Blending value) { mixing = value; }
    Blending blending() const { return mixing; }

    void draw(DrawList& list, const Transform& toWindow) override;

private:
    std::shared_ptr<Texture> picture;
    Rect source;
    Blending mixing = Blending::Normal;
};

// A rectangle of one colour. Its anchor is the lower left until set.
class ColorLayer : public Node {
public:
    static std::shared_ptr<ColorLayer> create(ColorAlpha color, Size size);
    bool init(ColorAlpha color, Size size);

    void draw(DrawList& list, const Transform& toWindow) override;
};
