#include "engine/nodes/Sprite.h"
#include "engine/draw/Texture.h"
#include "support/Bench.h"

#include <gtest/gtest.h>

TEST(Sprite, AMissingOrBrokenPictureIsNullAndLoggedOnce) {
    Bench bench;
    bench.writeAsset("broken.png", "\x89PNG\r\n\x1A\n and then nothing");
    testing::internal::CaptureStderr();
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Sprite::create("missing.png"));
        EXPECT_FALSE(Sprite::create("broken.png", {0, 0, 1, 1}));
        EXPECT_EQ(Sprite::measure("missing.png"), Size());
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
              "Missing picture: missing.png\nBroken picture: broken.png\n");
}

TEST(Sprite, PicturesAndPartsBringTheirSize) {
    Bench bench;
    bench.writePicture("sheet.png", 40, 20);
    bench.writePicture("icon.png", 8, 6);
    const auto sprite = Sprite::create("sheet.png", {10, 5, 12, 9});
    EXPECT_EQ(sprite->contentSize(), Size(12, 9));
    sprite->setContentSize({24, 9});
    sprite->setPicture("missing.png");
    EXPECT_EQ(sprite->contentSize(), Size(24, 9));
    sprite->setPicture("icon.png");
    EXPECT_EQ(sprite->part(), Rect(0, 0, 8, 6)) << "a file doesn't";
    EXPECT_EQ(sprite->contentSize(), Size(8, 6));
}

TEST(Sprite, TexturesAreSharedUntilNobodyUsesThem) {
    Bench bench;
    bench.writePicture("a.png", 2, 2);
    bench.writePicture("b.png", 2, 2);
    Texture::dropUnused();
    const int before = Texture::liveCount();
    const auto used = Sprite::create("a.png");
    EXPECT_EQ(Sprite::create("a.png")->texture(), used->texture());
    Sprite::create("b.png");
    bench.step();
    EXPECT_EQ(Texture::liveCount(), before + 2);
    Texture::dropUnused();
    EXPECT_EQ(Texture::liveCount(), before + 1);
    EXPECT_EQ(Sprite::create("a.png")->texture(), used->texture());
}
