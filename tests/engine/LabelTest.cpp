#include "engine/nodes/Label.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Face.h"
#include "engine/draw/TextShaper.h"
#include "engine/draw/Texture.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

// Without fonts among the assets every label has the built-in face: at size 10 the letters of these tests are
// 6 wide, and a line is 12 high.

namespace {

std::shared_ptr<Label> label(const std::string& text) {
    return Label::createSystem(text, "fonts/any.ttf", 10);
}

std::size_t stepCount() {
    return Engine::shared().drawList().steps.size();
}

} // namespace

TEST(Label, TheSizeIsRightAtOnce) {
    Bench bench;
    const auto text = label("abc ");
    EXPECT_EQ(text->contentSize(), Size(24, 12));
    text->setText("abcabc\nabc");
    EXPECT_EQ(text->contentSize(), Size(36, 24));
    EXPECT_EQ(text->text(), "abcabc\nabc");
    text->setLineHeight(20);
    EXPECT_EQ(text->contentSize(), Size(36, 32));
    text->setBox({50, 0});
    EXPECT_EQ(text->contentSize(), Size(50, 32));
    text->setContentSize({10, 10});
    EXPECT_EQ(text->contentSize(), Size(10, 10));
    text->setBox({});
    text->setFont("fonts/any.ttf", 20);
    EXPECT_EQ(text->contentSize(), Size(72, 44));
}

TEST(Label, LinesEndWhereWordsDo) {
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    Bench bench;
    for (auto [text, width, lines] :
         {Case{"aaa bbb", 0, 1}, Case{"aaa bbb", 42, 1}, Case{"aaa bbb", 41, 2}, Case{"aaa   bbb", 18, 2},
          Case{"aaaaaaaaa", 10, 1}, Case{"a aaaaaaaaa a", 10, 3}, Case{"a\n\na", 100, 3}, Case{"", 10, 1},
          Case{"日本語日本語", 11, 6}, Case{"日本。語", 11, 3}}) {
        const auto node = label(text);
        node->setBox({width, 0});
        EXPECT_EQ(node->contentSize().height, 12 * lines) << text << " in " << width;
    }
}

TEST(Label, ANewFontTakesTheOutlineAway) {
    Bench bench;
    const auto file = bench.show(Label::create("ab", "fonts/missing.ttf", 10));
    file->setPosition(100, 100);
    file->setOutline({0, 0, 255}, 2);
    file->setShadow({0, 0, 0}, {2, -2}, 3);
    bench.step();
    EXPECT_EQ(stepCount(), 6u) << "letters, outlines and shadows";
    file->setText("abc");
    bench.step();
    EXPECT_EQ(stepCount(), 9u) << "a new text keeps the style";
    file->setFont("fonts/missing.ttf", 12);
    bench.step();
    EXPECT_EQ(stepCount(), 6u);
    file->removeFromParent();

    const auto system = bench.show(label("ab"));
    system->setPosition(100, 100);
    system->setOutline({0, 0, 255}, 2);
    system->setFont("fonts/missing.ttf", 12);
    bench.step();
    EXPECT_EQ(stepCount(), 4u) << "with a system face only the size changes";
}

TEST(Label, TheNodesColourIsTheTexts) {
    Bench bench;
    const auto text = bench.show(label("a"));
    text->setOutline({0, 0, 255, 100}, 1);
    text->setColor({255, 0, 0});
    text->setOpacity(51);
    bench.step();
    const auto& steps = Engine::shared().drawList().steps;
    ASSERT_EQ(steps.size(), 2u);
    EXPECT_EQ(steps[0].color, ColorAlpha(0, 0, 255, 20));
    EXPECT_EQ(steps[1].color, ColorAlpha(255, 0, 0, 51));
}

TEST(Label, AnEnlargedTextHasAGlyphPixelForEachOfTheWindow) {
    Bench bench;
    const auto text = bench.show(label("a"));
    text->setPosition(100, 100);
    for (const float scale : {1.f, 3.f}) {
        text->setScale(scale);
        bench.step();
        const DrawStep& glyph = Engine::shared().drawList().steps.at(0);
        const auto &left = glyph.corners[0], &right = glyph.corners[1];
        EXPECT_NEAR((right.texture.x - left.texture.x) * glyph.texture->size().width,
                    right.place.x - left.place.x, 0.01f);
    }
}

TEST(Label, AllTextsShareOnePicture) {
    Bench bench;
    std::vector<Weak<Label>> labels;
    for (int i = 0; i < 20; ++i)
        labels.push_back(bench.show(label("0123456789")));
    bench.step();
    Texture::dropUnused();
    const int textures = Texture::liveCount();
    for (int round = 0; round < 50; ++round) {
        for (auto& text : labels)
            text->setText(std::to_string(round * 7919));
        bench.step();
    }
    EXPECT_EQ(Texture::liveCount(), textures);
    for (auto& step : Engine::shared().drawList().steps)
        EXPECT_EQ(step.texture, Engine::shared().drawList().steps.front().texture);
    // Pictures that are in use stay, even when all others go.
    Texture::dropUnused();
    bench.step();
    EXPECT_EQ(Texture::liveCount(), textures);
}

TEST(Label, TextsOfBothDirectionsStandInTheirOrder) {
    struct Case {
        const char32_t* read;
        const char32_t* seen;
    };
    Bench bench;
    for (auto [read, seen] : {Case{U"abc 12", U"abc 12"}, Case{U"אבג", U"גבא"}, Case{U"אב 12 ג", U"ג 12 בא"},
                              Case{U"ab אב 12", U"ab 12 בא"}}) {
        std::string text;
        for (const char32_t* c = read; *c; ++c)
            text += *c < 0x80
                        ? std::string(1, static_cast<char>(*c))
                        : std::string{static_cast<char>(0xC0 | *c >> 6), static_cast<char>(0x80 | (*c & 63))};
        std::vector<TextGlyph> glyphs;
        shapeText(text, {&Face::named("", false), 10, 0}, glyphs);
        std::vector<const TextGlyph*> ordered;
        orderLine(glyphs.data(), glyphs.data() + glyphs.size(), ordered);
        std::u32string shown;
        for (auto* glyph : ordered)
            shown += glyph->character;
        EXPECT_EQ(shown, seen) << text;
    }
}
