#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// Pixels in memory: four bytes each (red, green, blue, alpha, not premultiplied), top row first.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    bool isEmpty() const { return pixels.empty(); }
};

// A picture that sprites share. Loaded once for as long as anybody uses it, and kept until `dropUnused`.
class Texture {
public:
    // Null, with one log line in the run, when the file is missing or broken.
    static std::shared_ptr<Texture> load(const std::string& path);
    static std::shared_ptr<Texture> fromBitmap(Bitmap bitmap);
    // The callback comes on the main thread, with null when there is no picture.
    static void loadAsync(const std::string& path, std::function<void(std::shared_ptr<Texture>)> done);
    // Forgets the pictures that nobody uses any more.
    static void dropUnused();
    static int liveCount();

    // Reads a PNG or JPEG file; false leaves the bitmap empty.
    [[nodiscard]] static bool decode(const std::string& path, Bitmap& bitmap);
    [[nodiscard]] static bool writePng(const std::string& absolutePath, const Bitmap& bitmap);

    ~Texture();

    Size size() const { return {static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)}; }
    const Bitmap& pixels() const { return bitmap; }
    // Changed parts of the bitmap, for pictures that grow such as the glyphs of a font. The renderer uploads
    // again when the version differs from the one it has.
    Bitmap& edit();
    int version() const { return edits; }
    int id() const { return number; }

private:
    explicit Texture(Bitmap content);

    Bitmap bitmap;
    int edits = 0;
    int number = 0;
};
