#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <string_view>
#include <vector>

class Face;

// A glyph of a text, in the order of reading. Lengths are shares of the font size.
struct TextGlyph {
    Face* face;
    std::uint32_t glyph;
    char32_t character;
    float advance;
    Vec2 offset;
    std::uint8_t level; // odd: stands to the left of the one before it
    bool mayStartLine;  // also without a blank in front
};

// Adds the glyphs of one paragraph. What `first` lacks comes from other faces.
void shapeText(std::string_view text, Face& first, std::vector<TextGlyph>& glyphs);

// Puts one line's glyphs, which follow each other in reading, in their order from left to right.
void orderLine(TextGlyph* begin, TextGlyph* end);
