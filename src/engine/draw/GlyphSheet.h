#pragma once

#include "engine/tree/Geometry.h"

#include <array>
#include <cstdint>
#include <unordered_map>
#include <utility>

class Face;
class Texture;

// A glyph's place on one of the pictures that all labels share.
struct GlyphPicture {
    Texture* page = nullptr; // null: nothing to draw
    Rect area;               // from the pen, in pixels
    Rect source;             // fractions of the page
};

// The glyphs of one face in one size and style. Each is drawn once, when it is first asked for, on a page
// that all sheets share: a new text needs no picture of its own, and many texts are drawn in one call.
class GlyphSheet {
public:
    struct Style {
        Face* face;
        float size;
        float bold = 0;   // in pixels, as `size`, `border` and `blur` are
        float border = 0; // around the glyph, which is filled too
        float blur = 0;

        friend bool operator==(const Style&, const Style&) = default;
    };

    // One sheet for each style, for the whole run.
    static GlyphSheet& of(const Style& style);
    // Forgets the pages that no label holds any more.
    static void dropUnused();

    explicit GlyphSheet(const Style& style) : style(style) {}
    const GlyphPicture& picture(std::uint32_t glyph) {
        auto& [id, known] = recent[glyph % recent.size()];
        if (!known || id != glyph) {
            id = glyph;
            known = &find(glyph);
        }
        return *known;
    }

private:
    const GlyphPicture& find(std::uint32_t glyph);
    GlyphPicture drawGlyph(std::uint32_t glyph) const;

    Style style;
    std::unordered_map<std::uint32_t, GlyphPicture> pictures;
    // Spares the look-up for the few glyphs that counters are made of.
    std::array<std::pair<std::uint32_t, const GlyphPicture*>, 64> recent{};
};
