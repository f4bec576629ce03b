#pragma once

#include "engine/tree/Geometry.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct FT_Outline_;

// One font file, or the few letters that are compiled in. Lengths are shares of the font size. Faces are kept
// for the whole run and belong to the main thread.
class Face {
public:
    struct Metrics {
        float lineHeight;
        float capHeight; // of "H"
    };
    // The characters of `text` from `first` up to `end`, which share face, script and direction.
    struct Run {
        std::u32string_view text;
        int first, end;
        std::uint32_t script;
        bool rightToLeft;
    };
    struct Glyph {
        std::uint32_t id;
        int character; // index into the text
        float advance;
        Vec2 offset;
    };

    // The asset font at `path`. If it is missing or broken, another font of the assets stands in, of the same
    // weight if possible, or the built-in letters; that is logged once if the font was `expected`.
    static Face& named(const std::string& path, bool expected);
    // This face, if it has the character. Otherwise the first asset font that has it, or else the first font
    // of the device that has it, or else the built-in letters.
    Face& faceFor(char32_t character);

    virtual ~Face() = default;
    virtual Metrics metrics() const = 0;
    virtual std::uint32_t glyphFor(char32_t character) const = 0; // 0: none
    // Adds the run's glyphs as they stand from left to right.
    virtual void shape(const Run& run, std::vector<Glyph>& glyphs) const = 0;
    // How much of each pixel the glyph covers, top row first.
    struct Coverage {
        int left = 0, top = 0; // from the pen to the first pixel, y up
        int width = 0, height = 0;
        std::vector<std::uint8_t> pixels;
    };
    // In pixels: `bold` widens the lines, `border` grows the whole shape on all sides.
    Coverage draw(std::uint32_t glyph, float size, float bold, float border);

    // Faster than `shape`, for ASCII text: ask first for a character's width in front of `next` (0: the end
    // of the text), then for its glyph. A negative width means that the two characters need `shape`.
    std::uint32_t plainGlyph(unsigned char character) const { return plainGlyphs[character]; }
    float plainAdvance(unsigned char character, unsigned char next) {
        float advance = plainAdvances[character * 128 + next];
        return advance != kUnknown ? advance : measurePlain(character, next);
    }

protected:
    // The glyph's lines in 1/64 pixels, or null if it has none. The caller may use and change them until the
    // next call.
    virtual FT_Outline_* outline(std::uint32_t glyph, float size) = 0;

private:
    static constexpr float kUnknown = -2, kNeedsShaping = -1;

    float measurePlain(unsigned char character, unsigned char next);

    std::uint32_t plainGlyphs[128] = {};
    std::vector<float> plainAdvances = std::vector<float>(128 * 128, kUnknown);
};
