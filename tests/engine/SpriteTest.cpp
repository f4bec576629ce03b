#include "engine/nodes/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/system/Files.h"
#include "support/Bench.h"

#include <filesystem>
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

TEST(Sprite, APictureThatBreaksOffIsTransparentAndLoggedOnce) {
    Bench bench;
    bench.writePicture("whole.png", 40, 20);
    bench.writeAsset("half.png", Files::readText("whole.png").substr(0, 45));
    testing::internal::CaptureStderr();
    for (int i = 0; i < 2; ++i) {
        Texture::dropUnused();
        const auto texture = Texture::load("half.png");
        ASSERT_TRUE(texture);
        EXPECT_EQ(texture->pixels().pixels[3], 0);
        EXPECT_EQ(texture->size(), Size(40, 20));
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Broken picture: half.png\n");
}

// Worker threads decode the pictures, perhaps after the files have been removed.
TEST(Sprite, ALoadedPictureNeedsItsFileNoMore) {
    Bench bench;
    std::vector<std::shared_ptr<Texture>> pictures;
    for (int width = 200; width < 230; ++width) {
        const std::string name = std::to_string(width) + ".png";
        bench.writePicture(name, width, 100);
        pictures.push_back(Texture::load(name));
        std::filesystem::remove(Files::find(name));
    }
    for (const auto& picture : pictures) {
        const Bitmap& bitmap = picture->pixels();
        EXPECT_EQ(Size(static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)), picture->size());
        EXPECT_EQ(bitmap.pixels[0], 255);
    }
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
    EXPECT_EQ(sprite->part(), Rect(0, 0, 8, 6)) << "a new picture is shown whole";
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
