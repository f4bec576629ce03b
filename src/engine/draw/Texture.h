#pragma once

#include "engine/tree/Geometry.h"

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

// The bytes of a picture. A decoder's block is taken over as it is: copying it would be a good part of the
// time that a screen takes to open.
class Pixels {
public:
    using Free = void (*)(void*);

    Pixels() = default;
    explicit Pixels(std::size_t count, std::uint8_t value = 0)
        : Pixels(new std::uint8_t[count], count,
                 [](void* own) { delete[] static_cast<std::uint8_t*>(own); }) {
        std::fill(begin(), end(), value);
    }
    Pixels(std::initializer_list<std::uint8_t> bytes) : Pixels(bytes.size()) {
        std::copy(bytes.begin(), bytes.end(), begin());
    }
    Pixels(std::uint8_t* filled, std::size_t count, Free free) : block(filled, free), count(count) {}

    bool empty() const { return !block; }
    std::size_t size() const { return count; }
    std::uint8_t* data() { return block.get(); }
    const std::uint8_t* data() const { return block.get(); }
    std::uint8_t* begin() { return data(); }
    std::uint8_t* end() { return data() + count; }
    const std::uint8_t* begin() const { return data(); }
    const std::uint8_t* end() const { return data() + count; }
    std::uint8_t& operator[](std::size_t index) { return block[index]; }
    const std::uint8_t& operator[](std::size_t index) const { return block[index]; }

private:
    std::unique_ptr<std::uint8_t[], Free> block{nullptr, nullptr};
    std::size_t count = 0;
};

// Pixels in memory: four bytes each (red, green, blue, alpha, not premultiplied), top row first.
struct Bitmap {
    int width = 0, height = 0;
    Pixels pixels;

    bool isEmpty() const { return pixels.empty(); }
};

struct TextureContent;

// A picture that sprites share. Its file is loaded once, and the texture stays in memory until it is dropped
// as unused. The size is known at once; workers decode the pixels while the main thread goes on.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // Null, and one log line, when the file is missing or is no picture. A file that breaks off after its
    // header gives a transparent texture, and a log line when it is decoded.
    static std::shared_ptr<Texture> load(const std::string& path);
    static std::shared_ptr<Texture> fromBitmap(Bitmap bitmap);
    // Forgets the pictures that nobody uses any more.
    static void dropUnused();
    // Like `dropUnused`, but keeps up to `mostBytes` of the unused pictures that were loaded last: the window
    // that has just closed is the likeliest to open again.
    static void dropLongUnused(std::size_t mostBytes);
    static int liveCount();
    static std::size_t liveBytes();

    // Reads a PNG or JPEG file; false leaves the bitmap empty.
    [[nodiscard]] static bool decode(const std::string& path, Bitmap& bitmap);
    [[nodiscard]] static bool writePng(const std::string& absolutePath, const Bitmap& bitmap);

    ~Texture();

    Size size() const { return {static_cast<float>(width), static_cast<float>(height)}; }
    // Turns a part, given in pixels from the top left, into fractions of the picture.
    Rect shareOf(const Rect& part) const {
        float x = 1.0f / width, y = 1.0f / height;
        return {part.x * x, part.y * y, part.width * x, part.height * y};
    }
    // Waits until the pixels are decoded. A file that breaks off gives a single pixel, whatever `size` says.
    const Bitmap& pixels() const;
    // For pictures that change, such as a video or the glyphs of a font: announces a change of these rows and
    // gives the bitmap to write to. The bitmap must keep its size.
    Bitmap& edit(int firstRow, int rowCount);
    // Grows with each edit. A renderer that has an older version uploads the rows changed since then.
    int version() const { return forgottenEdits + static_cast<int>(edits.size()); }
    void changedSince(int version, int& firstRow, int& rowCount) const;

private:
    struct Rows {
        int first, end;
    };

    Texture(int width, int height, std::shared_ptr<TextureContent> content);
    std::size_t byteCount() const { return std::size_t(width) * height * 4; }

    const int width, height;
    const std::shared_ptr<TextureContent> content;
    int lastLoad = 0;        // number of the latest `load` that returned this texture
    std::vector<Rows> edits; // only the latest: a video makes one for each frame
    int forgottenEdits = 0;
};
