#pragma once

#include "core/Folders.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/tree/Geometry.h"
#include "engine/tree/Node.h"

#include <string>

class Sprite;

// Window units for one design point.
float deviceScale();

// The rows of a panel's layout table, which stands at the top of the panel's .cpp file. `at` is a fraction of
// the parent's content size, and `shift` is added to that place. All lengths are design points.
struct PictureSpot {
    Folder folder;
    const char* file;
    Vec2 at{0.5f, 0.5f};
    Vec2 shift{};
    int z = 0;
    float scale = 1;
};

struct TextSpot {
    float fontSize;
    Vec2 at{0.5f, 0.5f};
    Vec2 shift{};
    int z = 0;
    Size box{};
    Align align = Align::Center;
    Color color = kWhite;
    bool bold = true;
    float outline = 0; // width of a black outline
};

// Puts the rows of a layout table on a parent. Panels and other nodes in window units get the device scale; a
// parent that carries that scale itself, such as a window's background, is laid out in its own units.
class Layout {
public:
    enum class Units { Window, Own };

    explicit Layout(Node& parent, Units units = Units::Window);

    // Null when the picture is missing: that element is left out.
    Weak<Sprite> picture(const PictureSpot& spot) const;
    // For a file whose name comes from the data: scaled to `width`, whatever its own size.
    Weak<Sprite> picture(const std::string& file, float width, Vec2 at, Vec2 shift) const;
    Weak<Label> text(const TextSpot& spot, const std::string& text) const;
    // In a menu of its own, which stands at `spot`.
    Weak<MenuItem> button(const PictureSpot& spot, ItemCallback callback) const;

    Vec2 point(Vec2 at, Vec2 shift) const;
    float unit() const { return scale; }

private:
    Node& parent;
    float scale;
};
