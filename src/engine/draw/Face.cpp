#include "engine/draw/Face.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>
#include <stb_easy_font.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>
#include <unordered_map>

namespace {

FT_Library freeType() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

class FontFile : public Face {
public:
    // Null when the file is no font with outlines.
    static std::unique_ptr<FontFile> open(const std::string& path) {
        std::unique_ptr<FontFile> font(new FontFile);
        hb_blob_t* bytes = hb_blob_create_from_file(path.c_str());
        unsigned length = 0;
        const char* start = hb_blob_get_data(bytes, &length);
        bool readable = length > 0 && FT_New_Memory_Face(freeType(), reinterpret_cast<const FT_Byte*>(start),
                                                         length, 0, &font->face) == 0;
        if (readable && FT_IS_SCALABLE(font->face)) {
            hb_face_t* tables = hb_face_create(bytes, 0);
            font->shaper = hb_font_create(tables);
            hb_face_destroy(tables);
        }
        // The face keeps reading from the bytes, so only a failure frees them.
        if (!font->shaper) {
            if (readable)
                FT_Done_Face(font->face);
            hb_blob_destroy(bytes);
            return nullptr;
        }
        FT_Face face = font->face;
        float unit = 1.0f / face->units_per_EM;
        font->measures = {(face->ascender - face->descender) * unit, 0.7f};
        if (FT_Load_Char(face, 'H', FT_LOAD_NO_SCALE) == 0 && face->glyph->metrics.horiBearingY > 0)
            font->measures.capHeight = face->glyph->metrics.horiBearingY * unit;
        return font;
    }

    Metrics metrics() const override { return measures; }

    std::uint32_t glyphFor(char32_t character) const override { return FT_Get_Char_Index(face, character); }

    void shape(const Run& run, std::vector<Glyph>& glyphs) const override {
        static hb_buffer_t* buffer = hb_buffer_create();
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(run.text.data()),
                            static_cast<int>(run.text.size()), run.first, run.end - run.first);
        hb_buffer_set_script(buffer, static_cast<hb_script_t>(run.script));
        hb_buffer_set_direction(buffer, run.rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_shape(shaper, buffer, nullptr, 0);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
        float unit = 1.0f / face->units_per_EM;
        for (unsigned i = 0; i < count; ++i)
            glyphs.push_back({infos[i].codepoint,
                              static_cast<int>(infos[i].cluster),
                              places[i].x_advance * unit,
                              {places[i].x_offset * unit, places[i].y_offset * unit}});
    }

    FT_Outline* outline(std::uint32_t glyph, float size) override {
        // Light hinting moves lines up and down only, so that widths stay as they were measured.
        if (FT_Set_Char_Size(face, 0, std::lround(size * 64), 72, 72) != 0 ||
            FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0 ||
            face->glyph->format != FT_GLYPH_FORMAT_OUTLINE || face->glyph->outline.n_points == 0)
            return nullptr;
        return &face->glyph->outline;
    }

private:
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    Metrics measures{};
};

// Square letters that need no file: text can be read whatever is missing. An unknown character is drawn as a
// frame.
class BuiltInFace : public Face {
public:
    Metrics metrics() const override { return {12 / kUnits, 7 / kUnits}; }

    std::uint32_t glyphFor(char32_t character) const override {
        return character >= ' ' && character < 127 ? character : 0;
    }

    void shape(const Run& run, std::vector<Glyph>& glyphs) const override {
        for (int i = run.first; i < run.end; ++i) {
            std::uint32_t glyph = glyphFor(run.text[i]);
            char text[] = {static_cast<char>(glyph), 0};
            float width = glyph ? stb_easy_font_width(text) : 6;
            glyphs.push_back({glyph, i, width / kUnits, {}});
        }
        if (run.rightToLeft)
            std::reverse(glyphs.end() - (run.end - run.first), glyphs.end());
    }

