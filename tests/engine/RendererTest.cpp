#include "engine/draw/Renderer.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Snapshot.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "support/Bench.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

namespace {

constexpr int kSize = 200;

// A graphics context without a display. It is never closed, or the address sanitizer might report memory that
// the driver leaks.
void openGraphics(int stencilBits) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    SDL_Init(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, stencilBits);
    ASSERT_TRUE(SDL_GL_CreateContext(SDL_CreateWindow("", 0, 0, kSize, kSize, SDL_WINDOW_OPENGL)))
        << SDL_GetError();
}

// 40 x 40: four colours around a hole.
std::shared_ptr<Texture> target() {
    Bitmap bitmap{40, 40, Pixels(1600 * 4)};
    std::uint8_t* next = bitmap.pixels.data();
    for (int i = 0; i < 1600; ++i) {
        bool right = i % 40 >= 20, below = i / 40 >= 20,
             inside = std::abs(i % 40 - 20) < 6 && std::abs(i / 40 - 20) < 6;
        for (int channel : {right ? 200 : 40, below ? 220 : 60, right != below ? 250 : 0, inside ? 0 : 255})
            *next++ = static_cast<std::uint8_t>(channel);
    }
    return Texture::fromBitmap(std::move(bitmap));
}

// A scene that must look the same in the window and in a saved picture.
std::shared_ptr<Node> scene() {
    const auto picture = target();
    const auto root = Node::create();
    root->addChild(ColorLayer::create({60, 50, 90}, {kSize, kSize}));
    auto put = [&](const std::shared_ptr<Node>& node, float x, float y) {
        node->setPosition(x, y);
        root->addChild(node);
        return node;
    };
    put(Sprite::create(picture), 30, 30)->setRotation(30);
    put(Sprite::create(picture, {20, 0, 20, 10}), 80, 30)->setScale(-2, 1);
    put(Sprite::create(picture), 130, 30)->setOpacity(100);
    const auto light = Sprite::create(picture);
    light->setBlending(Blending::Additive);
    light->setColor({255, 128, 0});
    put(light, 170, 30);
    float x = 0;
    for (auto kind : {Progress::Kind::FromLeft, Progress::Kind::FromRight, Progress::Kind::Clockwise,
                      Progress::Kind::CounterClockwise}) {
        const auto progress = Progress::create(Sprite::create(picture), kind);
        progress->setPercentage(70);
        put(progress, x += 40, 80);
    }
    const auto clip = ClipNode::create({-10, 0, 20, 15});
    clip->setScale(2, 1);
    clip->addChild(Sprite::create(picture));
    put(clip, 40, 140);
    const auto outer = StencilNode::create(Sprite::create(picture)),
               inner = StencilNode::create(Sprite::create(picture));
    const auto layer = ColorLayer::create({255, 255, 0}, {60, 60});
    layer->setPosition(-40, -40);
    inner->addChild(layer);
    inner->setPosition(10, 10);
    outer->addChild(inner);
    put(outer, 120, 140);
    return root;
}

const std::uint8_t* pixel(const Bitmap& bitmap, int x, int y) {
    return &bitmap.pixels[((bitmap.height - 1 - y) * bitmap.width + x) * 4];
}

} // namespace

TEST(Renderer, WindowAndSavedPicturesAreAlike) {
    Bench bench({kSize, kSize});
    const auto root = bench.show(scene());
    bench.step();
    std::string path;
    saveSnapshot({root.lock()}, kSize, kSize, "saved.png", [&](const std::string& file) { path = file; });
    bench.step();
    ASSERT_EQ(path, Files::writableFolder() + "saved.png");
    Bitmap saved;
    ASSERT_TRUE(Texture::decode(path, saved));

    openGraphics(0);
    Renderer renderer;
    const DrawList& list = Engine::shared().drawList();
    renderer.draw(list, {kSize, kSize});
    const Bitmap drawn = renderer.read();
    ASSERT_EQ(drawn.pixels.size(), saved.pixels.size());
    int different = 0;
    for (std::size_t i = 0; i < saved.pixels.size(); i += 4) {
        int most = 0;
        for (int channel = 0; channel < 4; ++channel)
            most = std::max(most, std::abs(drawn.pixels[i + channel] - saved.pixels[i + channel]));
        different += most > 24;
    }
    EXPECT_LT(different, kSize * kSize / 100) << "only edges may differ";

    struct Case {
        const char* what;
        int x, y;
        bool isShown;
    };
    for (auto [what, x, y, isShown] :
         {Case{"a bar from the left: its left part", 25, 95, true},
          Case{"a bar from the left: its right end", 56, 95, false},
          Case{"a bar from the right: its left end", 62, 95, false},
          Case{"a bar from the right: its right part", 98, 95, true},
          Case{"clockwise: right of the top", 125, 97, true},
          Case{"clockwise: left of the top", 115, 97, false},
          Case{"counterclockwise: left of the top", 155, 97, true},
          Case{"counterclockwise: right of the top", 165, 97, false}, Case{"inside a clip", 30, 145, true},
          Case{"below a clip", 30, 135, false}, Case{"above a clip", 30, 157, false},
          Case{"where both stencils are", 114, 155, true},
          Case{"in the hole of one stencil", 122, 141, false},
          Case{"outside one stencil", 105, 125, false}}) {
        const std::uint8_t* at = pixel(drawn, x, y);
        EXPECT_NE(std::equal(at, at + 3, pixel(drawn, 199, 199)), isShown) << what;
    }

    std::size_t runs = 0;
    for (std::size_t i = 0; i < list.steps.size(); ++i)
        runs += i == 0 || list.steps[i].texture != list.steps[i - 1].texture ||
                list.steps[i].blending != list.steps[i - 1].blending ||
                list.steps[i].clip != list.steps[i - 1].clip;
    EXPECT_LE(static_cast<std::size_t>(renderer.drawCalls()), runs);

    for (const int stencilBits : {0, 8}) {
        openGraphics(stencilBits);
        Renderer phone;
        phone.show(list, {kSize, kSize}, kSize, kSize);
        Pixels row(kSize * 4);
        for (int y = 0; y < kSize; ++y) {
            glReadPixels(0, y, kSize, 1, GL_RGBA, GL_UNSIGNED_BYTE, row.data());
            // Without a stencil the picture is copied to the window, which may round the colours.
            ASSERT_TRUE(std::equal(row.begin(), row.end(), pixel(drawn, 0, y),
                                   [](int shown, int own) { return std::abs(shown - own) < 2; }))
                << "row " << y << ", stencil " << stencilBits;
        }
        EXPECT_EQ(phone.read().width, stencilBits ? 0 : kSize) << "with a stencil nothing is copied";
    }
}

TEST(Snapshot, KeepsTransparencyAndReportsFailure) {
    Bench bench;
    const auto half = ColorLayer::create({200, 100, 0, 128}, {10, 10});
    std::string good, bad = "not yet";
    saveSnapshot({half}, 20, 10, "a.png", [&](const std::string& path) { good = path; });
    saveSnapshot({half}, 20, 10, "a.png/is-no-folder.png", [&](const std::string& path) { bad = path; });
    EXPECT_EQ(good, "") << "the path must not come before the call returns";
    bench.step();
    EXPECT_EQ(bad, "");
    Bitmap saved;
    ASSERT_TRUE(Texture::decode(good, saved));
    EXPECT_EQ(saved.width, 20);
    const std::uint8_t inside[] = {200, 100, 0, 128};
    EXPECT_TRUE(std::equal(inside, inside + 4, pixel(saved, 5, 5)));
    EXPECT_EQ(pixel(saved, 15, 5)[3], 0);
}
