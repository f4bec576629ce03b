#pragma once

#include "engine/tree/Geometry.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>

enum class Align { Left, Center, Right };
enum class VerticalAlign { Top, Center, Bottom };

// A text. Its content size is right as soon as the text is set: the text's extent, or the box once there is
// one.
class Label : public Node {
public:
    // `font` is a path among the assets: "fonts/Baloo2.ttf". See `Face::named` for a file that can't be read,
    // and `Face::faceFor` for characters that the font lacks.
    static std::shared_ptr<Label> create(const std::string& text, const std::string& font, float size);
    // Like `create`, but a missing font is not logged.
    static std::shared_ptr<Label> createSystem(const std::string& text, const std::string& font, float size);

    Label();
    ~Label() override;
    bool init(const std::string& text, const std::string& font, float size, bool system);

    void setText(const std::string& text);
    const std::string& text() const;

    // Sets font and size anew; outline and boldness are lost. For a label from `createSystem` only the size
    // changes.
    void setFont(const std::string& font, float size);
    float fontSize() const;

    // Wraps at the width; 0 sets no limit. Never clips or shrinks the text.
    void setBox(Size box);
    void setAlignment(Align horizontal, VerticalAlign vertical = VerticalAlign::Center);
    // Distance between lines; 0 is the font's own.
    void setLineHeight(float height);

    // Where the lines stand, in the label's coordinates. Exceeds the box if the text does not fit.
    Rect textArea() const;

    void setBold(bool bold);
    void setOutline(ColorAlpha color, float width);
    void setShadow(ColorAlpha color, Vec2 offset, float blur);

    void setContentSize(Size size) override; // the same as setBox
    void draw(DrawList& list, const Transform& toWindow) override;
    bool drawnArea(Rect& area) const override;

private:
    void reshape();
    void rewrap();
    void restyle();

    struct Content;
    std::unique_ptr<Content> content;
};