    FT_Outline* outline(std::uint32_t glyph, float size) override {
        struct Corner {
            float x, y, z;
            unsigned char color[4];
        };
        static constexpr Corner kFrame[] = {{0, 0, 0, {}}, {4, 0, 0, {}}, {4, 7, 0, {}}, {0, 7, 0, {}},
                                            {1, 1, 0, {}}, {1, 6, 0, {}}, {3, 6, 0, {}}, {3, 1, 0, {}}};
        Corner corners[128];
        int count = 8;
        if (glyph) {
            char text[] = {static_cast<char>(glyph), 0};
            count = 4 * stb_easy_font_print(0, 0, text, nullptr, corners, sizeof corners);
        } else {
            std::copy(std::begin(kFrame), std::end(kFrame), corners);
        }
        points.clear();
        ends.clear();
        for (int i = 0; i < count; ++i) {
            float pixels = 64 * size / kUnits;
            points.push_back({std::lround(corners[i].x * pixels), std::lround((7 - corners[i].y) * pixels)});
            if (i % 4 == 3)
                ends.push_back(static_cast<short>(i));
        }
        tags.assign(points.size(), FT_CURVE_TAG_ON);
        lines = {static_cast<short>(ends.size()),
                 static_cast<short>(points.size()),
                 points.data(),
                 tags.data(),
                 ends.data(),
                 FT_OUTLINE_NONE};
        return points.empty() ? nullptr : &lines;
    }

private:
    static constexpr float kUnits = 10;

