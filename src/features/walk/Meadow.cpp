#include "features/walk/Meadow.h"

#include "engine/nodes/Sprite.h"
#include "ui/Layout.h"

#include <algorithm>
#include <random>

namespace {

using Meadow::kSize;

constexpr Folder kFolder = Folders::kImagesStore;
constexpr Color kGreen{74, 212, 111}; // without the picture
constexpr PictureSpot kGround{kFolder, "meadow.jpg"};

constexpr float kTileScale = 2, kTileWidth = 128;

// One small thing lies somewhere in each square of a grid.
constexpr int kSquare = 120;
constexpr const char* kSmallThings[] = {"grass.png",  "grass.png",  "grass.png",
                                        "flower.png", "flower.png", "pebble.png"};

// Nothing grows on the picture's trodden path.
constexpr Rect kTrodden[] = {{735, 0, 150, 520}, {610, 510, 420, 210}, {850, 720, 270, 260}};

constexpr Vec2 kCorner{};
constexpr PictureSpot kLandmarks[] = {
    {kFolder, "meadow-pond.png", kCorner, {380, 820}},  {kFolder, "meadow-pond.png", kCorner, {1260, 330}},
    {kFolder, "meadow-bush.png", kCorner, {640, 1010}}, {kFolder, "meadow-bush.png", kCorner, {250, 290}},
    {kFolder, "meadow-bush.png", kCorner, {1330, 760}}, {kFolder, "meadow-bush.png", kCorner, {990, 190}},
};

void strew(const Layout& layout) {
    std::minstd_rand chance; // not `Random`: the meadow always looks the same
    for (int y = 0; y + kSquare < kSize.height; y += kSquare)
        for (int x = 0; x + kSquare < kSize.width; x += kSquare) {
            const Vec2 place{static_cast<float>(x + chance() % kSquare),
                             static_cast<float>(y + chance() % kSquare)};
            if (std::ranges::none_of(kTrodden, [&](const Rect& path) { return path.contains(place); }))
                layout.picture({kFolder, kSmallThings[chance() % std::size(kSmallThings)], kCorner, place});
        }
}

// Half of each tile lies outside the meadow.
void layBorder(const Layout& layout) {
    const auto tile = [&](float x, float y) {
        layout.picture(
            {.folder = kFolder, .file = "roadtile.png", .at = kCorner, .shift = {x, y}, .scale = kTileScale});
    };
    for (float x = 0; x <= kSize.width; x += kTileWidth) {
        tile(x, 0);
        tile(x, kSize.height);
    }
    for (float y = 0; y <= kSize.height; y += kTileWidth) {
        tile(0, y);
        tile(kSize.width, y);
    }
}

} // namespace

std::shared_ptr<Node> Meadow::create() {
    const auto ground = ColorLayer::create(kGreen, kSize);
    const Layout layout(*ground, Layout::Units::Own);
    layout.picture(kGround);
    strew(layout);
    for (const PictureSpot& landmark : kLandmarks)
        layout.picture(landmark);
    layBorder(layout);
    return ground;
}
