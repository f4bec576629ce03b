#include "engine/draw/Snapshot.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "engine/system/Files.h"
#include "engine/tree/Node.h"
#include "engine/tree/Screen.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using Pixel = std::array<float, 4>; // premultiplied, 0 to 1

// Draws a `DrawList` without a graphics context, so that snapshots need no window.
class Canvas {
public:
    Canvas(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}

    void draw(const DrawList& list) {
        std::vector<float> cover;
        int clip = -1;
        for (auto& step : list.steps) {
            if (step.clip != clip)
                cover = coverOf(list, clip = step.clip);
            draw(step, cover);
        }
    }

    Bitmap bitmap() const {
        Bitmap bitmap{width, height, Pixels(pixels.size() * 4)};
        std::uint8_t* next = bitmap.pixels.data();
        for (int y = height - 1; y >= 0; --y)
            for (int x = 0; x < width; ++x) {
                const Pixel& pixel = pixels[y * width + x];
                float unit = pixel[3] > 0 ? 255 / pixel[3] : 0;
                for (int i = 0; i < 4; ++i)
                    *next++ =
                        static_cast<std::uint8_t>(std::min(255.0f, pixel[i] * (i < 3 ? unit : 255) + 0.5f));
            }
        return bitmap;
    }

private:
    // How much of each pixel a clip leaves free.
    std::vector<float> coverOf(const DrawList& list, int clip) const {
        const Rect& area = list.clips[clip].area;
        std::vector<float> cover(pixels.size());
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                cover[y * width + x] = area.contains({x + 0.5f, y + 0.5f});
        for (; clip != 0; clip = list.clips[clip].outer)
            if (list.clips[clip].hasStencil) {
                Canvas stencil(width, height);
                stencil.draw(list.clips[clip].stencil, cover);
                for (std::size_t i = 0; i < cover.size(); ++i)
                    cover[i] = stencil.pixels[i][3];
            }
        return cover;
    }

    void draw(const DrawStep& step, const std::vector<float>& cover) {
        drawTriangle(step, 1, cover);
        drawTriangle(step, 2, cover);
    }

    // The triangle of the step's corners 0, `second` and `second` + 1.
    void drawTriangle(const DrawStep& step, int second, const std::vector<float>& cover) {
        const auto &a = step.corners[0], &b = step.corners[second], &c = step.corners[second + 1];
        Vec2 ab = b.place - a.place, ac = c.place - a.place;
        float area = ab.x * ac.y - ab.y * ac.x;
        if (area == 0)
            return;
        auto [left, right] = std::minmax({a.place.x, b.place.x, c.place.x});
        auto [bottom, top] = std::minmax({a.place.y, b.place.y, c.place.y});
        float opacity = step.color.alpha / 255.0f;
        Pixel tint{step.color.red * opacity / 255, step.color.green * opacity / 255,
                   step.color.blue * opacity / 255, opacity};
        Vec2 across = b.texture - a.texture, along = c.texture - a.texture;
        // The steps in the texture that match one pixel to the right and one pixel up.
        Vec2 perX = (across * ac.y - along * ab.y) * (1 / area),
             perY = (along * ab.x - across * ac.x) * (1 / area);
        for (int y = std::max(0, int(bottom)); y < std::min<float>(height, top); ++y)
            for (int x = std::max(0, int(left)); x < std::min<float>(width, right); ++x) {
                Vec2 from = Vec2{x + 0.5f, y + 0.5f} - a.place;
                float toB = (from.x * ac.y - from.y * ac.x) / area,
                      toC = (ab.x * from.y - ab.y * from.x) / area;
                // The edge between the two triangles of a quad belongs to the second one.
                if (toB < 0 || toC < 0 || toB + toC > 1 || (second == 1 && toB == 0))
                    continue;
                float free = cover[y * width + x];
                Pixel color = free > 0
                                  ? sample(step.texture, a.texture + across * toB + along * toC, perX, perY)
                                  : Pixel{};
                Pixel& under = pixels[y * width + x];
                float covered = step.blending == Blending::Additive ? 0 : color[3] * tint[3] * free;
                for (int i = 0; i < 4; ++i)
                    under[i] = std::min(1.0f, color[i] * tint[i] * free + under[i] * (1 - covered));
            }
    }

    // The mean colour of the part of the texture that one pixel shows.
    static Pixel sample(const Texture* texture, Vec2 at, Vec2 perX, Vec2 perY) {
        if (!texture)
            return {1, 1, 1, 1};
        const Bitmap& bitmap = texture->pixels();
        auto steps = [&](Vec2 way) {
            float texels = std::hypot(way.x * bitmap.width, way.y * bitmap.height);
            return std::clamp(static_cast<int>(std::ceil(texels - 0.01f)), 1, 8);
        };
        int columns = steps(perX), rows = steps(perY);
        Pixel sum{};
        for (int i = 0; i < columns * rows; ++i) {
            Vec2 point = at + perX * ((i % columns + 0.5f) / columns - 0.5f) +
                         perY * ((i / columns + 0.5f) / rows - 0.5f);
            int x = std::clamp(static_cast<int>(point.x * bitmap.width), 0, bitmap.width - 1);
            int y = std::clamp(static_cast<int>(point.y * bitmap.height), 0, bitmap.height - 1);
            const std::uint8_t* texel = &bitmap.pixels[(std::size_t(y) * bitmap.width + x) * 4];
            float alpha = texel[3] / 255.0f / (columns * rows);
            for (int channel = 0; channel < 3; ++channel)
                sum[channel] += texel[channel] / 255.0f * alpha;
            sum[3] += alpha;
        }
        return sum;
    }

    int width, height;
    std::vector<Pixel> pixels; // bottom row first
};

} // namespace

void saveSnapshot(const std::vector<std::shared_ptr<Node>>& nodes, int width, int height,
                  const std::string& name, std::function<void(const std::string& path)> done) {
    DrawList list;
    list.begin({static_cast<float>(width), static_cast<float>(height)});
    for (auto& node : nodes)
        if (node)
            node->visit(list, {});
    Canvas canvas(width, height);
    canvas.draw(list);
    std::string path = Files::writableFolder() + name;
    if (!Files::createFolder(path.substr(0, path.rfind('/'))) || !Texture::writePng(path, canvas.bitmap()))
        path.clear();
    MainThread::post([path, done = std::move(done)] { done(path); });
}
