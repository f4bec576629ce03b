#include "engine/draw/GlyphSheet.h"

#include "engine/draw/Face.h"
#include "engine/draw/Texture.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <memory>
#include <vector>

namespace {

constexpr int kPageSize = 1024;

// Filled row by row; a row is as high as its first glyph.
struct Page {
    struct Row {
        int y, height, end;
    };

    std::shared_ptr<Texture> texture;
    std::vector<Row> rows;

    // False when the page has no room for the glyph.
    bool place(int width, int height, int& x, int& y) {
        auto fits = [&](const Row& row) {
            return height <= row.height && row.height - height <= 3 + row.height / 8 &&
                   row.end + width <= kPageSize;
        };
        auto row = std::find_if(rows.begin(), rows.end(), fits);
        if (row == rows.end()) {
            int top = rows.empty() ? 0 : rows.back().y + rows.back().height;
            int rounded = (height + 3) / 4 * 4;
            if (top + rounded > kPageSize || width > kPageSize)
                return false;
            row = rows.insert(rows.end(), {top, rounded, 0});
        }
        x = row->end;
        y = row->y;
        row->end += width;
        return true;
    }
};

std::vector<Page>& pages() {
    static auto& all = *new std::vector<Page>;
    return all;
}

struct StyleHash {
    std::size_t operator()(const GlyphSheet::Style& style) const {
        auto hash = reinterpret_cast<std::size_t>(style.face);
        for (float value : {style.size, style.bold, style.border, style.blur})
            hash = hash * 31 + std::bit_cast<std::uint32_t>(value);
        return hash;
    }
};

std::unordered_map<GlyphSheet::Style, GlyphSheet, StyleHash>& sheets() {
    static auto& all = *new std::unordered_map<GlyphSheet::Style, GlyphSheet, StyleHash>;
    return all;
}

// A soft copy, larger on all sides to hold the blur.
Face::Coverage blurred(const Face::Coverage& sharp, float blur) {
    int margin = static_cast<int>(std::ceil(blur * 2));
    std::vector<float> weights;
    float sum = 0;
    for (int i = -margin; i <= margin; ++i)
        sum += weights.emplace_back(std::exp(-i * i / (2 * blur * blur)));
    Face::Coverage soft;
    soft.left = sharp.left - margin;
    soft.top = sharp.top + margin;
    soft.width = sharp.width + 2 * margin;
    soft.height = sharp.height + 2 * margin;
    soft.pixels.resize(std::size_t(soft.width) * soft.height);

    std::vector<float> across(std::size_t(soft.width) * sharp.height);
    for (int y = 0; y < sharp.height; ++y)
        for (int x = 0; x < sharp.width; ++x)
            for (int i = 0; i <= 2 * margin; ++i)
                across[y * soft.width + x + i] += sharp.pixels[y * sharp.width + x] * weights[i] / sum;
    std::vector<float> row(soft.width);
    for (int y = 0; y < soft.height; ++y) {
        std::fill(row.begin(), row.end(), 0.5f);
        for (int i = std::max(0, y - 2 * margin); i <= std::min(y, sharp.height - 1); ++i)
            for (int x = 0; x < soft.width; ++x)
                row[x] += across[i * soft.width + x] * weights[y - i] / sum;
        std::copy(row.begin(), row.end(), soft.pixels.begin() + y * soft.width);
    }
    return soft;
}

} // namespace

GlyphSheet& GlyphSheet::of(const Style& style) {
    // Consecutive texts mostly look alike, so the sheets used last are remembered: one for shadows, one for
    // outlines and one for letters.
    static GlyphSheet* lastOfKind[3] = {};
    GlyphSheet*& last = lastOfKind[style.blur > 0 ? 0 : style.border > 0 ? 1 : 2];
    if (!last || !(last->style == style))
        last = &sheets().try_emplace(style, style).first->second;
    return *last;
}

void GlyphSheet::dropUnused() {
    std::erase_if(pages(), [](const Page& page) {
        if (page.texture.use_count() > 1)
            return false;
        for (auto& [style, sheet] : sheets()) {
            std::erase_if(sheet.pictures,
                          [&](const auto& entry) { return entry.second.page == page.texture.get(); });
            sheet.recent = {};
        }
        return true;
    });
}

const GlyphPicture& GlyphSheet::find(std::uint32_t glyph) {
    auto [entry, isNew] = pictures.try_emplace(glyph);
    if (isNew)
        entry->second = drawGlyph(glyph);
    return entry->second;
}

GlyphPicture GlyphSheet::drawGlyph(std::uint32_t glyph) const {
    Face::Coverage coverage = style.face->draw(glyph, style.size, style.bold, style.border);
    if (coverage.pixels.empty())
        return {};
    if (style.blur > 0)
        coverage = blurred(coverage, style.blur);

    // An empty pixel all round keeps neighbours out when the text is drawn scaled.
    int width = coverage.width + 2, height = coverage.height + 2, x = 0, y = 0;
    if (width > kPageSize || height > kPageSize)
        return {};
    if (pages().empty() || !pages().back().place(width, height, x, y)) {
        Bitmap white{kPageSize, kPageSize, Pixels(kPageSize * kPageSize * 4)};
        pages().push_back({Texture::fromBitmap(std::move(white)), {}});
        pages().back().place(width, height, x, y);
    }
    Texture& page = *pages().back().texture;
    auto& pixels = page.edit(y, height).pixels;
    for (int row = 0; row < coverage.height; ++row)
        for (int column = 0; column < coverage.width; ++column) {
            auto* pixel = &pixels[((y + 1 + row) * kPageSize + x + 1 + column) * 4];
            pixel[0] = pixel[1] = pixel[2] = 255;
            pixel[3] = coverage.pixels[row * coverage.width + column];
        }
    constexpr float kUnit = 1.0f / kPageSize;
    return {&page,
            {static_cast<float>(coverage.left - 1), static_cast<float>(coverage.top - coverage.height - 1),
             static_cast<float>(width), static_cast<float>(height)},
            {x * kUnit, y * kUnit, width * kUnit, height * kUnit}};
}