    std::vector<FT_Vector> points;
    std::vector<char> tags;
    std::vector<short> ends;
    FT_Outline lines{};
};

BuiltInFace& builtIn() {
    static auto& face = *new BuiltInFace;
    return face;
}

// The font files of a folder and of all folders in it, in the order of their paths.
std::vector<std::string> fontsBelow(const std::string& folder) {
    std::vector<std::string> paths;
    std::error_code error;
    using Walk = std::filesystem::recursive_directory_iterator;
    for (Walk file(folder, std::filesystem::directory_options::skip_permission_denied, error), end;
         !error && file != end; file.increment(error)) {
        auto ending = file->path().extension();
        if (ending == ".ttf" || ending == ".otf" || ending == ".ttc")
            paths.push_back(file->path().string());
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}

// Opened once; null when it can't be read.
Face* faceIn(const std::string& file) {
    static auto& faces = *new std::unordered_map<std::string, std::unique_ptr<Face>>;
    auto [entry, isNew] = faces.try_emplace(file);
    if (isNew)
        entry->second = FontFile::open(file);
    return entry->second.get();
}

std::vector<Face*> facesBelow(std::initializer_list<std::string> folders, int (*rank)(const std::string&)) {
    std::vector<std::string> paths;
    for (auto& folder : folders)
        for (auto& path : fontsBelow(folder))
            paths.push_back(path);
    std::stable_sort(paths.begin(), paths.end(),
                     [&](const std::string& a, const std::string& b) { return rank(a) > rank(b); });
    std::vector<Face*> faces;
    for (auto& path : paths)
        if (Face* face = faceIn(path))
            faces.push_back(face);
    return faces;
}

bool isBold(const std::string& path) {
    return std::filesystem::path(path).filename().string().find("Bold") != std::string::npos;
}

const std::vector<Face*>& assetFaces() {
    static auto& faces =
        *new auto(facesBelow({Files::assetFolder() + "fonts"}, [](const std::string&) { return 0; }));
    return faces;
}

// In place of a font that is not there.
Face& standIn(bool bold) {
    static auto& paths = *new auto(fontsBelow(Files::assetFolder() + "fonts"));
    for (const std::string& path : paths)
        if (Face* face = isBold(path) == bold ? faceIn(path) : nullptr)
            return *face;
    return assetFaces().empty() ? builtIn() : *assetFaces().front();
}

// The fonts that phones and desktops have for the writing systems of their users. Bold ones without serifs
// come first: they go best with the game's own fonts.
const std::vector<Face*>& deviceFaces() {
    static auto& faces =
        *new auto(facesBelow({"/system/fonts", "/usr/share/fonts"}, [](const std::string& path) {
            return (path.find("Sans") != path.npos ? 2 : 0) + (isBold(path) ? 1 : 0);
        }));
    return faces;
}

} // namespace

Face& Face::named(const std::string& path, bool expected) {
    std::string file = Files::find(path);
    if (Face* face = file.empty() ? nullptr : faceIn(file))
        return *face;
    if (expected)
        Log::once((file.empty() ? "Missing font: " : "Broken font: ") + path);
    return standIn(isBold(path));
}

Face& Face::faceFor(char32_t character) {
    if (glyphFor(character))
        return *this;
    static auto& known = *new std::unordered_map<char32_t, Face*>;
    if (auto entry = known.find(character); entry != known.end())
        return *entry->second;
    auto search = [&](const std::vector<Face*>& faces) -> Face* {
        auto found = std::find_if(faces.begin(), faces.end(),
                                  [&](Face* face) { return face->glyphFor(character) != 0; });
        return found != faces.end() ? *found : nullptr;
    };
    Face* face = search(assetFaces());
    if (!face)
        face = search(deviceFaces());
    return *(known[character] = face ? face : &builtIn());
}

Face::Coverage Face::draw(std::uint32_t glyph, float size, float bold, float border) {
    Coverage drawn;
    FT_Outline* lines = outline(glyph, size);
    if (!lines)
        return drawn;
    if (bold > 0)
        FT_Outline_Embolden(lines, std::lround(bold * 64));

    FT_Outline bordered{};
    if (border > 0) {
        static FT_Stroker stroker = [] {
            FT_Stroker made = nullptr;
            FT_Stroker_New(freeType(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, std::lround(border * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND,
                       0);
        FT_Stroker_ParseOutline(stroker, lines, false);
        FT_StrokerBorder outside = FT_Outline_GetOutsideBorder(lines);
        unsigned points = 0, contours = 0;
        FT_Stroker_GetBorderCounts(stroker, outside, &points, &contours);
        if (FT_Outline_New(freeType(), points, static_cast<int>(contours), &bordered) != 0)
            return drawn;
        bordered.n_points = bordered.n_contours = 0;
        FT_Stroker_ExportBorder(stroker, outside, &bordered);
        lines = &bordered;
    }

    FT_BBox box;
    FT_Outline_Get_CBox(lines, &box);
    drawn.left = static_cast<int>(box.xMin >> 6);
    drawn.top = static_cast<int>((box.yMax + 63) >> 6);
    int bottom = static_cast<int>(box.yMin >> 6);
    drawn.width = static_cast<int>((box.xMax + 63) >> 6) - drawn.left;
    drawn.height = drawn.top - bottom;
    drawn.pixels.resize(std::size_t(drawn.width) * drawn.height);

    FT_Bitmap bitmap{};
    bitmap.width = drawn.width;
    bitmap.rows = drawn.height;
    bitmap.pitch = drawn.width;
    bitmap.buffer = drawn.pixels.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Translate(lines, -drawn.left * 64, -bottom * 64);
    FT_Outline_Get_Bitmap(freeType(), lines, &bitmap);
    if (border > 0)
        FT_Outline_Done(freeType(), &bordered);
    return drawn;
}

float Face::measurePlain(unsigned char character, unsigned char next) {
    float& advance = plainAdvances[character * 128 + next];
    advance = kNeedsShaping;
    char32_t text[] = {character, next};
    std::size_t count = next ? 2 : 1;
    std::vector<Glyph> glyphs;
    shape({{text, count}, 0, static_cast<int>(count), HB_SCRIPT_LATIN, false}, glyphs);
    std::uint32_t first = plainGlyphs[character] = glyphFor(character);
    if (!first || glyphs.size() != count || glyphs[0].id != first)
        return advance;
    if (!next)
        return advance = glyphs[0].advance;
    float alone = plainAdvance(next, 0);
    if (glyphs[1].id == glyphFor(next) && alone >= 0)
        advance = glyphs[0].advance + glyphs[1].advance - alone;
    return advance;
}
