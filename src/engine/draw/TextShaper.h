#pragma once

#include "engine/tree/Geometry.h"

#include <cstdint>
#include <string_view>
#include <vector>

class Face;

// A glyph of a text. Lengths are in the label's units.
struct TextGlyph {
    Face* face;
    std::uint32_t glyph;
    char32_t character;
    float advance;
    Vec2 offset;
    std::uint8_t level; // depth of nested reading directions; odd: read from right to left
    bool mayStartLine;  // even without a blank in front
};

struct TextFont {
    Face* face; // what it lacks comes from other faces
    float size;
    float widening; // of each letter, if the text is bold
};

// Adds the glyphs of one paragraph, in the order of reading.
void shapeText(std::string_view text, const TextFont& font, std::vector<TextGlyph>& glyphs);

// The glyphs of one line from left to right.
void orderLine(const TextGlyph* begin, const TextGlyph* end, std::vector<const TextGlyph*>& ordered);
