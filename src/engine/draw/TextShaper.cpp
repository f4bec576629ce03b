#include "engine/draw/TextShaper.h"

#include "engine/draw/Face.h"

#include <fribidi.h>
#include <hb.h>

#include <algorithm>
#include <string>

namespace {

// Counters change all the time, so ASCII text is laid out without the slower `Face::shape`.
bool shapePlain(std::string_view text, const TextFont& font, std::vector<TextGlyph>& glyphs) {
    Face& face = *font.face;
    std::size_t before = glyphs.size();
    for (std::size_t i = 0; i < text.size(); ++i) {
        auto character = static_cast<unsigned char>(text[i]);
        auto next = static_cast<unsigned char>(i + 1 < text.size() ? text[i + 1] : 0);
        float advance =
            character >= ' ' && character < 127 && next < 127 ? face.plainAdvance(character, next) : -1;
        if (advance < 0) {
            glyphs.resize(before);
            return false;
        }
        glyphs.push_back({&face,
                          face.plainGlyph(character),
                          character,
                          advance * font.size + font.widening,
                          {},
                          0,
                          false});
    }
    return true;
}

// Broken bytes become U+FFFD.
std::u32string decode(std::string_view text) {
    std::u32string characters;
    for (std::size_t i = 0; i < text.size();) {
        auto lead = static_cast<unsigned char>(text[i++]);
        int more = lead < 0x80                   ? 0
                   : lead >= 0xC2 && lead < 0xE0 ? 1
                   : lead >= 0xE0 && lead < 0xF0 ? 2
                   : lead >= 0xF0 && lead < 0xF5 ? 3
                                                 : -1;
        char32_t character = more <= 0 ? lead : lead & (0x3F >> more);
        for (; more > 0 && i < text.size() && (text[i] & 0xC0) == 0x80; --more)
            character = character << 6 | (text[i++] & 0x3F);
        characters += more == 0 ? character : U'\uFFFD';
    }
    return characters;
}

bool isInvisible(char32_t c) {
    return c < ' ' || c == 0xAD || (c >= 0x200B && c <= 0x200F) || (c >= 0x202A && c <= 0x202E) ||
           c == 0x2060 || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

// Thai, Chinese, Korean and similar scripts, whose lines may also end where there is no blank.
bool breaksAnywhere(char32_t c) {
    return (c >= 0x0E00 && c < 0x0F00) || (c >= 0x1000 && c < 0x10A0) || (c >= 0x1780 && c < 0x1800) ||
           (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x30000);
}

bool mayStartLine(char32_t before, char32_t c) {
    static constexpr std::u32string_view kClosing =
        U"、。，．・：；！？）］｝」』】〉》ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々ๆฯ";
    static constexpr std::u32string_view kOpening = U"（［｛「『【〈《";
    // Vowels that are written in front of their consonant begin a Thai syllable; those after it don't.
    bool thaiVowelBehind = c >= 0x0E30 && c <= 0x0E3A;
    return breaksAnywhere(c) && breaksAnywhere(before) && !thaiVowelBehind &&
           !(before >= 0x0E40 && before <= 0x0E44) && kClosing.find(c) == kClosing.npos &&
           kOpening.find(before) == kOpening.npos;
}

} // namespace

void shapeText(std::string_view text, const TextFont& font, std::vector<TextGlyph>& glyphs) {
    if (shapePlain(text, font, glyphs))
        return;

    std::u32string characters = decode(text);
    int count = static_cast<int>(characters.size());
    for (char32_t& character : characters)
        if (character == '\t')
            character = ' ';

    std::vector<FriBidiLevel> levels(count);
    {
        const auto* unicode = reinterpret_cast<const FriBidiChar*>(characters.data());
        std::vector<FriBidiCharType> types(count);
        std::vector<FriBidiBracketType> brackets(count);
        fribidi_get_bidi_types(unicode, count, types.data());
        fribidi_get_bracket_types(unicode, count, types.data(), brackets.data());
        FriBidiParType direction = FRIBIDI_PAR_ON;
        if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), count, &direction,
                                                levels.data()) == 0)
            std::fill(levels.begin(), levels.end(), FriBidiLevel(0));
    }

    // Signs and blanks belong to the script before them; at the beginning, to the one that follows.
    std::vector<hb_script_t> scripts(count);
    hb_script_t script = HB_SCRIPT_COMMON;
    auto* unicode = hb_unicode_funcs_get_default();
    for (int i = 0; i < count; ++i) {
        hb_script_t own = hb_unicode_script(unicode, characters[i]);
        if (own != HB_SCRIPT_COMMON && own != HB_SCRIPT_INHERITED) {
            if (script == HB_SCRIPT_COMMON)
                std::fill(scripts.begin(), scripts.begin() + i, own);
            script = own;
        }
        scripts[i] = script;
    }

    std::vector<Face*> faces(count);
    for (int i = 0; i < count; ++i) {
        Face* before = i > 0 ? faces[i - 1] : font.face;
        bool joins =
            isInvisible(characters[i]) || (characters[i] == ' ' && before->glyphFor(' ')) ||
            (hb_unicode_combining_class(unicode, characters[i]) != 0 && before->glyphFor(characters[i]));
        faces[i] = joins ? before : &font.face->faceFor(characters[i]);
    }

    std::vector<Face::Glyph> placed;
    for (int begin = 0, end = 0; begin < count; begin = end) {
        while (end < count && faces[end] == faces[begin] && scripts[end] == scripts[begin] &&
               levels[end] == levels[begin])
            ++end;
        bool rightToLeft = levels[begin] & 1;
        placed.clear();
        faces[begin]->shape({characters, begin, end, scripts[begin], rightToLeft}, placed);
        if (rightToLeft)
            std::reverse(placed.begin(), placed.end());
        int last = -1;
        for (auto& glyph : placed) {
            int i = glyph.character;
            float width = glyph.advance > 0 ? glyph.advance * font.size + font.widening : 0;
            bool startsCluster = i != last && i > 0;
            glyphs.push_back({faces[begin], glyph.id, characters[i], width, glyph.offset * font.size,
                              static_cast<std::uint8_t>(levels[i]),
                              startsCluster && mayStartLine(characters[i - 1], characters[i])});
            last = i;
        }
    }
}

void orderLine(const TextGlyph* begin, const TextGlyph* end, std::vector<const TextGlyph*>& ordered) {
    ordered.clear();
    int highest = 0;
    for (auto* glyph = begin; glyph != end; ++glyph) {
        ordered.push_back(glyph);
        highest = std::max<int>(highest, glyph->level);
    }
    for (int level = highest; level > 0; --level) {
        auto isInside = [level](const TextGlyph* glyph) { return glyph->level >= level; };
        for (auto first = ordered.begin(); first != ordered.end();) {
            first = std::find_if(first, ordered.end(), isInside);
            auto last = std::find_if_not(first, ordered.end(), isInside);
            std::reverse(first, last);
            first = last;
        }
    }
}
